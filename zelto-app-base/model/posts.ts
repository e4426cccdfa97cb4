import { uniq } from 'es-toolkit';
import { REACTION_MAP } from './domain';
import type { FeedTopic, PostInfo } from './records';

export const SCOPE_PRIVATE = 'PRIVATE';
export const SCOPE_FRIEND = 'FRIEND';
export const SCOPE_MUTUAL_FRIEND = 'MUTUAL_FRIEND';
export const SCOPE_CONNECT = 'CONNECT';
export const SCOPE_FOLLOWER = 'FOLLOWER';
export const SCOPE_PUBLIC = 'PUBLIC';
/** Picked by the editors. */
export const SCOPE_EDITOR_CHOICE = 'EDITOR_CHOICE';

export const VISIBILITY_PRIVATE = 'PRIVATE';
export const VISIBILITY_FRIEND = 'FRIEND';
export const VISIBILITY_MUTUAL_FRIEND = 'MUTUAL_FRIEND';
export const VISIBILITY_CONNECT = 'CONNECT';
export const VISIBILITY_FOLLOWER = 'FOLLOWER';
export const VISIBILITY_PUBLIC = 'PUBLIC';

/** Of a post for which no topic was chosen. */
export const FEED_DEFAULT_TOPIC_ID = 'default';

/** Offers each reaction once, and no more of them than people can choose from: others may have named any number. */
export function refineTopic<Topic extends FeedTopic | null | undefined>(topic: Topic): Topic {
  if (!topic?.reactions) return topic;
  return { ...topic, reactions: Array.isArray(topic.reactions) ? uniq(topic.reactions).slice(0, REACTION_MAP.length) : undefined };
}

/** Begins the ids of posts that the service doesn't know yet. */
export const DRAFT_ID_PREFIX = 'draft-';

/** Whether the post has never reached the service: then nothing there can belong to it. */
export const isDraft = (postId: string): boolean => postId.startsWith(DRAFT_ID_PREFIX);

/** A post or the change of one that is on its way to the service, or could not get there, is on this phone alone. */
export const isPublished = (post?: PostInfo): boolean => !post?.publishError && typeof post?.progress !== 'number';

/** What a list of comments belongs to. */
export const TYPE_FEED = 'feed';
export const TYPE_COMMENT = 'comment';
