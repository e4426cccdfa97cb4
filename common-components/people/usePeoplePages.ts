import { useEffect, useEffectEvent } from 'react';
import { usePagedList } from 'common-components/lists/usePagedList';
import { appApis, runOperation } from 'common-components/registries';
import type { PagingToken } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import type { Profile } from 'zelto-app-base/people/state';

export const ListTypes = {
  FRIENDS: 'friends',
  MUTUALS: 'mutuals',
  FOLLOWERS: 'followers',
  FOLLOWINGS: 'followings',
} as const;

export type ListType = (typeof ListTypes)[keyof typeof ListTypes];

const CALLS = {
  friends: 'getFriends',
  mutuals: 'getMutualFriends',
  followers: 'getFollowers',
  followings: 'getFollowings',
} as const satisfies Record<ListType, keyof typeof appApis>;

export const PAGE_SIZE = 20;
/** Larger pages for a search, which has to load the whole list. */
const SEARCHED_PAGE_SIZE = 500;

interface LoadedPage {
  items: readonly Profile[];
  /** Total number on the service, including hidden people. */
  size: number;
  nextToken?: PagingToken;
  isLast: boolean;
}

/** Loads one of a user's lists of people page by page. During a search it loads the whole list. */
export function usePeoplePages(type: ListType, userId?: string, isSearched = false) {
  const list = usePagedList<Profile, LoadedPage>({
    async loadPage(token, last) {
      const size = isSearched ? SEARCHED_PAGE_SIZE : PAGE_SIZE;
      const page = await appApis[CALLS[type]]?.(token, { id: userId, size, nextToken: last?.nextToken });
      const { profiles = [], nextToken } = page ?? {};
      return { items: profiles.filter(({ id }) => id), size: page?.size ?? 0, nextToken, isLast: isBlank(nextToken) };
    },
    keyOf: ({ id = '' }) => id,
    onPage: ({ items }) => runOperation('updateContacts', [...items]),
  });
  const { items: profiles, last, hasFailed, load } = list;

  const loadNext = useEffectEvent(() => void load());
  useEffect(() => {
    if (isSearched && !hasFailed) loadNext();
  }, [isSearched, hasFailed, last]);
  return { ...list, profiles, size: last?.size ?? 0 };
}
