import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { appApis, runOperation } from 'common-components/registries';
import { loadUntilNews } from 'zelto-app-base/model/paging';
import type { PagingToken } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import type { Profile } from 'zelto-app-base/people/state';
import type { PeoplePage } from 'zelto-app-base/service-client/people';
import { selectPerson, selectToken } from 'zelto-app-base/session/selectors';
import type { RootState } from 'zelto-app-base/store/types';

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

interface People {
  /** In the order they were first loaded. */
  profiles: readonly Profile[];
  /** Total number on the service, including hidden people. */
  size: number;
  nextToken?: PagingToken;
  isEnd: boolean;
  hasFailed: boolean;
}

const NOBODY: People = { profiles: [], size: 0, isEnd: false, hasFailed: false };

/** Loads a page and returns the new state. The list is empty again if another user has signed in meanwhile. */
async function addPage(people: People, load: () => Promise<PeoplePage | undefined> | undefined, getPerson: () => unknown) {
  const person = getPerson();
  try {
    const { profiles = [], size = 0, nextToken } = (await load()) ?? {};
    if (getPerson() !== person) return NOBODY;
    runOperation('updateContacts', profiles);
    const knownIds = new Set(people.profiles.map(({ id }) => id));
    const added = profiles.filter(({ id }) => id && !knownIds.has(id));
    return { profiles: [...people.profiles, ...added], size, nextToken, isEnd: isBlank(nextToken), hasFailed: false };
  } catch {
    return { ...people, hasFailed: true };
  }
}

type Load = (people: People) => Promise<People>;

/** Loads pages until one contains someone new. */
async function addNews(people: People, load: Load): Promise<People> {
  let next = people;
  const getsOn = await loadUntilNews(async () => {
    next = await load(next);
    return next.isEnd || next.hasFailed || next.profiles.length !== people.profiles.length;
  });
  return getsOn ? next : { ...next, isEnd: true };
}

/** Loads one of a user's lists of people page by page. During a search it loads the whole list. */
export function usePeoplePages(type: ListType, userId?: string, isSearched = false) {
  const token = useSelector(selectToken);
  const { getState } = useStore<RootState>();
  const [people, setPeople] = useState(NOBODY);
  const loading = useRef<Promise<void>>(undefined);

  async function load(): Promise<void> {
    if (!token || people.isEnd) return;
    const size = isSearched ? SEARCHED_PAGE_SIZE : PAGE_SIZE;
    const loadPage: Load = (held) => {
      const request = { id: userId, size, nextToken: held.nextToken };
      return addPage(held, () => appApis[CALLS[type]]?.(token, request), () => selectPerson(getState()));
    };
    loading.current ??= addNews(people, loadPage).then((next) => {
      loading.current = undefined;
      setPeople(next);
    });
    await loading.current;
  }

  const loadNext = useEffectEvent(() => void load());
  useEffect(() => loadNext(), [token]);
  useEffect(() => {
    if (isSearched && !people.hasFailed) loadNext();
  }, [isSearched, people]);
  return { ...people, hasToken: Boolean(token), load };
}
