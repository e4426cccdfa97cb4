import { uniq } from 'es-toolkit';
import { toMsFromIso8601 } from './dates';
import { REACTION_MAP } from './domain';
import type { FeedTopic, PostInfo } from './records';

export const SCOPE_PRIVATE = 'PRIVATE';
export const SCOPE_FRIEND = 'FRIEND';
export const SCOPE_MUTUAL_FRIEND = 'MUTUAL_FRIEND';
export const SCOPE_CONNECT = 'CONNECT';
export const SCOPE_FOLLOWER = 'FOLLOWER';
export const SCOPE_PUBLIC = 'PUBLIC';
/** Chosen by the editors. */
export const SCOPE_EDITOR_CHOICE = 'EDITOR_CHOICE';

export const VISIBILITY_PRIVATE = 'PRIVATE';
export const VISIBILITY_FRIEND = 'FRIEND';
export const VISIBILITY_MUTUAL_FRIEND = 'MUTUAL_FRIEND';
export const VISIBILITY_CONNECT = 'CONNECT';
export const VISIBILITY_FOLLOWER = 'FOLLOWER';
export const VISIBILITY_PUBLIC = 'PUBLIC';

/** Topic id of posts without a topic. */
export const FEED_DEFAULT_TOPIC_ID = 'default';

/** Removes duplicate reactions and limits their number, because other users' data may contain any. */
export function refineTopic<Topic extends FeedTopic | null | undefined>(topic: Topic): Topic {
  if (!topic?.reactions) return topic;
  return {
    ...topic,
    reactions: Array.isArray(topic.reactions) ? uniq(topic.reactions).slice(0, REACTION_MAP.length) : undefined,
  };
}

/** Converts the time, which the service sends as text. */
function toStoredTopic(sent: FeedTopic): FeedTopic {
  const topic = refineTopic(sent);
  const { lastUsedTime } = topic;
  return typeof lastUsedTime === 'string' ? { ...topic, lastUsedTime: toMsFromIso8601(lastUsedTime) ?? 0 } : topic;
}

const isReadable = (topic: FeedTopic | null) =>
  Boolean(topic?.id) && typeof (topic?.name ?? '') === 'string' && Array.isArray(topic?.reactions ?? []);

/** Skips invalid topics instead of rejecting the whole list. */
export const toStoredTopics = (topics?: FeedTopic[]) => topics?.filter(isReadable).map(toStoredTopic);

/** Prefix for the ids of posts that the service doesn't know yet. */
export const DRAFT_ID_PREFIX = 'draft-';

/** Whether the post has never reached the service, so that the service can't have any data about it. */
export const isDraft = (postId: string): boolean => postId.startsWith(DRAFT_ID_PREFIX);

/** Whether the post or a change of it is being published. */
export const isBeingPublished = (post?: PostInfo): boolean => typeof post?.progress === 'number';

/**
 * Whether the service has the post in its current form. False while the post or a change is being uploaded or has
 * failed.
 */
export const isPublished = (post?: PostInfo): boolean => !post?.publishError && !isBeingPublished(post);

/** What a list of comments belongs to. */
export const TYPE_FEED = 'feed';
export const TYPE_COMMENT = 'comment';
