/*
 * Translates a notification into words, a badge and a target, without drawing or opening anything
 * itself. describeActivity deals with alerts and chat cams directly and finds the wording of other
 * types through tables of string keys. targetOf decides separately, by type alone in most cases,
 * which ids the opener needs. A type that is not known still gets a fallback text and badge but no
 * target, so a row can show it without opening anything.
 */
import type { ReactionType } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import {
  NOTIFICATION_SYSTEM_ALERT_AVATAR_INVALID,
  NOTIFICATION_SYSTEM_ALERT_COMMENT_INVALID,
  NOTIFICATION_SYSTEM_ALERT_FEED_INVALID,
  NOTIFICATION_SYSTEM_ALERT_NAME_INVALID,
  NOTIFICATION_TYPE_CHAT_CAM,
  NOTIFICATION_TYPE_FOLLOW,
  NOTIFICATION_TYPE_MENTION_COMMENT,
  NOTIFICATION_TYPE_MENTION_FEED,
  NOTIFICATION_TYPE_MENTION_REPLY_COMMENT,
  NOTIFICATION_TYPE_REACT_COMMENT,
  NOTIFICATION_TYPE_REACT_FEED,
  NOTIFICATION_TYPE_REPLY_COMMENT,
  NOTIFICATION_TYPE_REPLY_FEED,
  NOTIFICATION_TYPE_SYSTEM_ALERT,
  type Notification,
} from 'zelto-app-base/model/notifications';
import { isBlank } from 'zelto-app-base/model/text';
import { notificationStrings } from 'zelto-app-base/strings/app';
import { commonSentences } from 'zelto-app-base/strings/common';

/**
 * Leaves out the two functions, so that indexing notificationStrings with such a key gives a text.
 */
type TextKey = Exclude<keyof typeof notificationStrings, 'setLanguage' | 'formatString'>;

export type ActivityBadge = 'reaction' | 'share' | 'reply' | 'mention' | 'follow' | 'camera' | 'unknown';

interface Activity {
  /** What the sender did. */
  text: string;
  /** Other people who did the same, for example "and 2 others". */
  others?: string;
  /**
   * Absent for system alerts, which show no mark on the picture.
   */
  badge?: ActivityBadge;
}

/**
 * Holds keys instead of texts, so that the strings are read at the time of the call and follow a
 * language change.
 */
interface Wording {
  text: TextKey;
  others: TextKey;
  badge: ActivityBadge;
}

/** Push messages contain fewer fields than the list. */
type Told = Pick<Notification, 'type'> & Partial<Notification>;

const UNKNOWN_ACTIVITY = 'missing: đang xây dựng nội dung...';
const UNKNOWN_OTHERS = 'error: trường hợp ngoại lệ...';

/**
 * Wordings that depend on the type alone. Reactions are missing here because they also depend on
 * reactionType; wordingOf handles them.
 */
const WORDINGS: Partial<Record<string, Wording>> = {
  [NOTIFICATION_TYPE_REPLY_FEED]: { text: 'commentYourFeed', others: 'commentYourFeedWithOthers', badge: 'reply' },
  [NOTIFICATION_TYPE_REPLY_COMMENT]: { text: 'replyYourComment', others: 'replyYourCommentWithOthers', badge: 'reply' },
  [NOTIFICATION_TYPE_MENTION_FEED]: { text: 'mentionFeed', others: 'mentionWithOthers', badge: 'mention' },
  [NOTIFICATION_TYPE_MENTION_COMMENT]: { text: 'mentionComment', others: 'mentionWithOthers', badge: 'mention' },
  [NOTIFICATION_TYPE_MENTION_REPLY_COMMENT]: {
    text: 'mentionCommentReply',
    others: 'mentionWithOthers',
    badge: 'mention',
  },
  [NOTIFICATION_TYPE_FOLLOW]: { text: 'following', others: 'followingWithOthers', badge: 'follow' },
};

/**
 * A share arrives as a reaction to a post but has its own badge and its own sentence for others.
 */
const SHARED_FEED: Wording = { text: 'shareYourFeed', others: 'shareYourFeedWithOthers', badge: 'share' };

type ReactionTexts = Partial<Record<ReactionType, TextKey>>;

const FEED_REACTIONS: ReactionTexts = {
  LIKE: 'likeYourFeed',
  LOVE: 'loveYourFeed',
  HAHA: 'hahaYourFeed',
  WOW: 'wowYourFeed',
  SORROW: 'sorrowYourFeed',
  DISLIKE: 'dislikeYourFeed',
  HATE: 'hateYourFeed',
};

/**
 * There is no entry for SHARE here, so a shared comment is described as unknown.
 */
const COMMENT_REACTIONS: ReactionTexts = {
  LIKE: 'likeYourComment',
  LOVE: 'loveYourComment',
  HAHA: 'hahaYourComment',
  WOW: 'wowYourComment',
  SORROW: 'sorrowYourComment',
  DISLIKE: 'dislikeYourComment',
  HATE: 'hateYourComment',
};

