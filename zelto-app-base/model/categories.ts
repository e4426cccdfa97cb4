export const CATEGORY_HOME = '~';
export const CATEGORY_DRAMA = 'celeb';
export const CATEGORY_PLAVEX = 'social';
export const CATEGORY_BONUS = 'world';
export const CATEGORY_SPORT = 'sport';
export const CATEGORY_CHECKIN = 'travel';
export const CATEGORY_VIDEO = 'video';

export type FeedCategory =
  | typeof CATEGORY_HOME
  | typeof CATEGORY_DRAMA
  | typeof CATEGORY_PLAVEX
  | typeof CATEGORY_BONUS
  | typeof CATEGORY_SPORT
  | typeof CATEGORY_CHECKIN
  | typeof CATEGORY_VIDEO;

// misspelt, but others rely on this name
export const SUB_CATEGORY_HOTEST = 'hotest';
export const SUB_CATEGORY_LATEST = 'latest';
export const SUB_CATEGORY_NEWS_FEED = 'newsfeed';
/** Posts that mention a user. */
export const SUB_CATEGORY_MENTION = 'mentioned';

/** How a list of posts is selected and sorted. */
export type FeedSort =
  | typeof SUB_CATEGORY_HOTEST
  | typeof SUB_CATEGORY_LATEST
  | typeof SUB_CATEGORY_NEWS_FEED
  | typeof SUB_CATEGORY_MENTION;

export const FEED_TARGET_TYPE_USER = 'user';
export const FEED_TARGET_TYPE_TOPIC = 'topic';
export const FEED_TARGET_TYPE_HASHTAG = 'hashtag';
export const FEED_TARGET_TYPE_VIDEO = 'video';

/** What the posts of a list belong to. */
export type FeedTargetType =
  | typeof FEED_TARGET_TYPE_USER
  | typeof FEED_TARGET_TYPE_TOPIC
  | typeof FEED_TARGET_TYPE_HASHTAG
  | typeof FEED_TARGET_TYPE_VIDEO;

/** Combines a feed's category and order into one id, such as "~/newsfeed". */
export function toCategoryId(category?: string | null, sort?: string | null): string | undefined {
  return category && sort ? `${category}/${sort}` : category || sort || undefined;
}

export function fromCategoryId(id?: string | null): { category?: string; sort?: string } {
  const [category, sort] = id?.split('/') ?? [];
  return { category, sort };
}
