// The root screens of the bottom tabs, in order.
export const HOME_PAGE = 'HOME_PAGE';
/**
 * The value has to repeat the constant's name letter for letter, here and for the other screens.
 * `OwnName` compares the two, and a value that differs would drop the constant from `ScreenName`
 * without an error in this module.
 */
export const CONVERSATION_PAGE = 'CONVERSATION_PAGE';
export const ROOM_LIST_PAGE = 'ROOM_LIST_PAGE';
export const NOTIFICATION_PAGE = 'NOTIFICATION_PAGE';
export const MORE_PAGE = 'MORE_PAGE';

// Screens that are pushed onto a stack.
export const USER_PAGE = 'USER_PAGE';
export const USER_TOPIC_PAGE = 'USER_TOPIC_PAGE';
export const FEED_DETAIL_PAGE = 'FEED_DETAIL_PAGE';
export const FEED_LIST_PAGE = 'FEED_LIST_PAGE';
export const CHAT_PAGE = 'CHAT_PAGE';
export const CHAT_THREAD_PAGE = 'CHAT_THREAD_PAGE';
export const CHAT_DETAIL_PAGE = 'CHAT_DETAIL_PAGE';
export const MESSAGE_INFO_PAGE = 'MESSAGE_INFO_PAGE';
export const PEOPLE_PAGE = 'PEOPLE_PAGE';
export const PROFILE_PAGE = 'PROFILE_PAGE';
export const HISTORY_PAGE = 'HISTORY_PAGE';
export const ACCOUNT_REVIEW_PAGE = 'ACCOUNT_REVIEW_PAGE';
export const SYNC_CONTACT_PAGE = 'SYNC_CONTACT_PAGE';
export const SETUP_CONTACT_PAGE = 'SETUP_CONTACT_PAGE';
export const SETUP_NOTIFICATION_PAGE = 'SETUP_NOTIFICATION_PAGE';
/**
 * The ending of a name doesn't decide its group: this one is pushed onto a stack, while
 * STATUS_EDITOR_PAGE is listed among the modals.
 */
export const SEARCH_MODAL = 'SEARCH_MODAL';
export const SEARCH_RESULT_MODAL = 'SEARCH_RESULT_MODAL';
export const FEED_TOPIC_SELECTOR_MODAL = 'FEED_TOPIC_SELECTOR_MODAL';
export const FEED_TOPIC_EDITOR_MODAL = 'FEED_TOPIC_EDITOR_MODAL';
export const INVITATION_DETAILS = 'INVITATION_DETAILS';

// Modals.
export const STATUS_EDITOR_PAGE = 'STATUS_EDITOR_PAGE';
export const WEB_PAGE = 'WEB_PAGE';
export const LIVECAM_PAGE = 'LIVECAM_PAGE';
export const SETUP_PROFILE_PAGE = 'SETUP_PROFILE_PAGE';
export const MEDIA_VIEWER_PAGE = 'MEDIA_VIEWER_PAGE';
export const VIDEO_VIEWER_PAGE = 'VIDEO_VIEWER_PAGE';
export const COMMENT_EDITOR_PAGE = 'COMMENT_EDITOR_PAGE';
export const LOG_PAGE = 'LOG_PAGE';
export const REMINDER_PAGE = 'REMINDER_PAGE';
export const LEARN_MORE_MODAL = 'LEARN_MORE_MODAL';
export const ACCOUNT_REVIEW_HISTORY_MODAL = 'ACCOUNT_REVIEW_HISTORY_MODAL';
export const CHAT_CAM_VIEWER_MODAL = 'CHAT_CAM_VIEWER_MODAL';
export const CHAT_CAM_REQUEST_MODAL = 'CHAT_CAM_REQUEST_MODAL';
export const LIVECAM_PARTY_REQUEST_MODAL = 'LIVECAM_PARTY_REQUEST_MODAL';
export const CHAT_CAM_PRIVACY_SETTING_MODAL = 'CHAT_CAM_PRIVACY_SETTING_MODAL';
export const CHATCAM_DEVICE_PERMISSION_MODAL = 'CHATCAM_DEVICE_PERMISSION_MODAL';
export const CHAT_TOPIC_EDITOR_MODAL = 'CHAT_TOPIC_EDITOR_MODAL';
export const CHAT_TOPIC_PICKER_MODAL = 'CHAT_TOPIC_PICKER_MODAL';
export const TEXT_INPUT_MODAL = 'TEXT_INPUT_MODAL';
export const MESSAGE_PREVIEW_MODAL = 'MESSAGE_PREVIEW_MODAL';
export const SHARE_PICKER_MODAL = 'SHARE_PICKER_MODAL';
export const CONTACT_PICKER_MODAL = 'CONTACT_PICKER_MODAL';
export const ROOM_WARNING_MODAL = 'ROOM_WARNING_MODAL';
export const INVITATION_EDITOR = 'INVITATION_EDITOR';