const ALERTS: Partial<Record<string, TextKey>> = {
  [NOTIFICATION_SYSTEM_ALERT_AVATAR_INVALID]: 'systemAlertInvalidAvatar',
  [NOTIFICATION_SYSTEM_ALERT_NAME_INVALID]: 'systemAlertInvalidName',
  [NOTIFICATION_SYSTEM_ALERT_FEED_INVALID]: 'systemAlertInvalidFeed',
  [NOTIFICATION_SYSTEM_ALERT_COMMENT_INVALID]: 'systemAlertInvalidComment',
};

/**
 * Tries the short message, then the text for a known alertType, then the long message. For
 * example, a blank short message with "name-invalid" gives the text about the name even if a long
 * message exists.
 */
function alertText({ alertType, shortMessage, message }: Told): string {
  if (shortMessage && !isBlank(shortMessage)) return shortMessage;
  const text = lookUp(ALERTS, alertType);
  return (text ? notificationStrings[text] : message || shortMessage) || UNKNOWN_ACTIVITY;
}

/**
 * Gives undefined when the reaction is absent or not in the table, which describeActivity turns
 * into the unknown activity.
 */
function reactionWording(texts: ReactionTexts, others: TextKey, reaction?: ReactionType): Wording | undefined {
  const text = lookUp(texts, reaction);
  return text && { text, others, badge: 'reaction' };
}

function wordingOf({ type, reactionType }: Told): Wording | undefined {
  switch (type) {
    case NOTIFICATION_TYPE_REACT_FEED:
      // SHARE is checked before the table because it needs the share badge instead of the reaction
      // badge.
      return reactionType === 'SHARE' ? SHARED_FEED : reactionWording(FEED_REACTIONS, 'reactYourFeedWithOthers', reactionType);
    case NOTIFICATION_TYPE_REACT_COMMENT:
      return reactionWording(COMMENT_REACTIONS, 'reactYourCommentWithOthers', reactionType);
    default:
      return lookUp(WORDINGS, type);
  }
}

const isReaction = (type: string) => type === NOTIFICATION_TYPE_REACT_FEED || type === NOTIFICATION_TYPE_REACT_COMMENT;

/** The text after the sender's name. */
export function describeActivity(notification: Told): Activity {
  // A push message may lack the count; 0 then means that no others are mentioned.
  const { type, reactionsCount = 0 } = notification;
  if (type === NOTIFICATION_TYPE_SYSTEM_ALERT) return { text: alertText(notification) };
  // Returns before the count is looked at, so chat cams never mention others.
  if (type === NOTIFICATION_TYPE_CHAT_CAM) return { text: commonSentences.isOnChatCam, badge: 'camera' };

  // The count includes the sender: 1 means nobody else, and 3 leads to "and 2 others" through the
  // subtraction below.
  const isShared = reactionsCount >= 2;
  const wording = wordingOf(notification);
  if (!wording) {
    // An unknown reaction shows just the fallback text, even with a count of 2 or more. Other
    // unknown types also get the fallback for others from 2 on.
    return { text: UNKNOWN_ACTIVITY, others: isShared && !isReaction(type) ? UNKNOWN_OTHERS : undefined, badge: 'unknown' };
  }
  const { formatString } = notificationStrings;
  return {
    text: notificationStrings[wording.text],
    others: isShared ? formatString(notificationStrings[wording.others], reactionsCount - 1) : undefined,
    badge: wording.badge,
  };
}

/** What a notification opens. */
export interface ActivityTarget {
  /** `threadId` is a post, or with `contentType` a comment; `contentId` is the comment to scroll to. */
  threadId?: string;
  contentId?: string;
  /**
   * Set only if threadId is a comment. Its absence means a post, so openers have to check it
   * before using threadId.
   */
  contentType?: 'comment';
  ownerId?: string;
  alertType?: string;
  streamerId?: string;
  startedTime?: string;
  subscribeMode?: string;
}

/** Undefined for notifications that open nothing. */
export function targetOf(notification: Notification): ActivityTarget | undefined {
  const { type, fromUser, threadId, contentId, alertType, streamerId, streamStartedTime, subscribeMode } = notification;
  switch (type) {
    case NOTIFICATION_TYPE_REACT_FEED:
    case NOTIFICATION_TYPE_MENTION_FEED:
    case NOTIFICATION_TYPE_REPLY_FEED:
    // A mention in a comment opens the post, like the cases above, whereas a mention in a reply
    // opens the comment.
    case NOTIFICATION_TYPE_MENTION_COMMENT:
      return { threadId, contentId };
    case NOTIFICATION_TYPE_REACT_COMMENT:
    case NOTIFICATION_TYPE_REPLY_COMMENT:
    case NOTIFICATION_TYPE_MENTION_REPLY_COMMENT:
      return { threadId, contentId, contentType: 'comment' };
    case NOTIFICATION_TYPE_FOLLOW:
      // Still an object when the sender is missing, so the press reaches the parent with an
      // undefined ownerId.
      return { ownerId: fromUser?.id };
    case NOTIFICATION_TYPE_SYSTEM_ALERT:
      return { alertType };
    case NOTIFICATION_TYPE_CHAT_CAM:
      // Needs a sender with an id, although the id that is passed on is streamerId. Otherwise a
      // press opens nothing.
      return fromUser?.id ? { streamerId, startedTime: streamStartedTime, subscribeMode } : undefined;
    default:
      return undefined;
  }
}
