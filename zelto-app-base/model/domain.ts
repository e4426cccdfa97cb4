/**
 * Fixes the texts, numbers and patterns by which the app tells kinds of reactions, media, users,
 * permissions and conversations apart. The union types are built from the constants with typeof,
 * so a changed value changes its type too, but a new constant belongs to a union only once it is
 * listed there. The link patterns near the end serve mediaCodes.ts, which reads the code of a
 * YouTube video from their first group. Patterns with the g flag are shared, stateful objects:
 * test and exec continue from the lastIndex that the previous call left, whereas replace and match
 * start from 0.
 */
export const REACTION_NEUTRAL = 'NEUTRAL';
export const REACTION_LIKE = 'LIKE';
export const REACTION_LOVE = 'LOVE';
export const REACTION_HAHA = 'HAHA';
export const REACTION_WOW = 'WOW';
export const REACTION_SORROW = 'SORROW';
export const REACTION_DISLIKE = 'DISLIKE';
export const REACTION_HATE = 'HATE';
export const REACTION_SHARE = 'SHARE';

/**
 * Wider than REACTION_MAP: NEUTRAL, DISLIKE and SHARE are valid values, but aren't among the
 * choices. The satisfies clause on that list makes the compiler reject an entry that isn't part of
 * this union.
 */
export type ReactionType =
  | typeof REACTION_NEUTRAL
  | typeof REACTION_LIKE
  | typeof REACTION_LOVE
  | typeof REACTION_HAHA
  | typeof REACTION_WOW
  | typeof REACTION_SORROW
  | typeof REACTION_DISLIKE
  | typeof REACTION_HATE
  | typeof REACTION_SHARE;

/** The reactions that people can choose from, in order. */
export const REACTION_MAP = [
  REACTION_LIKE,
  REACTION_LOVE,
  REACTION_HAHA,
  REACTION_WOW,
  REACTION_SORROW,
  REACTION_HATE,
] as const satisfies ReactionType[];

/**
 * Durations in milliseconds, the unit of Date.now(). Each one builds on the one before, which
 * therefore has to be declared first: an hour is 60 * 60 * 1000 = 3,600,000, a day 86,400,000 and
 * a week 604,800,000.
 */
export const TIME_SEC = 1000;
export const TIME_MIN = 60 * TIME_SEC;
export const TIME_HOUR = 60 * TIME_MIN;
export const TIME_DAY = 24 * TIME_HOUR;
export const TIME_WEEK = 7 * TIME_DAY;

/**
 * The text isn't "gif", and getMediaTypeFromMimeType doesn't return this type: "image/gif" becomes
 * MEDIA_TYPE_IMAGE there.
 */
export const MEDIA_TYPE_GIF = 'dynamic_image';
/**
 * Also compared with the first part of a MIME type such as "video/mp4". With another text here,
 * getMediaTypeFromMimeType would take videos for images.
 */
export const MEDIA_TYPE_VIDEO = 'video';
export const MEDIA_TYPE_AUDIO = 'audio';
export const MEDIA_TYPE_IMAGE = 'image';
export const MEDIA_TYPE_WEB = 'web';
export const MEDIA_TYPE_STICKER = 'sticker';
export const MEDIA_TYPE_FEED = 'feed';
export const MEDIA_TYPE_CHATCAM = 'chatcam';
/**
 * An alias with the same text as MEDIA_TYPE_CHATCAM. The two can't be told apart at run time, and
 * MediaType covers both with one entry.
 */
export const MEDIA_TYPE_LIVECAM = MEDIA_TYPE_CHATCAM;

export type MediaType =
  | typeof MEDIA_TYPE_GIF
  | typeof MEDIA_TYPE_VIDEO
  | typeof MEDIA_TYPE_AUDIO
  | typeof MEDIA_TYPE_IMAGE
  | typeof MEDIA_TYPE_WEB
  | typeof MEDIA_TYPE_STICKER
  | typeof MEDIA_TYPE_FEED
  | typeof MEDIA_TYPE_CHATCAM;

/**
 * getVideoCode returns this provider, together with a null code, for a link in which it finds
 * neither a YouTube nor a Zelto code. An empty or missing link ends here too.
 */
