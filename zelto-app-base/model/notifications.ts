/*
 * Describes notifications in their three forms: a push message made of texts, an entry as the
 * service sends it, and an entry as the app keeps it. The action of a push says what it is for,
 * while the type of a list entry says what happened; the two sets of texts are separate.
 * Structured fields of a push go through readJson, which turns bad input into undefined instead of
 * an error.
 */
import type { ReactionType } from './domain';

export const NOTIFICATION_ACTION_NOTIFY = 'notify';
export const NOTIFICATION_ACTION_CHAT = 'chat-message';
export const NOTIFICATION_ACTION_CHAT_MSG_STATUS = 'chat-message-status';
export const NOTIFICATION_ACTION_CHAT_TYPING = 'chat-typing';
export const NOTIFICATION_ACTION_CONVERSATION_STATUS = 'conversation-status';
export const NOTIFICATION_ACTION_CHAT_MSG_REACTION = 'chat-message-reaction';
export const NOTIFICATION_ACTION_MATCH_FRIEND = 'explore-matched';
export const NOTIFICATION_ACTION_HOT_FEED = 'hot-feed';
export const NOTIFICATION_ACTION_ONLINE_STATUS = 'online-status';
export const NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND = 'room-member-attend';
export const NOTIFICATION_ACTION_ROOM_MEMBER_QUIT = 'room-member-leave';
export const NOTIFICATION_ACTION_ROOM_REQUEST_PIN_ATTACHMENT = 'room-request-pin-attachment';
export const NOTIFICATION_ACTION_SYNC_REQUEST = 'sync-request';
/**
 * MESSAGE_SYSTEM_PUBLISH_CHAT_CAM in messages.ts has the same text, but is the code of a system
 * message. Which one is meant depends on the field that the text was read from.
 */
export const NOTIFICATION_ACTION_STREAM_PUBLISH = 'stream-publish';
export const NOTIFICATION_ACTION_STREAM_UNPUBLISH = 'stream-unpublish';
export const NOTIFICATION_ACTION_STREAM_SUBCRIBE = 'stream-subscribe';
/**
 * A request to subscribe, as the text shows; the answer to it is "stream-subscribe-approved", and
 * the subscription itself "stream-subscribe".
 */
export const NOTIFICATION_ACTION_STREAM_REQUEST = 'stream-subscribe-ask';
export const NOTIFICATION_ACTION_STREAM_RESPOND_APPROVE = 'stream-subscribe-approved';
export const NOTIFICATION_ACTION_STREAM_UNSUBCRIBE = 'stream-unsubscribe';
export const NOTIFICATION_ACTION_STREAM_UPDATE_META_DATA = 'stream-metadata-update';
export const NOTIFICATION_ACTION_PERMISSION_CHANGED = 'permission-changed';
export const NOTIFICATION_ACTION_ASK_CONVERSATION_PERMISSION = 'room-permission-ask';
export const NOTIFICATION_ACTION_CONVERSATION_SYNC = 'conversation-sync';

export type NotificationAction =
  | typeof NOTIFICATION_ACTION_NOTIFY
  | typeof NOTIFICATION_ACTION_CHAT
  | typeof NOTIFICATION_ACTION_CHAT_MSG_STATUS
  | typeof NOTIFICATION_ACTION_CHAT_TYPING
  | typeof NOTIFICATION_ACTION_CONVERSATION_STATUS
  | typeof NOTIFICATION_ACTION_CHAT_MSG_REACTION
  | typeof NOTIFICATION_ACTION_MATCH_FRIEND
  | typeof NOTIFICATION_ACTION_HOT_FEED
  | typeof NOTIFICATION_ACTION_ONLINE_STATUS
  | typeof NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND
  | typeof NOTIFICATION_ACTION_ROOM_MEMBER_QUIT
  | typeof NOTIFICATION_ACTION_ROOM_REQUEST_PIN_ATTACHMENT
  | typeof NOTIFICATION_ACTION_SYNC_REQUEST
  | typeof NOTIFICATION_ACTION_STREAM_PUBLISH
  | typeof NOTIFICATION_ACTION_STREAM_UNPUBLISH
  | typeof NOTIFICATION_ACTION_STREAM_SUBCRIBE
  | typeof NOTIFICATION_ACTION_STREAM_REQUEST
  | typeof NOTIFICATION_ACTION_STREAM_RESPOND_APPROVE
  | typeof NOTIFICATION_ACTION_STREAM_UNSUBCRIBE
  | typeof NOTIFICATION_ACTION_STREAM_UPDATE_META_DATA
  | typeof NOTIFICATION_ACTION_PERMISSION_CHANGED
  | typeof NOTIFICATION_ACTION_ASK_CONVERSATION_PERMISSION
  | typeof NOTIFICATION_ACTION_CONVERSATION_SYNC;

/**
 * Only the types about written texts have an entry in WRITTEN_IN. For reactions, shares, follows,
 * alerts and streams its get returns undefined, which callers have to expect. A mention in a
 * comment maps to "feed", because the comment stands on a post; a mention in a reply maps to
 * "comment".
 */
