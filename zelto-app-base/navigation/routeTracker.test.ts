/*
 * Checks which screen the route tracker reports as current, and which one it remembers per tab,
 * after screens appear and disappear. The tracker keeps its state in module variables, so each
 * test imports a fresh copy and works through `tracker`.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import {
  CHAT_PAGE,
  CHATCAM_BALLOON,
  CONTACT_PICKER_MODAL,
  HOME_PAGE,
  LIVECAM_PAGE,
  MEDIA_VIEWER_PAGE,
  SEARCH_MODAL,
  TEXT_INPUT_MODAL,
  TOP_NOTIFICATION,
  USER_PAGE,
} from 'zelto-app-base/model/screenNames';

let tracker: typeof import('./routeTracker');

beforeEach(async () => {
  // Without this the import would return the cached module with the routes of the previous test.
  vi.resetModules();
  tracker = await import('./routeTracker');
});

const appear = (...names: string[]) => names.forEach((name) => tracker.appearRoute(name, name));

it('starts on the home tab; a tab without screens is at its root', () => {
  // Undefined at first because this getter only reads. Asking for the current route stores the
  // root, which the same getter then returns.
  expect(tracker.getComponentIdAtIndex(0)).toBeUndefined();
  expect(tracker.getCurrentRoute()).toEqual({ componentId: HOME_PAGE, componentName: HOME_PAGE });
  expect(tracker.getComponentIdAtIndex(0)).toBe(HOME_PAGE);
  // No tab has index 7, so there is no root to fall back to.
  tracker.setCurrentTabIndex(7);
  expect(tracker.getCurrentRoute()).toBeUndefined();
  tracker.setCurrentTabIndex(undefined);
  expect(tracker.getCurrentTabIndex()).toBe(0);
});

// `onTab` shows what remains beneath a modal. It is undefined where only modals appeared, since
// these aren't stored on the tab. In the fourth row the viewer goes after another modal has
// replaced it, which must not clear the newer one.
it.each([
  { seen: [CHAT_PAGE, 'ChatCamButton', CHATCAM_BALLOON, TOP_NOTIFICATION], current: CHAT_PAGE, onTab: CHAT_PAGE },
  { seen: [USER_PAGE, MEDIA_VIEWER_PAGE], current: MEDIA_VIEWER_PAGE, onTab: USER_PAGE },
  { seen: [MEDIA_VIEWER_PAGE, USER_PAGE], current: USER_PAGE, onTab: USER_PAGE },
  { seen: [MEDIA_VIEWER_PAGE, TEXT_INPUT_MODAL], gone: MEDIA_VIEWER_PAGE, current: TEXT_INPUT_MODAL, onTab: undefined },
  { seen: [USER_PAGE, TEXT_INPUT_MODAL], gone: TEXT_INPUT_MODAL, current: USER_PAGE, onTab: USER_PAGE },
  // modals that count as the last screen of their tab
  ...[SEARCH_MODAL, CONTACT_PICKER_MODAL, LIVECAM_PAGE].map((name) => ({
    seen: [MEDIA_VIEWER_PAGE, name],
    gone: name,
    current: name,
    onTab: name,
  })),
])('after $seen appear and $gone disappears, $current is current', ({ seen, gone, current, onTab }) => {
  tracker.setCurrentTabIndex(1);
  appear(...seen);
  if (gone) tracker.disappearRoute(gone, gone);
  expect(tracker.getCurrentComponentId()).toBe(current);
  expect(tracker.getComponentIdAtIndex(1)).toBe(onTab);
});

it('removes the banner, whatever its id', () => {
  appear(TOP_NOTIFICATION);
  expect(tracker.getCurrentTopNotificationRoute()?.componentId).toBe(TOP_NOTIFICATION);
  // The id differs from the stored one on purpose: the name alone decides.
  tracker.disappearRoute('another', TOP_NOTIFICATION);
  expect(tracker.getCurrentTopNotificationRoute()).toBeUndefined();
});
