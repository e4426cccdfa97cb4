/*
 * Keeps each list of posts as a set of ids under its own key, beside one map with the topic
 * records of all users. Callers work out the key with `getPageId` and pass it in an action; the
 * reducer uses it as it is. Changes to a list go through `updatePage`, which creates a missing
 * page and returns the old state object if nothing has changed. `toJs` and `fromJs` turn the home
 * feed into plain data and back.
 */
import { Map, Set } from 'immutable';
import {
  FEED_TARGET_TYPE_HASHTAG,
  FEED_TARGET_TYPE_TOPIC,
  FEED_TARGET_TYPE_USER,
  FEED_TARGET_TYPE_VIDEO,
  type FeedSort,
  type FeedTargetType,
  SUB_CATEGORY_LATEST,
} from 'zelto-app-base/model/categories';
import { change } from 'zelto-app-base/model/change';
import { keepIds } from 'zelto-app-base/model/identified';
import type { FeedTopic, PagingToken, PostInfo } from 'zelto-app-base/model/records';
import type { StoreAction } from 'zelto-app-base/store/types';

export const HOME_PAGE_ID = '~';
// misspelt, but others rely on this name
export const HOTEST_PAGE_ID = 'hotest';
export const VIDEO_PAGE_ID = 'video';

/** One list of posts. Only their ids; the records are in `postInfoState`. */
export interface PageInfo {
  pageId: string;
  /** Unsorted; lists sort by the fields of the records. */
  feeds: Set<string>;
  /** On a user's list: ids of the topics of their posts. */
  topicIdSet: Set<string>;
  /**
   * Null at the end of the list, undefined until a page has brought one; `loadNextPosts` requests
   * nothing in either case.
   */
  nextToken?: PagingToken;
  /** False until the first reply. */
  prevToken: PagingToken | false;
  loading: boolean;
}

export interface PageState {
  pages: Map<string, PageInfo>;
  /** The topics of all users. */
  topics: Map<string, FeedTopic>;
}

export const ADD_POSTS = 'PAGE_ACTION/ADD_POSTS';
export const DELETE_POSTS = 'PAGE_ACTION/DELETE_POSTS';
export const SET_LOADING = 'PAGE_ACTION/SET_LOADING';
export const ADD_TOPICS = 'PAGE_ACTION/ADD_TOPICS';
export const RESET = 'PAGE_ACTION/RESET';

interface AddedPosts {
  pageId?: string;
  sort?: FeedSort;
  feeds?: PostInfo[];
  nextToken?: PagingToken;
  prevToken?: PagingToken;
  /** Whether the posts replace the listed ones. */
  refreshed?: boolean;
  /** Posts to keep in a replaced list, because the service doesn't list them yet. */
  keptIds?: string[];
}

interface DeletedPosts {
  pageId?: string;
  sort?: FeedSort;
  postIds?: string[];
}

interface UserTopics {
  userId: string;
  topics?: FeedTopic[];
  refresh?: boolean;
}

export type PageAction =
  | ({ type: typeof ADD_POSTS } & AddedPosts)
  | ({ type: typeof DELETE_POSTS } & DeletedPosts)
  | { type: typeof SET_LOADING; pageId: string; loading: boolean }
  | ({ type: typeof ADD_TOPICS } & UserTopics)
  | { type: typeof RESET };

export function addPosts({
  pageId = HOME_PAGE_ID,
  sort = SUB_CATEGORY_LATEST,
  refreshed = false,
  ...page
}: AddedPosts): PageAction {
  return { type: ADD_POSTS, pageId, sort, refreshed, ...page };
}

/** Removes the posts from this list only. */
export function deletePosts({ pageId = HOME_PAGE_ID, sort = SUB_CATEGORY_LATEST, postIds }: DeletedPosts): PageAction {
  return { type: DELETE_POSTS, pageId, sort, postIds };
}

export function setLoading(pageId: string, loading: boolean): PageAction {
  return { type: SET_LOADING, pageId, loading };
}

export function addUserTopics(topics: UserTopics): PageAction {
  return { type: ADD_TOPICS, ...topics };
}

export function reset(): PageAction {
  return { type: RESET };
}

interface Target {
  pageId?: string;
  targetType?: FeedTargetType;
  sort?: FeedSort;
}

const PLAIN_PAGE_IDS: readonly string[] = [HOME_PAGE_ID, HOTEST_PAGE_ID, VIDEO_PAGE_ID];
const PLAIN_TARGETS: readonly string[] = [FEED_TARGET_TYPE_TOPIC, FEED_TARGET_TYPE_VIDEO, FEED_TARGET_TYPE_HASHTAG];

/** The key of a list in the store. */
export function getPageId({
  pageId = HOME_PAGE_ID,
  targetType = FEED_TARGET_TYPE_USER,
  sort = SUB_CATEGORY_LATEST,
}: Target): string {
  // `lan` sorted by `mentioned` gets the key `lan/mentioned`, but `~` stays `~` with any sort.
  // Topics, videos and hashtags also have one key whatever the sort.
  const isPlain = PLAIN_TARGETS.includes(targetType) || PLAIN_PAGE_IDS.includes(pageId);
  return isPlain || !sort || sort === SUB_CATEGORY_LATEST ? pageId : `${pageId}/${sort}`;
}