export const MEDIA_PROVIDER_UNKNOWN = 'unknown';
/** Played directly from its address, without a media service. */
export const MEDIA_PROVIDER_LOCAL = 'local';
export const MEDIA_PROVIDER_ZELTO = 'zelto';
export const MEDIA_PROVIDER_YOUTUBE = 'youtube';
export const MEDIA_PROVIDER_FACEBOOK = 'facebook';

export type MediaProvider =
  | typeof MEDIA_PROVIDER_UNKNOWN
  | typeof MEDIA_PROVIDER_LOCAL
  | typeof MEDIA_PROVIDER_ZELTO
  | typeof MEDIA_PROVIDER_YOUTUBE
  | typeof MEDIA_PROVIDER_FACEBOOK;

export const MEDIA_STATUS_READY = 'ready';
export const MEDIA_STATUS_PROCESSING = 'processing';
/**
 * The text begins with "processed", not "processing", so it can't be composed from the status
 * before it. Compare with the constant.
 */
export const MEDIA_STATUS_PROCESSING_ERROR = 'processed_error';

export type MediaStatus = typeof MEDIA_STATUS_READY | typeof MEDIA_STATUS_PROCESSING | typeof MEDIA_STATUS_PROCESSING_ERROR;

export const MEDIA_SOURCE_TYPE_CAMERA = 'camera';
export const MEDIA_SOURCE_TYPE_WEB = 'web';

/**
 * The codes start at 1, so each of them is truthy and a plain truth test can tell an error from
 * undefined or 0.
 */
export const ERROR_UNKNOWN = 1;
export const ERROR_NOT_FOUND = 2;
export const ERROR_PLAY_FAIL = 3;
export const ERROR_UNRECOGNIZED_FORMAT = 4;
export const ERROR_OUT_OF_MEMORY = 5;
export const ERROR_FULL_DISK = 6;

export const TAG_TYPE_PEOPLE = 'people';

export const GENDER_FEMALE = 'female';
export const GENDER_MALE = 'male';

export type Gender = typeof GENDER_FEMALE | typeof GENDER_MALE;

/** Sender of the service's own notifications. This user has no page. */
export const SYSTEM_USER_ID = '_system_';

export const STATUS_ACTIVE = 'active';
export const STATUS_INACTIVE = 'inactive';
export const STATUS_CHAT_CAM = 'chatcam';
/**
 * Differs from STATUS_CHAT_CAM, although the media types of the same names share one text. A
 * status and a media type therefore can't be converted into each other by name.
 */
export const STATUS_LIVE_CAM = 'livecam';
export const STATUS_ONLINE = 'online';
/**
 * Also the default: getContactStatus returns it for a missing contact and for one whose status is
 * missing or empty.
 */
export const STATUS_OFFLINE = 'offline';

/**
 * "post" and "comment" are also the texts of ALLOW_ACTION_POST and ALLOW_ACTION_COMMENT. The
 * compiler accepts one constant in place of the other, so the name has to show which of the two
 * sets is meant.
 */
export const USER_PERMISSION_POST = 'post';
export const USER_PERMISSION_COMMENT = 'comment';
export const USER_PERMISSION_ADD_MEMBER = 'room_member_add';
export const USER_PERMISSION_KICK_MEMBER = 'room_member_kick';
export const USER_PERMISSION_CREATE_TOPIC_CONVERSATION = 'room_topic_create';
export const USER_PERMISSION_DELETE_TOPIC_CONVERSATION = 'room_topic_delete';
export const USER_PERMISSION_EDIT_TOPIC_CONVERSATION = 'room_topic_edit';
/**
 * The names say CONVERSATION where the values say "room" or "room_profile", so look a value up
 * here instead of composing it from the name.
 */