// Overlays.
export const TOP_NOTIFICATION = 'TOP_NOTIFICATION';
export const PLAY_IN_PLAY_PAGE = 'PLAY_IN_PLAY_PAGE';
export const CHATCAM_BALLOON = 'CHATCAM_BALLOON';
export const LIVECAM_BALLOON = 'LIVECAM_BALLOON';

// Screens of other roots, and screens that are registered but never shown.
export const TERM_PAGE = 'TERM_PAGE';
/**
 * Still part of `ScreenName`, because only root layouts and reserved names are taken out.
 * ROOT_ERROR is the layout and isn't accepted as a screen.
 */
export const ERROR_PAGE = 'ERROR_PAGE';
// misspelt, but others rely on this name
export const PLASH_PAGE = 'PLASH_PAGE';
export const SELECT_INVITATION_ACTIVITY_PAGE = 'SELECT_INVITATION_ACTIVITY_PAGE';

// Root layouts.
export const ROOT_HOME = 'ROOT_HOME';
export const ROOT_TERM = 'ROOT_TERM';
export const ROOT_SET_UP_ACCOUNT = 'ROOT_SET_UP_ACCOUNT';
export const ROOT_ERROR = 'ROOT_ERROR';

// Reserved names, which no screen has.
export const CHAT_PREVIEW = 'CHAT_PREVIEW';
// misspelt, but others rely on this name
export const ROOT_PLASH_SCREEN = 'ROOT_PLASH_SCREEN';
export const GIPHY_PICKER = 'GIPHY_PICKER';
export const ROUTE_FEED_DETAILS = 'ROUTE_FEED_DETAILS';
export const NAV_BAR_COMMON = 'NAV_BAR_COMMON';
export const EMOJI_PICKER = 'EMOJI_PICKER';
export const SETUP_GESTURE_PAGE = 'SETUP_GESTURE_PAGE';
export const LIVE_STREAM_RECORDER_PAGE = 'LIVE_STREAM_RECORDER_PAGE';
export const LIVE_STREAM_PLAYER_PAGE = 'LIVE_STREAM_PLAYER_PAGE';
export const PLAY_IN_PLAY_BALLOON_DRAWER = 'PLAY_IN_PLAY_BALLOON_DRAWER';
export const BALLOON_CHAT = 'BALLOON_CHAT';
export const TEST_PAGE = 'TEST_PAGE';
export const FEED_CARD_PAGE = 'FEED_CARD_PAGE';

/**
 * Kept by hand, because these constants equal their names just as screens do and `OwnName` can't
 * tell them apart. A reserved constant that is missing from this union would be accepted as a
 * `ScreenName`.
 */
type ReservedName =
  | typeof CHAT_PREVIEW
  | typeof ROOT_PLASH_SCREEN
  | typeof GIPHY_PICKER
  | typeof ROUTE_FEED_DETAILS
  | typeof NAV_BAR_COMMON
  | typeof EMOJI_PICKER
  | typeof SETUP_GESTURE_PAGE
  | typeof LIVE_STREAM_RECORDER_PAGE
  | typeof LIVE_STREAM_PLAYER_PAGE
  | typeof PLAY_IN_PLAY_BALLOON_DRAWER
  | typeof BALLOON_CHAT
  | typeof TEST_PAGE
  | typeof FEED_CARD_PAGE;
