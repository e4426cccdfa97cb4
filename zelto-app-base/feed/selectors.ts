import { type Map, Set } from 'immutable';
import type { FeedTopic, PostInfo } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';
import type { PageInfo } from './state';

type State = RootState | null | undefined;

export const selectPageState = (state: State) => state?.pageState ?? null;
export const selectPages = (state: State) => state?.pageState.pages ?? null;
export const selectUserTopics = (state: State) => state?.pageState.topics ?? null;

/** The posts of a list and the user's unpublished ones. Used for the home feed and the user's own page. */
export function withUnpublished(listed: Set<string> | undefined, unpublished: Map<string, PostInfo>) {
  return unpublished.isEmpty() ? listed : (listed ?? Set<string>()).union(unpublished.keys());
}

/** Whether the list was requested but has never been loaded. */
export const hasLoadFailed = (page?: PageInfo): boolean => page?.prevToken === false && !page.loading;

/** The topics of a user's list, in the fixed order of the store. */
export function getSortedTopics(
  topicIdSet: Set<string> | null | undefined,
  topics: Map<string, FeedTopic> | null | undefined,
): FeedTopic[] {
  if (!topicIdSet || !topics) return [];
  return [...topics.values()].filter(({ id }) => topicIdSet.has(id));
}
