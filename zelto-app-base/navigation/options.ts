/*
 * Builds the shared appearance settings of screens: option objects for pages and modals, and
 * descriptions of top bar buttons. The fixed parts are constants that are evaluated on import, and
 * DEFAULT_PAGE_OPTIONS combines several of them. Both the standard top bar and the coloured bar of
 * a chat topic come from visibleTopBar. Buttons take one of two paths: iconButton looks up a
 * loaded icon, while componentButton names a component to be rendered with props.
 */
import {
  APP_BACKGROUND,
  LIVECAM_COLOR,
  NAVIGATION_BAR_BUTTON_COLOR,
  NAVIGATION_BAR_COLOR,
  PRIMARY_DARK,
} from 'common-components/theme/colors';
import { TOP_BAR_BUTTON_CONTAINER } from 'common-components/theme/styles';
import type { BarButton, Options, StatusBarOptions, TopBarOptions } from 'platform/navigation';
import { getOpositeColor } from 'zelto-app-base/model/colors';
import { DeviceInfo } from 'zelto-app-base/model/device';
import {
  TOP_BAR_ROOM_MEMBER_BUTTON_ID,
  TOP_BAR_SEARCH_BUTTON_ID,
  TOP_BAR_VIDEO_LIST_BUTTON_ID,
  type TopBarComponentName,
} from 'zelto-app-base/model/screenNames';
import type { ChatCamPrivacyScope } from 'zelto-app-base/model/streams';
import { hints } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { type BarIcon, zeltoIconMap } from './iconMap';

/**
 * One button colour goes to the left, right and back buttons alike, so a bar can't mix colours.
 */
function visibleTopBar(color: string, buttonColor: string): TopBarOptions {
  return {
    visible: true,
    drawBehind: false,
    animate: false,
    leftButtonColor: buttonColor,
    rightButtonColor: buttonColor,
    background: { color, translucent: false, blur: false },
    noBorder: false,
    backButton: { color: buttonColor, showTitle: false },
  };
}

export const VISIBLE_TOP_BAR = visibleTopBar(NAVIGATION_BAR_COLOR, NAVIGATION_BAR_BUTTON_COLOR);

export const HIDDEN_TOP_BAR: TopBarOptions = { visible: false, drawBehind: true, animate: false };

export const VISIBLE_STATUS_BAR: StatusBarOptions = {
  backgroundColor: PRIMARY_DARK,
  drawBehind: false,
  visible: true,
  style: DeviceInfo.isIos ? 'dark' : 'light',
};

/**
 * A complete layout with the background repeated, so putting it in place of the default layout
 * changes nothing but the orientation.
 */
export const PORTRAIT_LAYOUT: Options['layout'] = { backgroundColor: APP_BACKGROUND, orientation: ['portrait'] };

/** The default options of every screen. */
export const DEFAULT_PAGE_OPTIONS: Options = {
  layout: { backgroundColor: APP_BACKGROUND, orientation: ['portrait', 'landscape'] },
  topBar: VISIBLE_TOP_BAR,
  statusBar: VISIBLE_STATUS_BAR,
  bottomTabs: {
    visible: true,
    animate: false,
    translucent: false,
    drawBehind: false,
    titleDisplayMode: 'alwaysHide',
    backgroundColor: NAVIGATION_BAR_COLOR,
  },
  modalPresentationStyle: 'fullScreen',
  modal: { swipeToDismiss: true },
};

/** For modals that draw their own frame on top of the screen below. */
export const TRANSPARENT_MODAL_OPTIONS: Options = {
  modalPresentationStyle: 'overCurrentContext',
  layout: { backgroundColor: 'transparent' },
  animations: { showModal: { enabled: false }, dismissModal: { enabled: false } },
};

/** For modals that are shown as system sheets where available. */
export const SYSTEM_SHEET_MODAL_OPTIONS: Options = {
  modalPresentationStyle: DeviceInfo.hasModalCards ? 'default' : 'overCurrentContext',
  layout: { backgroundColor: 'transparent' },
};

export const PLAIN_MODAL_OPTIONS: Options = { modalPresentationStyle: 'default' };

// These are functions because the icons are loaded only when the app starts.

function iconButton(id: string, icon: BarIcon, accessibilityLabel: string): BarButton {
  return { id, icon: zeltoIconMap[icon], accessibilityLabel };
}

export const createSearchZeltoButton = () => iconButton(TOP_BAR_SEARCH_BUTTON_ID, 'search', hints.searchOnAppHint);
export const createVideoListButton = () => iconButton(TOP_BAR_VIDEO_LIST_BUTTON_ID, 'video', commonLabels.videos);
export const createRoomMemberButton = () => iconButton(TOP_BAR_ROOM_MEMBER_BUTTON_ID, 'people', commonLabels.members);

/**
 * The component name doubles as the button id, so two buttons of the same component share one id.
 */
function componentButton(name: TopBarComponentName, passProps: object): BarButton {
  return { id: name, component: { name, passProps } };
}

/**
 * Spread before the caller's props, which therefore win: `{ tintColor: 'red' }` replaces the tint
 * but keeps the style and hitSlop.
 */
const BUTTON_PROPS = { tintColor: NAVIGATION_BAR_BUTTON_COLOR, style: TOP_BAR_BUTTON_CONTAINER, hitSlop: null };

export function createChatCamButton(passProps?: object): BarButton {
  return componentButton('ChatCamButton', { ...BUTTON_PROPS, ...passProps });
}

/**
 * Kept outside the function so that each public button passes the same array instance, which a
 * comparison by reference sees as unchanged.
 */
const EVERYBODY: readonly ChatCamPrivacyScope[] = ['anyone'];

/** Streams started with this button are public. */
export const createPublicCamButton = () => createChatCamButton({ scopes: EVERYBODY });

export function createConversationOptionButton(passProps?: object): BarButton {
  return componentButton('ConversationOptionButton', { ...BUTTON_PROPS, ...passProps });
}

/**
 * The argument object is required even though both fields are optional. The tint is set after the
 * shared props, so LIVECAM_COLOR replaces their colour unless the caller passes another one.
 */
export function createLiveStreamButton({ source, tintColor = LIVECAM_COLOR }: { source?: unknown; tintColor?: string }) {
  return componentButton('LivecamButton', { ...BUTTON_PROPS, tintColor, source });
}

/**
 * Can be a constant, unlike the icon buttons, because it needs nothing from the icon map.
 */
export const CONVERSATION_LIST_EDIT_BUTTON = componentButton('ConversationListEditButton', {
  tintColor: NAVIGATION_BAR_BUTTON_COLOR,
});

/** The top bar of a chat topic, in the colour of the topic. */
export function createChatThreadTopbar(tintColor?: string | null): TopBarOptions {
  // `||` makes an empty string fall back to the standard colour too, not just null and undefined.
  const color = tintColor || NAVIGATION_BAR_COLOR;
  // Derived from the colour after the fallback, so the buttons match the bar that is really drawn.
  return visibleTopBar(color, getOpositeColor(color, 'white', NAVIGATION_BAR_BUTTON_COLOR, NAVIGATION_BAR_BUTTON_COLOR));
}