const initialState: PageState = { pages: Map(), topics: Map() };

const createPage = (pageId: string): PageInfo => ({
  pageId,
  feeds: Set(),
  topicIdSet: Set(),
  prevToken: false,
  loading: false,
});

function updatePage(state: PageState, pageId: string | undefined, update: (page: PageInfo) => Partial<PageInfo>): PageState {
  if (!pageId) return state;
  const held = state.pages.get(pageId);
  const page = held ?? createPage(pageId);
  const updated = change(page, update(page));
  // A new page has no `held` one to equal, so it is stored even if `update` brought nothing new.
  return updated === held ? state : { ...state, pages: state.pages.set(pageId, updated) };
}

/**
 * A set built anew is another object even with the same ids; returning the held one lets
 * `updatePage` see that nothing changed.
 */
const keepEqual = (held: Set<string>, ids: Set<string>) => (ids.equals(held) ? held : ids);

/** A missing token keeps the current one, null replaces it. */
function addToPage(page: PageInfo, { feeds, nextToken, prevToken, refreshed, keptIds }: AddedPosts): Partial<PageInfo> {
  // On a refresh the union starts from the kept ids, not from the whole list: {a, b, c} with
  // `keptIds` [c] and a reply of [d] becomes {c, d}.
  const listed = refreshed ? Set(keptIds) : page.feeds;
  // An empty or missing `feeds`, as after a failed load, leaves the ids alone but still updates
  // the tokens and clears `loading`.
  return {
    feeds: feeds?.length ? keepEqual(page.feeds, listed.union(feeds.map(({ id }) => id))) : page.feeds,
    nextToken: nextToken === undefined ? page.nextToken : nextToken,
    prevToken: prevToken === undefined ? page.prevToken : prevToken,
    loading: false,
  };
}

function addTopics(state: PageState, { userId, topics = [], refresh }: UserTopics): PageState {
  if (!userId) return state;
  const listed = updatePage(state, userId, ({ topicIdSet }) => ({
    topicIdSet: keepEqual(topicIdSet, (refresh ? Set<string>() : topicIdSet).union(topics.map(({ id }) => id))),
  }));
  // Fields that a new topic lacks keep their stored values. A topic given twice is merged twice,
  // the second time onto the first result, because `held` has already changed.
  const merged = state.topics.withMutations((held) => {
    for (const topic of topics) held.set(topic.id, change(held.get(topic.id) ?? { id: topic.id }, topic));
  });
  // `withMutations` returns the same map if no entry was replaced, so without any change the old
  // state itself is returned.
  return merged === state.topics ? listed : { ...listed, topics: merged };
}

export function pageStateReducer(state = initialState, action: StoreAction): PageState {
  switch (action.type) {
    case ADD_POSTS:
      return updatePage(state, action.pageId, (page) => addToPage(page, action));
    case DELETE_POSTS: {
      const { pageId = '', postIds = [] } = action;
      // Without this check `updatePage` would create an empty page for an unknown list, and
      // `hasLoadFailed` would report it as failed.
      if (!state.pages.has(pageId)) return state;
      return updatePage(state, pageId, ({ feeds }) => ({ feeds: feeds.subtract(postIds) }));
    }
    case SET_LOADING:
      // The first request for a list creates its page here, with `prevToken` false until the
      // reply.
      return updatePage(state, action.pageId, () => ({ loading: action.loading }));
    case ADD_TOPICS:
      return addTopics(state, action);
    case RESET:
      return initialState;
    default:
      return state;
  }
}

type StoredPage = Omit<PageInfo, 'feeds' | 'topicIdSet'> & { feeds: string[]; topicIdSet: string[] };

interface StoredPages {
  /** Only the home feed is stored. */
  pages: { [HOME_PAGE_ID]: StoredPage } | null;
}

/**
 * Leaves out the topic records, so `fromJs` begins with none.
 */
export function toJs({ pages }: PageState): StoredPages {
  const home = pages.get(HOME_PAGE_ID);
  if (!home) return { pages: null };
  const { feeds, topicIdSet } = home;
  return { pages: { [HOME_PAGE_ID]: { ...home, feeds: feeds.toArray(), topicIdSet: topicIdSet.toArray() } } };
}

export function fromJs({ pages }: StoredPages): PageState {
  const home = pages?.[HOME_PAGE_ID];
  const feeds = Set(keepIds(home?.feeds));
  // an empty one would stand for a feed that has been loaded
  if (!home || feeds.isEmpty()) return initialState;
  // `loading` comes after the spread to override a stored true, because the request behind it
  // doesn't outlive the app.
  const restored = { ...home, feeds, topicIdSet: Set(home.topicIdSet), loading: false };
  return { ...initialState, pages: Map([[HOME_PAGE_ID, restored]]) };
}
