/*
 * Checks the theme's constants as they come out on different phones, and the rules that its
 * colours have to keep. Because the constants are computed on import, each test describes a device
 * first and then loads fresh copies of the modules through loadOn. The colour tests work on the
 * resulting values and on the functions that choose between them.
 */
import { afterEach, expect, test, vi } from 'vitest';

// Returns the styles unchanged, so the tests can compare them as plain objects.
vi.mock('react-native', () => ({ StyleSheet: { create: (styles: object) => styles } }));

/**
 * The order matters: the module cache is emptied and the window and device are set before the
 * imports, which read them at once. Without the reset, a second call would get the constants of
 * the first device.
 */
async function loadOn(device: PhoneTest['device'], build: PhoneTest['build'] = {}) {
  vi.resetModules();
  vi.stubGlobal('innerWidth', 800);
  vi.stubGlobal('innerHeight', 400);
  globalThis.phoneTest = { device, build };
  return { ...(await import('./colors')), ...(await import('./dimensions')), ...(await import('./styles')) };
}

// Keeps the window size and device of one test from reaching the next.
afterEach(() => {
  vi.unstubAllGlobals();
  globalThis.phoneTest = undefined;
});

// Both notched phones report the same covered heights, but only the iPhone uses them: its gap is
// 56 + 34 = 90, while Android stays at 56.
test.each([
  { os: 'android', hasNotch: true, status: 0, safe: 0, bottomBar: 76, gap: 56, bar: 56, tabs: 52, padding: 0 },
  { os: 'ios', hasNotch: true, status: 47, safe: 34, bottomBar: 76, gap: 90, bar: 44, tabs: 36, padding: 8 },
  { os: 'ios', hasNotch: false, status: 0, safe: 0, bottomBar: 56, gap: 56, bar: 44, tabs: 36, padding: 0 },
] as const)('sizes the bars for $os with a notch: $hasNotch', async ({ os, hasNotch, status, bar, bottomBar, ...rest }) => {
  // Spreading undefined adds no properties, so a phone without a notch reports no heights.
  const covered = hasNotch ? { statusBarHeight: 47, homeBarHeight: 34 } : undefined;
  expect(await loadOn({ os, hasNotch, ...covered })).toMatchObject({
    STATUS_BAR_HEIGHT: status,
    BOTTOM_SAFE_SPACE_HEIGHT: rest.safe,
    BOTTOM_BAR_HEIGHT: bottomBar,
    BOTTOM_GAP: rest.gap,
    NOTIFICATION_HEIGHT: 80 + status,
    NAVIGATION_BAR_HEIGHT: bar,
    TOP_TAB_BAR_HEIGHT: rest.tabs,
    TABLET_GAP_H: 40,
    NAV_BAR_CONTAINER: { height: bar + status, paddingTop: status },
    BOTTOM_BAR_TRANSPARENT: { height: bottomBar, paddingBottom: rest.padding },
  });
});

test('uses a font family for each text weight on Android', async () => {
  // toEqual would also fail on an additional fontFamily, which proves that iPhones get the number
  // alone.
  expect((await loadOn({ os: 'ios' })).FLATTEN_STYLES.captionText).toEqual({
    fontSize: 12,
    letterSpacing: 0.4,
    fontWeight: '300',
  });
  expect((await loadOn({ os: 'android' })).FLATTEN_STYLES.italic1Text).toEqual({
    fontSize: 16,
    letterSpacing: 0.5,
    fontFamily: expect.stringContaining('sans-serif-light'),
    fontWeight: '300',
    fontStyle: 'italic',
  });
});

test('uses white content only on the strong brand colours', async () => {
  const { getTintColor, PRIMARY_DARK } = await loadOn({}, { APP_PRIMARY_COLOR: '#00a08a', APP_ACCENT_DARK_COLOR: 'navy' });
  // Colours are compared by their exact spelling: the same colour in capitals counts as a
  // different one and gets PRIMARY_DARK.
  expect(['#00a08a', 'navy', '#00A08A', 'white'].map(getTintColor)).toEqual(['white', 'white', PRIMARY_DARK, PRIMARY_DARK]);
});

test('keeps white readable on strong colours, and strong colours readable on pale ones', async () => {
  const theme = await loadOn({});
  // Relative luminance as in WCAG, from 0 for black to 1 for white. It reads pairs of hex digits,
  // so colours have to be written with six.
  const brightness = (color: string) => {
    const [red = 0, green = 0, blue = 0] = color.match(/[\da-f]{2}/gi)!.map((hex) => {
      const share = Number.parseInt(hex, 16) / 255;
      return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
    });
    return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
  };
  // The paler colour has to come first, or the ratio drops below 1. White on black gives 1.05 /
  // 0.05 = 21.
  const contrast = (pale: string, strong: string) => (brightness(pale) + 0.05) / (brightness(strong) + 0.05);
  const pairs: ['PRIMARY' | 'PRIMARY_DARK' | 'ACCENT' | 'ACCENT_DARK' | 'BADGE_COLOR', string][] = [
    ['PRIMARY', '#ffffff'],
    ['ACCENT', '#ffffff'],
    ['BADGE_COLOR', '#ffffff'],
    ['PRIMARY_DARK', theme.PRIMARY_LIGHT],
    ['ACCENT_DARK', theme.ACCENT_LIGHT],
  ];
  // Comparing the failing pairs with an empty list makes a failure name the colours.
  expect(pairs.filter(([strong, pale]) => contrast(pale, theme[strong]) < 4.5)).toEqual([]);
});

test('changes the colour of a post’s heat at 50, 65, 80 and 90 degrees', async () => {
  const theme = await loadOn({});
  const { TEMPERATURE_50, TEMPERATURE_65, TEMPERATURE_80, TEMPERATURE_90, TEMPERATURE_NORMAL } = theme;
  // Each limit belongs to the upper step: 49.9 is still normal, 50 isn't, and 89.9 stays in the
  // step of 80.
  expect([undefined, -1, 49.9, 50, 65, 89.9, 90].map((heat) => theme.getTemperatureColor(heat))).toEqual([
    TEMPERATURE_NORMAL,
    TEMPERATURE_NORMAL,
    TEMPERATURE_NORMAL,
    TEMPERATURE_50,
    TEMPERATURE_65,
    TEMPERATURE_80,
    TEMPERATURE_90,
  ]);
});
