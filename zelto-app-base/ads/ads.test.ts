import { afterAll, beforeEach, expect, it, vi } from 'vitest';
import { interstitial } from 'platform/ads';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { type AdMobSettings, getAppBaseConfigs, setAppBaseConfigs } from 'zelto-app-base/shell/configuration';
import { showInterstitial } from './ads';

// the module counts from its own load, which is the app's start
const ads = vi.hoisted(() => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const switches = { interstitialLoads: true, shown: [] as string[] };
  globalThis.phoneTest = { ads: switches };
  return switches;
});

afterAll(() => void vi.useRealTimers());

function configure(adMob: AdMobSettings): void {
  setAppBaseConfigs({ ...getAppBaseConfigs(), adMob: { enable: true, androidInterstitialUnitId: 'unit', ...adMob } });
}

beforeEach(() => {
  configure({});
  Object.assign(ads, { interstitialLoads: true, shown: [] });
});

/** Opens a screen so many minutes after the last one. */
function open(minutes: number): boolean {
  vi.setSystemTime(Date.now() + minutes * TIME_MIN);
  return showInterstitial();
}

it('shows an ad when more than three minutes have passed since the start or the last one', () => {
  expect([0, 3, 0.1, 2, 1, 0.1].map(open)).toEqual([false, false, true, false, false, true]);
  expect(showInterstitial(true)).toBe(true);
  expect(ads.shown.length).toBe(3);
});

it('begins a load anew that has not ended after a minute', () => {
  showInterstitial(true);
  ads.interstitialLoads = false;
  const load = vi.spyOn(interstitial, 'load');
  [0.5, 0.5, 0.1, 1].forEach(open);
  expect(load).toHaveBeenCalledTimes(1);
});

it.each<[string, AdMobSettings, number]>([
  ['every one that has loaded while they are tried out', { testInterstitial: true }, 3],
  ['none when they are off', { enable: false }, 0],
])('shows %s', (_, settings, count) => {
  configure(settings);
  [5, 0, 0].forEach(open);
  expect(ads.shown.length).toBe(count);
});

it('loads none without a unit for this phone', () => {
  configure({ androidInterstitialUnitId: undefined, iosInterstitialUnitId: 'unit' });
  ads.interstitialLoads = false;
  const load = vi.spyOn(interstitial, 'load');
  [5, 5].forEach(open);
  expect(load).not.toHaveBeenCalled();
});
