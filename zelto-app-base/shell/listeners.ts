/*
 * Connects events of the platform with the store and the route tracker. `installListeners`
 * registers the handlers, which then run outside of any component and therefore use the store
 * directly. Appearing and disappearing components keep the tracker current, and the handlers for
 * tabs and the back button ask it which screen is in front. Search and the log screen also depend
 * on the session or the staging flag, read at the moment of the event.
 */
import {
  type AppearedEvent,
  type ButtonPressedEvent,
  type DisappearedEvent,
  Navigation,
  onBack,
  type TabPressedEvent,
} from 'platform/navigation';
import { permissions } from 'platform/permissions';
import { type ChosenShortcut, onShortcut } from 'platform/shortcuts';
import { restartIfIdle } from 'platform/updates';
import { showInterstitial } from 'zelto-app-base/ads/ads';
import { loginPrompt } from 'zelto-app-base/login/openers';
import { openFeedListPage } from 'zelto-app-base/feed/openers';
import { VIDEO_PAGE_ID } from 'zelto-app-base/feed/state';
import { scrollHomeToIndex } from 'zelto-app-base/home/deckHandle';
import { DeviceInfo } from 'zelto-app-base/model/device';
import {
  HOME_PAGE,
  INIT_TAB_INDEX,
  isNonScreenComponent,
  NOTIFICATION_PAGE,
  TOP_BAR_SEARCH_BUTTON_ID,
  TOP_BAR_SEARCH_CANCEL_BUTTON_ID,
  TOP_BAR_VIDEO_LIST_BUTTON_ID,
} from 'zelto-app-base/model/screenNames';
import { changeTab } from 'zelto-app-base/navigation/operations';
import { onScreenOpened, popToRoot } from 'zelto-app-base/navigation/presentation';
import {
  appearRoute,
  disappearRoute,
  getComponentIdAtIndex,
  getCurrentTabIndex,
  getRootTabComponentId,
  isAtTabRoot,
  setCurrentTabIndex,
} from 'zelto-app-base/navigation/routeTracker';
import { appearScene, disappearScene } from 'zelto-app-base/navigation/state';
import { updatePermissions } from 'zelto-app-base/permissions/operations';
import { openSearch } from 'zelto-app-base/search/openers';
import { isLogin } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import { isStaging } from 'zelto-app-base/updater/selectors';
import { feature } from './features';
import { isMemoryRunOut } from './launch';
import { openLogScreen } from './openers';

const { dispatch, getState } = store;
const openFromQuickAction = feature(() => import('./quickActions'))('openFromQuickAction');

function onAppeared({ componentId, componentName }: AppearedEvent): void {
  appearRoute(componentId, componentName);
  // The tracker is told of each component, but the store only of those that count as screens, so
  // the others don't become scenes here.
  if (!isNonScreenComponent(componentName)) dispatch(appearScene({ componentId, componentName }));
}

function onDisappeared({ componentId, componentName }: DisappearedEvent): void {
  disappearRoute(componentId, componentName);
  if (!isNonScreenComponent(componentName)) dispatch(disappearScene({ componentId, componentName }));
}

/**
 * Handles a tap on the selected tab. On Android it goes back to the root of the tab; on the root it runs the tab's own
 * action.
 */
function returnToRoot(tabIndex: number): void {
  const frontId = getComponentIdAtIndex(tabIndex);
  const rootId = getRootTabComponentId(tabIndex);
  // With another screen above the root, the tap only pops, and just on Android; elsewhere nothing
  // is done here. The root's own action needs a further tap.
  if (frontId !== rootId) {
    if (frontId && DeviceInfo.isAndroid) popToRoot(frontId);
  } else if (rootId === HOME_PAGE) {
    scrollHomeToIndex();
  } else if (rootId === NOTIFICATION_PAGE && isStaging(getState())) {
    dispatch(openLogScreen());
  }
}

function onTabPressed({ selectedTabIndex, unselectedTabIndex }: TabPressedEvent): void {
  // Recorded before the early return below, so the tracker knows the selected tab even if a
  // restart begins.
  setCurrentTabIndex(selectedTabIndex);
  // restarting is least disturbing on the home tab
  const isHome = getRootTabComponentId(selectedTabIndex) === HOME_PAGE;
  // The checks run from left to right, so a restart is tried only on Android's home tab after
  // memory ran out. If `restartIfIdle` returns false, the tap is handled as usual.
  if (isHome && DeviceInfo.isAndroid && isMemoryRunOut() && restartIfIdle()) return;
  if (selectedTabIndex === unselectedTabIndex) returnToRoot(selectedTabIndex);
}

/**
 * Goes back to the first tab, so that the app is closed only from there. Called last, because screens may handle the
 * back button themselves.
 */
function returnToFirstTab(): boolean {
  // On tab 3 with a detail page in front this returns false and the tab stays; on the root of tab
  // 3 it changes to the first tab and returns true.
  if (getCurrentTabIndex() === INIT_TAB_INDEX || !isAtTabRoot()) return false;
  dispatch(changeTab(INIT_TAB_INDEX));
  return true;
}

/** Handles top bar buttons that several screens share. Other buttons are handled by their screens. */
function onButtonPressed({ buttonId, componentId }: ButtonPressedEvent): void {
  switch (buttonId) {
    case TOP_BAR_SEARCH_BUTTON_ID:
      dispatch(isLogin(getState()) ? openSearch() : loginPrompt());
      break;
    case TOP_BAR_VIDEO_LIST_BUTTON_ID:
      dispatch(openFeedListPage({ id: VIDEO_PAGE_ID }));
      break;
    case TOP_BAR_SEARCH_CANCEL_BUTTON_ID:
      popToRoot(componentId, { animations: { pop: { enabled: false } } });
      break;
  }
}

/** Gives the app time to come to the front. */
const QUICK_ACTION_DELAY = 500;

function onQuickAction(action: ChosenShortcut | undefined): void {
  // Without a chosen shortcut nothing is scheduled. The action is created inside the timer, so its
  // module isn't requested from here before the delay has passed.
  if (action) setTimeout(() => void dispatch(openFromQuickAction(action)), QUICK_ACTION_DELAY);
}

export function installListeners(): void {
  Navigation.onAppeared(onAppeared);
  Navigation.onDisappeared(onDisappeared);
  Navigation.onTabPressed(onTabPressed);
  Navigation.onButtonPressed(onButtonPressed);
  // Runs after a screen was opened successfully; a failed opening shows no ad.
  onScreenOpened(() => void showInterstitial());
  onBack(returnToFirstTab);
  onShortcut(onQuickAction);
  permissions.onChange(() => void dispatch(updatePermissions()));
}