export const USER_PERMISSION_EDIT_CONVERSATION = 'room_profile_edit';
export const USER_PERMISSION_SEND_TEXT_CONVERSATION = 'room_send_text';
export const USER_PERMISSION_SEND_PHOTO_CONVERSATION = 'room_send_photo';
export const USER_PERMISSION_SEND_VIDEO_CONVERSATION = 'room_send_video';
export const USER_PERMISSION_SEND_AUDIO_CONVERSATION = 'room_send_audio';
export const USER_PERMISSION_SEND_LOCATION_CONVERSATION = 'room_send_location';
export const USER_PERMISSION_PUBLISH_LIVESTREAM = 'stream_video_publish';
export const USER_PERMISSION_PUBLISH_CHATCAM = 'stream_chatcam_publish';
export const USER_PERMISSION_MAKE_VIDEO_CALL = 'stream_videocall_publish';
export const USER_PERMISSION_STREAM_VIDEO_ATTACH = 'stream_video_attach';
/**
 * The video counterpart of "stream_audio_subscribe". Publishing, attaching and subscribing are
 * separate permissions, and each exists once for video and once for audio, so a check for one of
 * the six says nothing about the others.
 */
export const USER_PERMISSION_VIEW_LIVESTREAM = 'stream_video_subscribe';
export const USER_PERMISSION_STREAM_AUDIO_PUBLISH = 'stream_audio_publish';
export const USER_PERMISSION_STREAM_AUDIO_ATTACH = 'stream_audio_attach';
export const USER_PERMISSION_STREAM_AUDIO_SUBSCRIBE = 'stream_audio_subscribe';
export const USER_PERMISSION_CONTROL_CHAT = 'room_control_chat';
export const USER_PERMISSION_CONTROL_PIN_CHAT_CAM = 'room_control_pin';
export const USER_PERMISSION_CONTROL_PERMISSION_REQUEST = 'room_control_permission_request';

/**
 * Lists the constants above one by one. A permission that is added above but not here is rejected
 * by the compiler wherever a UserPermission is expected.
 */
export type UserPermission =
  | typeof USER_PERMISSION_POST
  | typeof USER_PERMISSION_COMMENT
  | typeof USER_PERMISSION_ADD_MEMBER
  | typeof USER_PERMISSION_KICK_MEMBER
  | typeof USER_PERMISSION_CREATE_TOPIC_CONVERSATION
  | typeof USER_PERMISSION_DELETE_TOPIC_CONVERSATION
  | typeof USER_PERMISSION_EDIT_TOPIC_CONVERSATION
  | typeof USER_PERMISSION_EDIT_CONVERSATION
  | typeof USER_PERMISSION_SEND_TEXT_CONVERSATION
  | typeof USER_PERMISSION_SEND_PHOTO_CONVERSATION
  | typeof USER_PERMISSION_SEND_VIDEO_CONVERSATION
  | typeof USER_PERMISSION_SEND_AUDIO_CONVERSATION
  | typeof USER_PERMISSION_SEND_LOCATION_CONVERSATION
  | typeof USER_PERMISSION_PUBLISH_LIVESTREAM
  | typeof USER_PERMISSION_PUBLISH_CHATCAM
  | typeof USER_PERMISSION_MAKE_VIDEO_CALL
  | typeof USER_PERMISSION_STREAM_VIDEO_ATTACH
  | typeof USER_PERMISSION_VIEW_LIVESTREAM
  | typeof USER_PERMISSION_STREAM_AUDIO_PUBLISH
  | typeof USER_PERMISSION_STREAM_AUDIO_ATTACH
  | typeof USER_PERMISSION_STREAM_AUDIO_SUBSCRIBE
  | typeof USER_PERMISSION_CONTROL_CHAT
  | typeof USER_PERMISSION_CONTROL_PIN_CHAT_CAM
  | typeof USER_PERMISSION_CONTROL_PERMISSION_REQUEST;

/**
 * No union type is built from these texts, unlike the permissions above. A variable declared as
 * string accepts any other text as well, so use the constants in comparisons.
 */
