import { fixAppWindows } from 'common-components/device/nativeDevice';
import { whenIdle } from 'platform/idle';
import { Navigation } from 'platform/navigation';
import { loadOnceReachable } from 'platform/scripts';
import { subscription, type Subscription } from 'platform/subscription';
import { appState } from 'platform/system';
import { APP_STATE_BACKGROUND } from 'zelto-app-base/model/appConstants';
import {
  CHAT_TOPIC_EDITOR_MODAL,
  INIT_TAB_INDEX,
  LIVECAM_PAGE,
  MEDIA_VIEWER_PAGE,
  ROOT_ERROR,
  ROOT_HOME,
  ROOT_TERM,
  type RootName,
  TEXT_INPUT_MODAL,
  VIDEO_VIEWER_PAGE,
} from 'zelto-app-base/model/screenNames';
import { DEFAULT_PAGE_OPTIONS } from 'zelto-app-base/navigation/options';
import { beginTabs, getCurrentRoute, getCurrentTopNotificationRoute } from 'zelto-app-base/navigation/routeTracker';
import { selectPerson } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { watchBadges } from './badges';
import { createHomeRoot, ERROR_ROOT, TERM_PAGE_OPTIONS, TERM_ROOT, TOP_NOTIFICATION_OVERLAY } from './roots';

/** The current root, or the one that is being shown. */
export let rootName: RootName | undefined;

const ignore = () => undefined;
let watches: readonly Subscription[] = [];
let onHomeBuilt: () => void = ignore;

/** Resets the root at launch. `onBuilt` is called each time new tabs are shown. */
export function beginRoots(onBuilt: () => void): void {
  rootName = undefined;
  onHomeBuilt = onBuilt;
}

/** How long a busy phone may delay the storing of the scripts, in ms. */
const LONGEST_WAIT = 5000;

async function showTopNotifications(): Promise<void> {
  const shown = getCurrentTopNotificationRoute();
  if (shown) await Navigation.dismissOverlay(shown.componentId).catch(ignore);
  await Navigation.showOverlay(TOP_NOTIFICATION_OVERLAY).catch(ignore);
}

/**
 * Creates new tabs when the user's session ends or another one signs in, because the open screens show the data of the
 * previous one. What a guest has opened stays.
 */
function watchPerson(): Subscription {
  let owner = selectPerson(store.getState());
  const update = () => {
    const previous = owner;
    owner = selectPerson(store.getState());
    if (previous === null || previous === owner || rootName !== ROOT_HOME) return;
    rootName = undefined;
    void showRootHome();
  };
  return subscription(store.subscribe(update));
}

/** Shows the five tabs. Returns whether they were created anew. */
export async function showRootHome(): Promise<boolean> {
  if (rootName === ROOT_HOME) {
    fixAppWindows();
    return false;
  }
  rootName = ROOT_HOME;
  try {
    Navigation.setDefaultOptions(DEFAULT_PAGE_OPTIONS);
    beginTabs(INIT_TAB_INDEX);
    await Navigation.setRoot(createHomeRoot());
    // another root may have been requested meanwhile, but the rest is only for visible tabs
    if (rootName !== ROOT_HOME) return false;
    for (const watch of watches) watch.remove();
    watches = [watchBadges(), watchPerson()];
    onHomeBuilt();
    whenIdle(() => void showTopNotifications());
    whenIdle(() => void loadOnceReachable(() => import('platform/navigation/withoutTouch')));
    whenIdle(() => void import('platform/keptBuild').then(({ keepBuild }) => keepBuild(), ignore), LONGEST_WAIT);
    return true;
  } catch {
    return false;
  } finally {
    fixAppWindows();
  }
}

export async function showTerm(): Promise<void> {
  if (rootName === ROOT_TERM) return;
  rootName = ROOT_TERM;
  Navigation.setDefaultOptions(TERM_PAGE_OPTIONS);
  await Navigation.setRoot(TERM_ROOT);
}

export function showRootError(): void {
  if (rootName === ROOT_ERROR) return;
  rootName = ROOT_ERROR;
  void Navigation.setRoot(ERROR_ROOT).catch(ignore);
}

export const openHomeScreen = (): ThunkAction<void> => () => void showRootHome().catch(ignore);
export const openTermScreen = (): ThunkAction<void> => () => void showTerm().catch(ignore);
export const openErrorScreen = (): ThunkAction<void> => showRootError;

/** Screens without banners. A tap on a banner would close the last two, and the typed text would be lost. */
const UNDISTURBED_SCREENS: readonly (string | undefined)[] = [
  MEDIA_VIEWER_PAGE,
  VIDEO_VIEWER_PAGE,
  LIVECAM_PAGE,
  CHAT_TOPIC_EDITOR_MODAL,
  TEXT_INPUT_MODAL,
];

/** Whether a banner may cover the current screen. While the app is hidden, phone notifications are used instead. */
export function canNotify(): boolean {
  if (rootName !== ROOT_HOME || appState() === APP_STATE_BACKGROUND) return false;
  return !UNDISTURBED_SCREENS.includes(getCurrentRoute()?.componentName);
}