/**
 * Also subtracted from `ScreenName`, so the two types share no value. A new root layout has to be
 * added here, or it would count as a screen.
 */
export type RootName = typeof ROOT_HOME | typeof ROOT_TERM | typeof ROOT_SET_UP_ACCOUNT | typeof ROOT_ERROR;

/**
 * The module refers to its own type, which exists only at compile time, so nothing is imported at
 * runtime. It covers exported values only: types and the private `topBarComponentNames` aren't in
 * it.
 */
type Names = typeof import('./screenNames');
/**
 * Maps each export to its own name if its value is that same text, otherwise to `never`, and then
 * joins the results into a union, where `never` vanishes. HOME_PAGE holds 'HOME_PAGE' and stays;
 * ID_HOME_TAB holds 'Home-Tab-Id' and drops out, as do numbers, arrays and functions.
 */
type OwnName = { [Name in keyof Names]: Names[Name] extends Name ? Name : never }[keyof Names];
/** All constants of this module whose value equals their name, except for root layouts and reserved names. */
export type ScreenName = Exclude<OwnName, ReservedName | RootName>;

export const ID_HOME_TAB = 'Home-Tab-Id';
export const INIT_TAB_INDEX = 0;

/**
 * The overlay ids need no entry in `ReservedName`, since their values differ from their names.
 * This one is also distinct from the reserved BALLOON_CHAT.
 */
export const BALLOON_CHAT_OVERLAY_ID = 'BalloonChatOverlay';
// misspelt, but others rely on this name
export const ACTION_SHEED_OVERLAY_ID = 'ActionSheet';
export const ALERT_OVERLAY_ID = 'AlertOverlay';
export const TOPIC_OVERLAY_ID = 'TopicOverlay';

/**
 * Compare button ids as whole strings: 'topbar.search' is also the beginning of
 * 'topbar.search.cancel', so a prefix test would take the cancel button for this one.
 */
export const TOP_BAR_SEARCH_BUTTON_ID = 'topbar.search';
export const TOP_BAR_SEARCH_CANCEL_BUTTON_ID = 'topbar.search.cancel';
export const TOP_BAR_VIDEO_LIST_BUTTON_ID = 'topbar.video.list';
export const TOP_BAR_ROOM_MEMBER_BUTTON_ID = 'topbar.room.members';
export const TOP_BAR_EDIT_TOPIC_BUTTON_ID = 'topbar.topic.edit';
export const TOP_BAR_ACCOUNT_REVIEW_HISTORY_BUTTON_ID = 'topbar.account.review.history';
export const TOP_BAR_CHATCAM_BUTTON_ID = 'topbar.chatcam';

/** Components of the top bars. They are registered like screens but aren't screens. */
export const TOP_BAR_COMPONENT_NAMES = [
  'IconTitle',
  'TextTitle',
  'FeedDetailTitle',
  'ChatCamButton',
  'LivecamButton',
  'ConversationOptionButton',
  'ConversationListEditButton',
  'FeedNotificationButton',
  'FeedEditorTitle',
  'ChatScreenTitle',
  'UserPageTitle',
  'ConversationScreenTitle',
  'SearchHeader',
] as const;

/**
 * Relies on `as const` above; without it this would widen to `string`, and the type guard below
 * would tell callers nothing.
 */
export type TopBarComponentName = (typeof TOP_BAR_COMPONENT_NAMES)[number];

/**
 * Typed with `string` because `has` on a set of the literal names wouldn't accept an arbitrary
 * name.
 */
const topBarComponentNames: ReadonlySet<string> = new Set(TOP_BAR_COMPONENT_NAMES);

/**
 * Matches the exact, case-sensitive name: 'SearchHeader' gives true, 'HOME_PAGE' false. False
 * doesn't prove that the name is a screen, since 'ROOT_HOME' or an unknown text gives it too.
 */
export function isNonScreenComponent(name: string): name is TopBarComponentName {
  return topBarComponentNames.has(name);
}