export const ALLOW_ACTION_CHAT_TO_FOLLOWINGS = 'chat_following';
export const ALLOW_ACTION_CHAT_FRIENDS = 'chat_friend';
export const ALLOW_ACTION_CHAT_CONNECT = 'chat_connect';
export const ALLOW_ACTION_CHAT_STRANGER = 'chat_stranger';
export const ALLOW_ACTION_REACTION = 'reaction';
export const ALLOW_ACTION_VIDEO_STREAM = 'video_stream';
export const ALLOW_ACTION_AUDIO_STREAM = 'audio_stream';
export const ALLOW_ACTION_WATCH_STREAM = 'watch_stream';
export const ALLOW_ACTION_COMMENT = 'comment';
export const ALLOW_ACTION_POST = 'post';
export const ALLOW_ACTION_FOLLOW = 'follow';
export const ALLOW_ACTION_CHAT_ROOM = 'chat_room';

/** The results of the service's account reviews. */
export const USER_AUDIT_LOW = 'low';
export const USER_AUDIT_CLEAR = 'clear';
export const USER_AUDIT_GOOD = 'good';

// How two people are related, as the service calls it.
export const RELATION_FRIEND = 'friend';
export const RELATION_ACQUAITANCE = 'acquaintance';

/**
 * isValidConversation rejects a conversation with this status even if it still has members. A
 * revoked message has the same text as its status, MESSAGE_STATUS_REVOKE.
 */
export const CONVERSATION_STATUS_DELETED = 'deleted';

export const CONVERSATION_SOURCE_TYPE_ROOM = 'room';
export const CONVERSATION_SOURCE_TYPE_FEED = 'feed';
export const CONVERSATION_SOURCE_TYPE_COMMENT = 'comment';
export const CONVERSATION_SOURCE_TYPE_MENTION = 'mention';

export type ConversationSourceType =
  | typeof CONVERSATION_SOURCE_TYPE_ROOM
  | typeof CONVERSATION_SOURCE_TYPE_FEED
  | typeof CONVERSATION_SOURCE_TYPE_COMMENT
  | typeof CONVERSATION_SOURCE_TYPE_MENTION;

/**
 * The text for a conversation of this type is "solo"; "pm" occurs only in the name.
 */
export const CONVERSATION_TYPE_PM = 'solo';
export const CONVERSATION_TYPE_MENTION = 'mentionroom';
export const CONVERSATION_TYPE_GROUPS = 'group';
export const CONVERSATION_TYPE_USER_ROOMS = 'userroom';
export const CONVERSATION_TYPE_ROOMS = 'room';
export const CONVERSATION_TYPE_ZONES = 'zone';
export const CONVERSATION_TYPE_MANORS = 'manor';

export type ConversationType =
  | typeof CONVERSATION_TYPE_PM
  | typeof CONVERSATION_TYPE_MENTION
  | typeof CONVERSATION_TYPE_GROUPS
  | typeof CONVERSATION_TYPE_USER_ROOMS
  | typeof CONVERSATION_TYPE_ROOMS
  | typeof CONVERSATION_TYPE_ZONES
  | typeof CONVERSATION_TYPE_MANORS;

export const CONVERSATION_ROLE_SUPERVISOR = 'supervisor';
export const CONVERSATION_ROLE_ADMIN = 'admin';
export const CONVERSATION_ROLE_MOD = 'mod';

export type ConversationRole =
  | typeof CONVERSATION_ROLE_SUPERVISOR
  | typeof CONVERSATION_ROLE_ADMIN
  | typeof CONVERSATION_ROLE_MOD;

export const CONVERSATION_CATEGORY_ALL = 'all';
export const CONVERSATION_CATEGORY_RECENT = 'recent';
export const CONVERSATION_CATEGORY_SYSTEMS = 'systems';
export const CONVERSATION_CATEGORY_USERS = 'users';

export type ConversationCategory =
  | typeof CONVERSATION_CATEGORY_ALL
  | typeof CONVERSATION_CATEGORY_RECENT
  | typeof CONVERSATION_CATEGORY_SYSTEMS
  | typeof CONVERSATION_CATEGORY_USERS;

/**
 * These texts are in upper case with underscores, whereas NotificationType uses lower case with
 * hyphens: "COMMENT_REPLY" here is "comment-reply" there. Comparing one kind with the other never
 * matches.
 */
