import { type Map, Set } from 'immutable';
import type { FeedTopic, PostInfo } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';
import type { PageInfo } from './state';

type State = RootState | null | undefined;

export const selectPageState = (state: State) => state?.pageState ?? null;
export const selectPages = (state: State) => state?.pageState.pages ?? null;
export const selectUserTopics = (state: State) => state?.pageState.topics ?? null;

/** The posts of a list, with those that the user has yet to publish: they stand in the home feed and on the user's page. */
export function withUnpublished(listed: Set<string> | undefined, unpublished: Map<string, PostInfo>) {
  return unpublished.isEmpty() ? listed : (listed ?? Set<string>()).union(unpublished.keys());
}

/** Whether the service has been asked for a list, and has never told it. */
export const hasLoadFailed = (page?: PageInfo): boolean => page?.prevToken === false && !page.loading;

/** The topics of a user's list, in an order of their own that stays the same. */
export function getSortedTopics(
  topicIdSet: Set<string> | null | undefined,
  topics: Map<string, FeedTopic> | null | undefined,
): FeedTopic[] {
  if (!topicIdSet || !topics) return [];
  return [...topics.values()].filter(({ id }) => topicIdSet.has(id));
}
