import { beforeEach, expect, it, vi } from 'vitest';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import type { AdMobSettings } from 'zelto-app-base/shell/configuration';

beforeEach(() => {
  vi.resetModules();
  vi.useFakeTimers();
  return () => vi.useRealTimers();
});

/** A run of the app in which ads load at once. Gives what happens at a screen opened so many minutes after the last. */
async function start(settings?: AdMobSettings) {
  const ads = { interstitialLoads: true, shown: [] as string[] };
  globalThis.phoneTest = { ads };
  const { getAppBaseConfigs, setAppBaseConfigs } = await import('zelto-app-base/shell/configuration');
  const adMob = { enable: true, androidInterstitialUnitId: 'unit', ...settings };
  setAppBaseConfigs({ ...getAppBaseConfigs(), adMob });
  const { showInterstitial } = await import('./ads');
  const open = (minutes: number, force?: boolean) => {
    vi.advanceTimersByTime(minutes * TIME_MIN);
    return showInterstitial(force);
  };
  return { ads, open };
}

it('shows an ad when more than three minutes have passed since the start or the last one', async () => {
  const { ads, open } = await start();
  expect([0, 3, 0.1, 2, 1, 0.1].map((minutes) => open(minutes))).toEqual([false, false, true, false, false, true]);
  expect(open(0, true)).toBe(true);
  expect(ads.shown).toEqual(['unit', 'unit', 'unit']);
});

it('begins a load anew that has not ended after a minute', async () => {
  const { ads, open } = await start();
  const { interstitial } = await import('platform/ads');
  const load = vi.spyOn(interstitial, 'load');
  ads.interstitialLoads = false;
  [0, 0.5, 0.5, 0.1].forEach((minutes) => open(minutes));
  expect(load).toHaveBeenCalledTimes(2);
});

it.each<[string, AdMobSettings, number]>([
  ['every one that has loaded while they are tried out', { testInterstitial: true }, 2],
  ['none when they are off', { enable: false }, 0],
  ['none without a unit for this phone', { androidInterstitialUnitId: undefined, iosInterstitialUnitId: 'unit' }, 0],
])('shows %s', async (_, settings, count) => {
  const { ads, open } = await start(settings);
  [0, 1, 1].forEach((minutes) => open(minutes));
  expect(ads.shown).toHaveLength(count);
});
