import {
  ACCOUNT_REVIEW_HISTORY_MODAL,
  CHAT_CAM_PRIVACY_SETTING_MODAL,
  CHAT_CAM_REQUEST_MODAL,
  CHAT_CAM_VIEWER_MODAL,
  CHAT_PREVIEW,
  CHAT_TOPIC_EDITOR_MODAL,
  CHAT_TOPIC_PICKER_MODAL,
  CHATCAM_BALLOON,
  CHATCAM_DEVICE_PERMISSION_MODAL,
  CONVERSATION_PAGE,
  FEED_TOPIC_EDITOR_MODAL,
  FEED_TOPIC_SELECTOR_MODAL,
  HOME_PAGE,
  isNonScreenComponent,
  LEARN_MORE_MODAL,
  LIVECAM_BALLOON,
  LOG_PAGE,
  MEDIA_VIEWER_PAGE,
  MESSAGE_PREVIEW_MODAL,
  MORE_PAGE,
  NOTIFICATION_PAGE,
  PLAY_IN_PLAY_PAGE,
  ROOM_LIST_PAGE,
  ROOM_WARNING_MODAL,
  SHARE_PICKER_MODAL,
  STATUS_EDITOR_PAGE,
  TEXT_INPUT_MODAL,
  TOP_NOTIFICATION,
  VIDEO_VIEWER_PAGE,
  WEB_PAGE,
} from 'zelto-app-base/model/screenNames';

/** A visible screen. Its name is the registered one. */
export interface Route {
  componentId: string;
  componentName: string;
}

/** The first screen of each tab. Its name is also its component id. */
const TAB_ROOTS: readonly string[] = [HOME_PAGE, CONVERSATION_PAGE, ROOM_LIST_PAGE, NOTIFICATION_PAGE, MORE_PAGE];

/** Modals that cover the tabs. All other screens, and some modals, count as the last screen of their tab. */
const MODAL_ROUTES: ReadonlySet<string> = new Set([
  STATUS_EDITOR_PAGE,
  FEED_TOPIC_SELECTOR_MODAL,
  FEED_TOPIC_EDITOR_MODAL,
  MEDIA_VIEWER_PAGE,
  VIDEO_VIEWER_PAGE,
  WEB_PAGE,
  LOG_PAGE,
  LEARN_MORE_MODAL,
  CHAT_CAM_VIEWER_MODAL,
  CHAT_CAM_REQUEST_MODAL,
  CHAT_TOPIC_EDITOR_MODAL,
  CHAT_TOPIC_PICKER_MODAL,
  CHAT_CAM_PRIVACY_SETTING_MODAL,
  MESSAGE_PREVIEW_MODAL,
  SHARE_PICKER_MODAL,
  CHATCAM_DEVICE_PERMISSION_MODAL,
  ROOM_WARNING_MODAL,
  TEXT_INPUT_MODAL,
  ACCOUNT_REVIEW_HISTORY_MODAL,
]);

const IGNORED: ReadonlySet<string> = new Set([PLAY_IN_PLAY_PAGE, CHATCAM_BALLOON, LIVECAM_BALLOON, CHAT_PREVIEW]);

let currentIndex = 0;
let tabRoutes: Record<number, Route> = {};
let modalRoute: Route | undefined;
let topNotificationRoute: Route | undefined;

/** Stores that a screen has become visible. */
export function appearRoute(componentId: string, componentName: string): void {
  const route = { componentId, componentName };
  if (MODAL_ROUTES.has(componentName)) {
    modalRoute = route;
  } else if (componentName === TOP_NOTIFICATION) {
    topNotificationRoute = route;
  } else if (!IGNORED.has(componentName) && !isNonScreenComponent(componentName)) {
    modalRoute = undefined;
    tabRoutes[currentIndex] = route;
  }
}

/** A tab keeps its last screen until another one appears there. */
export function disappearRoute(componentId: string, componentName: string): void {
  if (componentName === TOP_NOTIFICATION) topNotificationRoute = undefined;
  else if (MODAL_ROUTES.has(componentName) && modalRoute?.componentId === componentId) modalRoute = undefined;
}

/** The front screen. A tab without any screen yet is at its root. */
export function getCurrentRoute(): Route | undefined {
  if (modalRoute) return modalRoute;
  const rootId = getRootTabComponentId(currentIndex);
  if (!tabRoutes[currentIndex] && rootId) tabRoutes[currentIndex] = { componentId: rootId, componentName: rootId };
  return tabRoutes[currentIndex];
}

export const getCurrentComponentId = (): string | undefined => getCurrentRoute()?.componentId;

/** The last screen on a tab, if any. */
export const getComponentIdAtIndex = (tabIndex: number): string | undefined => tabRoutes[tabIndex]?.componentId;

export function setCurrentTabIndex(tabIndex?: number): void {
  currentIndex = tabIndex || 0;
}

/** Resets the routes when the tabs are created again. */
export function beginTabs(tabIndex: number): void {
  tabRoutes = {};
  currentIndex = tabIndex;
}

export const getCurrentTabIndex = (): number => currentIndex;

export const getCurrentTopNotificationRoute = (): Route | undefined => topNotificationRoute;

/** Always undefined, because action sheets belong to the system. */
export const getCurrentActionSheetRoute = (): Route | undefined => undefined;

/** Index of the tab with this root screen; 0 for any other name. */
export const getTabIndex = (name: string): number => Math.max(TAB_ROOTS.indexOf(name), 0);

export const getRootTabComponentId = (tabIndex: number): string | undefined => TAB_ROOTS[tabIndex];

export function routeLogToString(): string {
  return JSON.stringify({ currentRoute: getCurrentRoute() ?? '', currentIndex, modalRoute, tabRoutes });
}

/** Whether the root screen of the current tab is in front. */
export const isAtTabRoot = (): boolean => getCurrentComponentId() === getRootTabComponentId(currentIndex);
