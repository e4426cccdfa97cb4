/*
 * Checks the background and button colors of a chat's top bar for several tints.
 */
import { expect, it } from 'vitest';
import { NAVIGATION_BAR_BUTTON_COLOR, NAVIGATION_BAR_COLOR } from 'common-components/theme/colors';
import { createChatThreadTopbar } from './options';

// White buttons appear only for opaque black here; without a tint, or with half-transparent black,
// the default color stays.
it.each([
  [undefined, NAVIGATION_BAR_BUTTON_COLOR],
  ['#000000', 'white'],
  ['#FFEB3B', NAVIGATION_BAR_BUTTON_COLOR],
  ['rgba(0,0,0,0.5)', NAVIGATION_BAR_BUTTON_COLOR],
])('the buttons of a topic in %s are %s', (tintColor, buttonColor) => {
  expect(createChatThreadTopbar(tintColor)).toMatchObject({
    background: { color: tintColor ?? NAVIGATION_BAR_COLOR },
    backButton: { color: buttonColor },
    rightButtonColor: buttonColor,
  });
});