export const NOTIFICATION_TYPE_REPLY_FEED = 'feed-reply';
export const NOTIFICATION_TYPE_REPLY_COMMENT = 'comment-reply';
export const NOTIFICATION_TYPE_REACT_FEED = 'feed-reaction';
export const NOTIFICATION_TYPE_REACT_COMMENT = 'comment-reaction';
export const NOTIFICATION_TYPE_MENTION_FEED = 'feed-mention';
export const NOTIFICATION_TYPE_MENTION_COMMENT = 'comment-mention';
export const NOTIFICATION_TYPE_MENTION_REPLY_COMMENT = 'comment-reply-mention';
export const NOTIFICATION_TYPE_SHARE_FEED = 'feed-share';
export const NOTIFICATION_TYPE_FOLLOW = 'follow';
export const NOTIFICATION_TYPE_SYSTEM_ALERT = 'system-alert';
export const NOTIFICATION_TYPE_CHAT_CAM = 'livestream';

export type NotificationType =
  | typeof NOTIFICATION_TYPE_REPLY_FEED
  | typeof NOTIFICATION_TYPE_REPLY_COMMENT
  | typeof NOTIFICATION_TYPE_REACT_FEED
  | typeof NOTIFICATION_TYPE_REACT_COMMENT
  | typeof NOTIFICATION_TYPE_MENTION_FEED
  | typeof NOTIFICATION_TYPE_MENTION_COMMENT
  | typeof NOTIFICATION_TYPE_MENTION_REPLY_COMMENT
  | typeof NOTIFICATION_TYPE_SHARE_FEED
  | typeof NOTIFICATION_TYPE_FOLLOW
  | typeof NOTIFICATION_TYPE_SYSTEM_ALERT
  | typeof NOTIFICATION_TYPE_CHAT_CAM;

/**
 * Notification types about something that was written, and whether it was written on a post or as a reply to a comment.
 */
export const WRITTEN_IN: ReadonlyMap<string | undefined, 'feed' | 'comment'> = new Map([
  [NOTIFICATION_TYPE_REPLY_FEED, 'feed'],
  [NOTIFICATION_TYPE_MENTION_FEED, 'feed'],
  [NOTIFICATION_TYPE_MENTION_COMMENT, 'feed'],
  [NOTIFICATION_TYPE_REPLY_COMMENT, 'comment'],
  [NOTIFICATION_TYPE_MENTION_REPLY_COMMENT, 'comment'],
]);

/**
 * Values of alertType, which says what was found invalid. They are a separate set from the
 * notification types.
 */
export const NOTIFICATION_SYSTEM_ALERT_AVATAR_INVALID = 'avatar-invalid';
export const NOTIFICATION_SYSTEM_ALERT_NAME_INVALID = 'name-invalid';
export const NOTIFICATION_SYSTEM_ALERT_FEED_INVALID = 'feed-invalid';
export const NOTIFICATION_SYSTEM_ALERT_COMMENT_INVALID = 'comment-invalid';

export type SystemAlertType =
  | typeof NOTIFICATION_SYSTEM_ALERT_AVATAR_INVALID
  | typeof NOTIFICATION_SYSTEM_ALERT_NAME_INVALID
  | typeof NOTIFICATION_SYSTEM_ALERT_FEED_INVALID
  | typeof NOTIFICATION_SYSTEM_ALERT_COMMENT_INVALID;

/**
 * The data of a push message, which contains only texts: numbers in decimal, flags as "true", times in ISO 8601, lists
 * and records as JSON. The fields of each action are described where it is handled.
 */
export interface NotificationData {
  /**
   * Optional, as are all fields here, because a push comes from outside and the type can't
   * guarantee its content.
   */
  action?: string;
  sentTime?: string;
  /**
   * Lets any field be read by name, always as a text or undefined. The compiler therefore doesn't
   * notice a misspelled field name.
   */
  [field: string]: string | undefined;
}

/** Returns undefined for a missing or invalid text. */
export function readJson<Value>(text: string | undefined): Value | undefined {
  try {
    // An empty text is skipped before parsing, and JSON null becomes undefined through ??. Other
    // falsy values are kept: "0" gives 0 and "false" gives false. The cast to Value checks nothing
    // at run time, so a caller has to verify the shape itself if it matters.
    return text ? ((JSON.parse(text) as Value | null) ?? undefined) : undefined;
  } catch {
    // JSON.parse throws on malformed text. Without this, one bad field would interrupt the
    // handling of the whole push.
    return undefined;
  }
}

/** One entry of the user's notification list. */
export interface Notification {
  id: string;
  /** Unknown types are shown with a general text. */
  type: NotificationType | (string & {});
  fromUser?: { id: string; name?: string };
  threadId?: string;
  contentId?: string;
  reactionType?: ReactionType;
  /** Number of users that the notification is about. */
  reactionsCount?: number;
  /**
   * The "string & {}" part accepts alerts that aren't listed, while editors still suggest the
   * known ones. Code that chooses by this value needs a default case.
   */
  alertType?: SystemAlertType | (string & {});
  shortMessage?: string;
  message?: string;
  streamerId?: string;
  subscribeMode?: string;
  streamStartedTime?: string;
  /**
   * Required here but absent from NotificationWire, as is createdTimeMs, so a received entry can't
   * be stored until both have been set.
   */
  seen: boolean;
  createdTimeMs: number;
}

/** A notification as the service sends it. */
export interface NotificationWire extends Omit<Notification, 'seen' | 'createdTimeMs'> {
  /**
   * The opposite sense of seen, and optional: a missing value has to be interpreted when the entry
   * is converted.
   */
  unread?: boolean;
  /**
   * An age rather than a point in time. For example, an age of 5000 received at time 20,000
   * belongs to an entry created at 15,000.
   */
  ageInMs?: number;
}
