/*
 * Describes the layouts that can fill the app window: the tabs, the terms and the error page, plus
 * the banner layer above them. These are plain data for navigation; rootScreens.ts decides which
 * one is shown and when.
 */
import { BADGE_COLOR, NAVIGATION_BAR_BUTTON_COLOR, PRIMARY, TEXT_BLACK_HINT_DISABLE } from 'common-components/theme/colors';
import type { BottomTabsLayout, ComponentLayout, Options, StackLayout } from 'platform/navigation';
import { DeviceInfo } from 'zelto-app-base/model/device';
import {
  CONVERSATION_PAGE,
  ERROR_PAGE,
  HOME_PAGE,
  ID_HOME_TAB,
  MORE_PAGE,
  NOTIFICATION_PAGE,
  ROOM_LIST_PAGE,
  type ScreenName,
  TERM_PAGE,
  TOP_NOTIFICATION,
} from 'zelto-app-base/model/screenNames';
import { zeltoIconMap } from 'zelto-app-base/navigation/iconMap';
import { DEFAULT_PAGE_OPTIONS, HIDDEN_TOP_BAR, PORTRAIT_LAYOUT, VISIBLE_STATUS_BAR } from 'zelto-app-base/navigation/options';
import { commonLabels } from 'zelto-app-base/strings/common';

/**
 * Each name needs two entries in the icon map: 'vops' is the selected icon and 'vops-outline' the
 * unselected one.
 */
type TabIcon = 'chatroom' | 'grid-more' | 'notification' | 'vops' | 'wumbix';

function createTab(name: ScreenName, icon: TabIcon, text: string): StackLayout {
  const color = DeviceInfo.isIos ? NAVIGATION_BAR_BUTTON_COLOR : TEXT_BLACK_HINT_DISABLE;
  // The insets of 3 and -3 move the icon down by 3 without changing its size.
  const bottomTab: Options['bottomTab'] = {
    text,
    icon: zeltoIconMap[`${icon}-outline`],
    selectedIcon: zeltoIconMap[icon],
    iconInsets: { top: 3, left: 0, bottom: -3, right: 0 },
    badgeColor: BADGE_COLOR,
    iconColor: color,
    textColor: color,
    selectedIconColor: PRIMARY,
    selectedTextColor: PRIMARY,
  };
  // The screen name doubles as the id, so a tab can be addressed by its name. Ids must be unique,
  // so a screen can be used for one tab only.
  return { stack: [{ name, id: name, options: { bottomTab } }] };
}

/** A function, because the icons are loaded only when the app starts. */
export const createHomeRoot = (): BottomTabsLayout => ({
  id: ID_HOME_TAB,
  options: DEFAULT_PAGE_OPTIONS,
  bottomTabs: [
    createTab(HOME_PAGE, 'vops', commonLabels.homePage),
    createTab(CONVERSATION_PAGE, 'wumbix', commonLabels.messages),
    createTab(ROOM_LIST_PAGE, 'chatroom', commonLabels.chatRooms),
    createTab(NOTIFICATION_PAGE, 'notification', commonLabels.notifications),
    createTab(MORE_PAGE, 'grid-more', commonLabels.menu),
  ],
});

/** The layer for notification banners. */
export const TOP_NOTIFICATION_OVERLAY: ComponentLayout = {
  name: TOP_NOTIFICATION,
  id: TOP_NOTIFICATION,
  options: {
    layout: { backgroundColor: 'transparent', orientation: ['portrait'] },
    overlay: { interceptTouchOutside: false, handleKeyboardEvents: true },
  },
};

export const TERM_ROOT: StackLayout = { stack: [{ name: TERM_PAGE }] };

/** Default options of all screens while the terms are shown. */
export const TERM_PAGE_OPTIONS: Options = {
  layout: PORTRAIT_LAYOUT,
  topBar: HIDDEN_TOP_BAR,
  statusBar: VISIBLE_STATUS_BAR,
  bottomTabs: { visible: false, animate: false, drawBehind: true },
};

/**
 * The top bar is hidden here because showRootError() sets no default options, so those of the
 * previous root still apply.
 */
export const ERROR_ROOT: StackLayout = { stack: [{ name: ERROR_PAGE, options: { topBar: HIDDEN_TOP_BAR } }] };
