/*
 * Checks when a full-screen ad is shown and when a new load starts, by moving a faked clock and
 * flipping the switches in `phoneTest.ads`. The times of the last ad and the last load live in the
 * ads module and carry over from one test to the next, so each step is given in minutes after the
 * previous one.
 */
import { afterAll, beforeEach, expect, it, vi } from 'vitest';
import { interstitial } from 'platform/ads';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { type AdMobSettings, getAppBaseConfigs, setAppBaseConfigs } from 'zelto-app-base/shell/configuration';
import { showInterstitial } from './ads';

// the module starts counting when it loads, as it does when the app starts
const ads = vi.hoisted(() => {
  // Hoisting runs this before the imports, so the module's first `Date.now()` already reads the
  // faked clock. Real timers keep running.
  vi.useFakeTimers({ toFake: ['Date'] });
  const switches = { interstitialLoads: true, shown: [] as string[] };
  globalThis.phoneTest = { ads: switches };
  return switches;
});

afterAll(() => void vi.useRealTimers());

function configure(adMob: AdMobSettings): void {
  // The given settings come last, so an explicit `undefined` also removes the default ad unit.
  setAppBaseConfigs({ ...getAppBaseConfigs(), adMob: { enable: true, androidInterstitialUnitId: 'unit', ...adMob } });
}

beforeEach(() => {
  configure({});
  // Changes the object in place, because `phoneTest` holds the same one.
  Object.assign(ads, { interstitialLoads: true, shown: [] });
});

/** Opens a screen the given number of minutes after the last one. */
function open(minutes: number): boolean {
  vi.setSystemTime(Date.now() + minutes * TIME_MIN);
  return showInterstitial();
}

it('shows an ad when more than three minutes have passed since the start or the last one', () => {
  // The ad at 3.1 minutes is the first one due, since a pause of exactly 3 is still too short. The
  // next steps are 2, 3 and 3.1 minutes after it, so only the last shows an ad.
  expect([0, 3, 0.1, 2, 1, 0.1].map(open)).toEqual([false, false, true, false, false, true]);
  expect(showInterstitial(true)).toBe(true);
  expect(ads.shown.length).toBe(3);
});

it('starts a new load when one has not finished after a minute', () => {
  showInterstitial(true);
  ads.interstitialLoads = false;
  // Spies only now, so that the load started by the forced ad isn't counted. The steps fall 0.5, 1
  // and 1.1 minutes after that load; only 1.1 exceeds the limit. The last step is exactly 1 minute
  // after the new load and starts none.
  const load = vi.spyOn(interstitial, 'load');
  [0.5, 0.5, 0.1, 1].forEach(open);
  expect(load).toHaveBeenCalledTimes(1);
});

it.each<[string, AdMobSettings, number]>([
  ['every loaded ad while ads are being tested', { testInterstitial: true }, 3],
  ['no ad when ads are turned off', { enable: false }, 0],
])('shows %s', (_, settings, count) => {
  configure(settings);
  [5, 0, 0].forEach(open);
  expect(ads.shown.length).toBe(count);
});

it('loads no ad without an ad unit for this platform', () => {
  configure({ androidInterstitialUnitId: undefined, iosInterstitialUnitId: 'unit' });
  ads.interstitialLoads = false;
  const load = vi.spyOn(interstitial, 'load');
  // Five minutes are more than the wait between loads, so only the absent unit can prevent one.
  [5, 5].forEach(open);
  expect(load).not.toHaveBeenCalled();
});
