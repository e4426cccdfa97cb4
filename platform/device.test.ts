/*
 * Checks what is read from a user agent, and how page sizes tell a keyboard from a turned phone.
 * The sizes seen are remembered in the module, so the order of the resize steps matters.
 */
import { expect, test, vi } from 'vitest';
import { isLandscape, onOrientation, readDevice, screenSize } from './device';

test.each([
  [
    'Mozilla/5.0 (Linux; Android 13; SM-S918B) AppleWebKit/537.36 Chrome/124.0.0.0 Mobile Safari/537.36',
    { system: 'android', systemVersion: '13', model: 'SM-S918B', isTablet: false },
  ],
  [
    'Mozilla/5.0 (Linux; Android 10; K) AppleWebKit/537.36 Chrome/124.0.0.0 Mobile Safari/537.36',
    { system: 'android', systemVersion: undefined, model: 'unknown', isTablet: false },
  ],
  ['Mozilla/5.0 (Android 14; Tablet; rv:126.0) Gecko/126.0 Firefox/126.0', { system: 'android', isTablet: true }],
  [
    'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4_1 like Mac OS X) AppleWebKit/605.1.15 Version/17.4.1 Mobile/15E148 Safari/604.1',
    { system: 'ios', systemName: 'iOS', systemVersion: '17.4.1', model: 'iPhone', isTablet: false },
  ],
  [
    'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 Version/17.4 Safari/605.1.15',
    { system: 'ios', systemVersion: undefined, model: 'iPad', isTablet: true },
  ],
  ['Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 Chrome/124.0.0.0 Safari/537.36', { system: 'android' }],
])('reads the phone’s data from %s', (userAgent, expected) => {
  // With 5 touch points the Macintosh agent counts as an iPad, which needs more than one. Only the
  // listed fields are compared, including those that must be undefined.
  expect(readDevice(userAgent, 5)).toMatchObject(expected);
});

function resize(width: number, height: number): void {
  vi.stubGlobal('innerWidth', width);
  vi.stubGlobal('innerHeight', height);
  // The sizes must be set first, since the listener reads them while the event is dispatched.
  window.dispatchEvent(new Event('resize'));
}

test('a keyboard changes neither the orientation nor the screen size', () => {
  const turns: string[] = [];
  resize(393, 780);
  onOrientation((orientation) => turns.push(orientation));
  resize(393, 851);
  resize(393, 350);
  // At 350 the page is wider than high, but 851 is remembered for the width 393, so it stays
  // upright.
  expect([screenSize(), isLandscape()]).toEqual([{ width: 393, height: 851 }, false]);
  resize(851, 393);
  resize(851, 160);
  expect([screenSize(), isLandscape()]).toEqual([{ width: 851, height: 393 }, true]);
  resize(393, 350);
  expect([screenSize(), isLandscape()]).toEqual([{ width: 393, height: 851 }, false]);
  // The resizes at an unchanged width report nothing, so only the two changes of width appear.
  expect(turns).toEqual(['LANDSCAPE', 'PORTRAIT']);
});
