import type { Collection, Map } from 'immutable';
import { currentTime } from 'platform/clock';
import type { Contact, MatchedFriend } from 'zelto-app-base/people/state';
import { TIME_MIN } from './domain';
import { isPublished } from './posts';
import type { CommentInfo, PostInfo } from './records';

type Maybe<Value> = Value | null | undefined;

const valueOf = (record: unknown, key: string) => (record as Maybe<Record<string, number | undefined>>)?.[key] ?? 0;

/** Missing values count as 0; records with equal values keep their order. */
function byValue<Item>(read: (item: Item) => number, ascending: boolean) {
  return (one: Item, other: Item) => (ascending ? read(one) - read(other) : read(other) - read(one));
}

type Records = readonly unknown[] | Collection<unknown, unknown>;

/** Sorts an array or an immutable collection by a field of its records. */
export function sort<Given extends Maybe<Records>>(records: Given, key: string, ascending = true): Given {
  const compare = byValue((record: unknown) => valueOf(record, key), ascending);
  const sorted = Array.isArray(records)
    ? records.toSorted(compare)
    : (records as Maybe<Collection<unknown, unknown>>)?.sort(compare);
  return sorted as Given;
}

/** Newest first, unless `descending` is false. */
export function sortComments(
  commentIds: Maybe<Iterable<string>>,
  comments: Maybe<Map<string, CommentInfo>>,
  descending = true,
): string[] {
  if (!commentIds || !comments) return [];
  return Array.from(commentIds).sort(byValue((id) => comments.get(id)?.sortValue ?? 0, !descending));
}

/** Oldest first, unless `descending` is true. The name is misspelt, but others rely on it. */
export function sortReplys(
  replyIds: Maybe<Iterable<string>>,
  comments: Maybe<Map<string, CommentInfo>>,
  descending = false,
): string[] {
  if (!replyIds || !comments) return [];
  return Array.from(replyIds).sort(byValue((id) => comments.get(id)?.createdTimeMs ?? 0, !descending));
}

/** How long the user's own new post stays on top. */
export const JUST_POSTED = 3 * TIME_MIN;

/** Whether the post is new or was just changed by the user, or is not published yet. */
export const isOwnNews = (post?: PostInfo): boolean =>
  !isPublished(post) || currentTime() - (post?.justPostTime ?? 0) < JUST_POSTED;

/** Sorts posts by a field. The user's unpublished posts and new ones come first. */
export function sortFeeds(
  postIds: Maybe<Iterable<string>>,
  posts: Maybe<Map<string, PostInfo>>,
  key = 'sortValue',
  ascending = false,
): PostInfo[] {
  if (!postIds || !posts) return [];
  const now = currentTime();
  const justPosted = ({ justPostTime = 0 }: PostInfo) => (now - justPostTime < JUST_POSTED ? justPostTime : 0);
  const unpublished = (post: PostInfo) => (isPublished(post) ? 0 : (post.createdTimeMs ?? 1));
  const byState = byValue(unpublished, false);
  const byTime = byValue(justPosted, false);
  const byKey = byValue((post: PostInfo) => valueOf(post, key), ascending);
  return Array.from(postIds, (id) => posts.get(id))
    .filter((post) => post !== undefined)
    .sort((one, other) => byState(one, other) || byTime(one, other) || byKey(one, other));
}

/** Sorts matches, newest first. Leaves out those who are now friends, connected or blocked. */
export function sortMatchedFriends(
  matches: Maybe<Iterable<MatchedFriend>>,
  contacts: Maybe<Map<string, Contact>>,
): MatchedFriend[] | null {
  if (!matches) return null;
  return Array.from(matches)
    .filter(({ id }) => {
      const contact = contacts?.get(id);
      return !(contact?.isFriend || contact?.connect || contact?.blocking || contact?.blocked);
    })
    .sort(byValue((match) => match.createdTimeMs ?? 0, false));
}
