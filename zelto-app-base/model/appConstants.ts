import { build, cachesFolder } from 'platform/device';
import { TIME_DAY, TIME_HOUR, TIME_MIN, TIME_SEC } from './domain';
import { __TEST_MAX_COMMENT_LENGTH__ } from './testFlags';

export const APP_STATE_ACTIVE = 'active';
export const APP_STATE_INACTIVE = 'inactive';
export const APP_STATE_BACKGROUND = 'background';

/** Any connection except Wi-Fi, and an unknown one. */
export const NETWORK_STATE_3G = '3g';
export const NETWORK_STATE_WIFI = 'wifi';
export const NETWORK_STATE_WIMAX = 'wimax';

export type NetworkType = typeof NETWORK_STATE_3G | typeof NETWORK_STATE_WIFI | typeof NETWORK_STATE_WIMAX;

/** Hides the refresh indicator after this time, even if the reload hasn't finished. */
export const REFRESH_TIMEOUT = 15 * TIME_SEC;
export const AUTO_REFRESH_COMMENT_INTERVAL = 30 * TIME_SEC;
/** A conversation without messages for this long shows when it was last active. */
export const CONVERSATION_LAST_UPDATE_TIME_REMIND = TIME_DAY;
export const NOTIFICATION_LIST_AUTO_REFRESH_INTERVAL = 30 * TIME_SEC;
export const SEND_MESSAGE_TIMEOUT = 30 * TIME_SEC;
/** How long after the last push a member counts as typing, and as having the conversation open. */
export const CONVERSATION_TYPING_TIMEOUT = 15 * TIME_SEC;
export const CONVERSATION_ACTIVE_TIMEOUT = TIME_MIN;
/** How often to report that the user has a conversation open. */
export const CONVERSATION_ACTIVE_INTERVAL = 30 * TIME_SEC;
export const FCM_TOKEN_EXPIRE_TIME = 3 * TIME_HOUR;
export const KEEP_ACTIVE_INTERVAL = 30 * TIME_SEC;
/** After this time in the background the app refreshes everything, as after a start. */
export const BACKGROUND_TIME_TO_RESTART = 5 * TIME_MIN;
export const BACKGROUND_TIME_TO_CLOSE_CHATCAM = 20 * TIME_SEC;
/** Time after the installation before asking for the notification permission. */
export const NOTIFICATION_AUTO_TURN_ON = TIME_DAY;
export const ENGAGEMENT_INTERVAL = TIME_DAY;
export const SUGGEST_NEW_POST_INTERVAL = TIME_DAY;
export const AIR_VISUAL_DISPLAY_INTERVAL = 90 * TIME_MIN;
/** Time after the installation before the home deck offers new photos and air quality. */
export const UNLOCK_TIME_AFTER_INSTALL_INTERVAL = 15 * TIME_MIN;
/** How long a policy page must be open before it can be closed, in seconds. */
export const POLICY_READ_TIME = 8;
/** Revision of the rules for posts and comments. Users who accepted an older one see the rules again. */
export const POST_FEED_POLICY_REVISION = 1;
export const COMMENT_FEED_POLICY_REVISION = 1;

const MEBIBYTE = 1024 * 1024;

export const IMAGE_CACHE_FOLDER_PATH = `${cachesFolder}/zelto/images`;
export const VIDEO_CACHE_FOLDER_PATH = `${cachesFolder}/zelto/videos`;
export const SITE_CACHE_FOLDER_PATH = `${cachesFolder}/zelto/sites`;
export const IMAGE_CACHE_SIZE = 300 * MEBIBYTE;
export const VIDEO_CACHE_SIZE = 400 * MEBIBYTE;
export const SITE_CACHE_SIZE = 300 * MEBIBYTE;

export const MAX_ATTACHEMNT_IN_POST = 10;
export const VIDEO_MAX_DURATION_IN_MS = 5 * TIME_MIN;
export const FEED_TITLE_MAX_LENGTH = 160;
export const FEED_CONTENT_MAX_LENGTH = 280;
export const COMMENT_MAX_LENGTH = __TEST_MAX_COMMENT_LENGTH__ ? 10 : 280;
export const FEED_TOPIC_NAME_LENGTH = 160;
export const MIN_AGE_REQUIRED = 18;
export const CAMERAROLL_FETCH_SIZE = 10;
/** How many pinned cameras in a room play automatically. */
export const MAX_ATTACHEMNT_CHAT_CAM_IN_CONVERSATION = 4;

export const ZELTO_ENGAGEMENT_NOTIFICAITON_ID = 'zelto-engagement-notification-id';
export const ZELTO_ENGAGEMENT_NOTIFICAITON_CHANEL_ID = 'zeltoengagement';
export const HAPTIC_DEFAULT_OPTIONS = { enableVibrateFallback: false, ignoreAndroidSystemSettings: true };
/** Followed by a post's id: the public address of the post. */
export const FB_SHARE_DEEP_LINK = build.POST_URL ?? '';
export const ZELTO_YOUTUBE_CHANNEL_URL = build.YOUTUBE_CHANNEL_URL ?? '';
export const ZELTO_YOUTUBE_CHANNEL_DEEPLINK = build.YOUTUBE_CHANNEL_DEEPLINK ?? '';
export const APP_JS_VERSION = '1.0.15.2';

export const __VIEW_FULL_PHOTO__: boolean = true;
export const __SHOW_MENTION_MESSAGE_TAB__: boolean = true;
/** Whether users must follow a stranger before chatting with them. */
export const __STRICT_CHAT_WITH_STRANGER__: boolean = false;
/** Whether the home deck may suggest posting new photos. */
export const __SUGGEST_POST_PHOTO_ENABLE__: boolean = false;
export const __USE_SMART_REPLIES__: boolean = false;
/** Whether the profile set-up takes a picture with the front camera. */
export const __OWNER_DETECTION_ENABLE__: boolean = false;
/** Whether a reply inside a thread starts with a mention of the person that it answers. Misspelt, but others rely on it. */
export const __APPEND_METIONED_PEOPLE_IN_REPLY__: boolean = false;
export const __CLEAR_REPLY_TARGET_INPUT_ON_SEND__: boolean = false;
