/*
 * Checks the screen sizes, modal style and device names for simulated phones. Each simulated phone
 * needs a fresh import, because the module measures the screen while it loads.
 */
import { afterEach, expect, test, vi } from 'vitest';

async function load(device: NonNullable<PhoneTest['device']>, width: number, height: number) {
  // Without the reset, the import below would return the cached module with the sizes of an
  // earlier phone. The globals must also be set before it.
  vi.resetModules();
  vi.stubGlobal('innerWidth', width);
  vi.stubGlobal('innerHeight', height);
  globalThis.phoneTest = { device };
  return import('./device');
}

afterEach(() => {
  vi.unstubAllGlobals();
  globalThis.phoneTest = undefined;
});

test('the fixed sizes stay as at the start, the others follow the rotation', async () => {
  const { DeviceInfo } = await load({ os: 'android', statusBarHeight: 24, systemVersion: '13.4' }, 392.7, 850.9);
  // The sides are rounded first, and then the bar is subtracted: 851 - 24 = 827.
  expect(DeviceInfo).toMatchObject({ screenWidth: 393, fullScreenHeight: 851, screenHeight: 827, osVersion: 13 });
  vi.stubGlobal('innerWidth', 850.9);
  vi.stubGlobal('innerHeight', 392.7);
  // After the rotation only the methods measure again: 393 - 24 = 369.
  expect([DeviceInfo.screenWidth, DeviceInfo.getCurrentScreenWidth(), DeviceInfo.getCurrentScreenHeight()]).toEqual([
    393, 851, 369,
  ]);
  expect(DeviceInfo.getCurrentFullScreenRatio()).toBeCloseTo(851 / 393);
});

test('on iOS the screen includes the status bar, and modals are cards unless the version is old', async () => {
  const { DeviceInfo } = await load({ os: 'ios', statusBarHeight: 24 }, 390, 844);
  // A missing version counts as new enough for cards.
  expect(DeviceInfo).toMatchObject({ screenHeight: 844, osVersion: undefined, hasModalCards: true });
  const old = await load({ os: 'ios', systemVersion: '12.5' }, 390, 844);
  expect(old.DeviceInfo.hasModalCards).toBe(false);
});

test('posts name the device they were written on', async () => {
  const { deviceToString } = await import('./device');
  // Only iOS records are renamed; others show their system name.
  expect([{ os: 'Android' }, { os: 'iOS', isTablet: true }, { os: 'iOS' }, null].map(deviceToString)).toEqual([
    'Android',
    'iPad',
    'iPhone',
    null,
  ]);
});