export const ACTIVITY_COMMENT = 'COMMENT';
export const ACTIVITY_COMMENT_REPLY = 'COMMENT_REPLY';
export const ACTIVITY_COMMENT_MENTION = 'COMMENT_MENTION';
export const ACTIVITY_REACTION = 'REACTION';
export const ACTIVITY_FEED_MENTION = 'FEED_MENTION';
export const ACTIVITY_COMMENT_REPLY_MENTION = 'COMMENT_REPLY_MENTION';

export type ActivityType =
  | typeof ACTIVITY_COMMENT
  | typeof ACTIVITY_COMMENT_REPLY
  | typeof ACTIVITY_COMMENT_MENTION
  | typeof ACTIVITY_REACTION
  | typeof ACTIVITY_FEED_MENTION
  | typeof ACTIVITY_COMMENT_REPLY_MENTION;

/** The 67 lower-case Vietnamese letters outside ASCII. */
const SMALL_LETTERS = 'àáảãạăằắẳẵặâầấẩẫậèéẻẽẹêềếểễệìíỉĩịòóỏõọôồốổỗộơờớởỡợùúủũụưừứửữựỳýỷỹỵđ';
/**
 * The small letters followed by their capitals, 67 + 67 = 134 characters. The string can be put
 * into a character class without escaping, because it has no "]", "\", "^" or "-"; a new character
 * has to keep to that. Only composed letters are included: in a text that stores an accent as a
 * separate combining mark, a hash tag name ends before that mark.
 */
export const VIETNAMESE_LETTERS = SMALL_LETTERS + SMALL_LETTERS.toUpperCase();

/**
 * A phone number in a text, with the spaces before it. The very start of a text can't match. The lookbehind makes a
 * match start at the first space, because a long run of spaces would otherwise take quadratic time.
 */
export const REGEX_PHONE_NUMBER = /(?<! ) +(?:\+[1-9]+)?\d+[\d -]+/g;

/** Matches the name of a hash tag, in the text after the "#". */
export const REGEX_HASH_TAG_NAME = new RegExp(`^[\\w${VIETNAMESE_LETTERS}]+`, 'g');

// The parts before the relevant one are limited to 2000 characters. Without a limit, a long hostile text would take
// quadratic time.
export const FACEBOOK_REGEX = /facebook\.com\/(?:[^/?].{1,2000}\/)?(?:videos|video\.php|posts)[/?][^]*/;

/**
 * The common start of both YouTube patterns. The "^" binds a match to the start of the text, so a
 * link in the middle of a sentence isn't found. Protocol, subdomain and domain are each optional.
 * String.raw keeps the backslashes, which a normal template would drop before RegExp sees them.
 */
const YOUTUBE_HOST = String.raw`^(?:(?:https|http?):\/\/)?(?:www\.|m\.)?(?:youtu\.be\/|youtube\.com\/)?`;
/**
 * Exactly 11 letters, digits, underscores or hyphens, captured as the group that getYoutubeCode
 * returns. Another capturing group before it would shift its number, which is why the groups in
 * YOUTUBE_HOST start with "?:".
 */
const YOUTUBE_CODE = String.raw`([\w-]{11})`;
/** Matches links to videos, with or without domain. The first group is the code of the video. */
export const YOUTUBE_REGEX = new RegExp(
  String.raw`${YOUTUBE_HOST}(?:embed\/|v\/|watch\?v=|watch\?.{1,2000}&v=)${YOUTUBE_CODE}\S*$`,
);
export const YOUTUBE_SHORT_REGEX = new RegExp(`${YOUTUBE_HOST}${YOUTUBE_CODE}$`);

/** Matches one code point of an emoji. Flags and hands with a skin tone have two. */
export const EMOJI_REGEX =
  /[\u00a9\u00ae\u2122\u23e9-\u23ef\u23f3\u23f8-\u23fa\u24c2\u25b6\u2600-\u27bf\u2934\u2935\u2b05-\u2b07\u2b1b\u2b1c\u2b50\u2b55\u3030\u303d\u3297\u3299\u{1f004}\u{1f0cf}\u{1f170}\u{1f171}\u{1f17e}\u{1f17f}\u{1f18e}\u{1f191}-\u{1f251}\u{1f300}-\u{1f64f}\u{1f680}-\u{1f6ff}\u{1f900}-\u{1f9ff}]/gu;
