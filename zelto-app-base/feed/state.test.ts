/*
 * Runs sequences of actions through the reducer and checks the resulting lists, their tokens and
 * whether the state object stays the same. `reduce` folds the actions into a state and begins with
 * the reducer's own initial state when it gets undefined. The last test also sends the result
 * through JSON, as the home feed has to survive that.
 */
import { expect, it } from 'vitest';
import type { PostInfo } from 'zelto-app-base/model/records';
import type { StoreAction } from 'zelto-app-base/store/types';
import {
  addPosts,
  addUserTopics,
  deletePosts,
  fromJs,
  getPageId,
  type PageState,
  pageStateReducer,
  setLoading,
  toJs,
} from './state';

const posts = (...ids: string[]) => ids.map((id): PostInfo => ({ id }));
const reduce = (state: PageState | undefined, ...actions: StoreAction[]) =>
  actions.reduce<PageState | undefined>(pageStateReducer, state)!;
/**
 * Sorted, because an immutable `Set` promises no order.
 */
const idsOf = ({ pages }: PageState, pageId = '~') => pages.get(pageId)?.feeds.toArray().sort();

it.each([
  [{}, '~'],
  [{ sort: 'newsfeed' }, '~'],
  [{ pageId: 'hotest', sort: 'hotest' }, 'hotest'],
  [{ pageId: 'lan' }, 'lan'],
  [{ pageId: 'lan', sort: 'mentioned' }, 'lan/mentioned'],
  [{ pageId: '#saigon', sort: 'hotest', targetType: 'hashtag' }, '#saigon'],
] as const)('the list of %j is stored as %s', (list, pageId) => {
  expect(getPageId(list)).toBe(pageId);
});

it('adds page after page; a refresh keeps only the posts that it is told to', () => {
  // `prevToken` is still false afterwards, because this page doesn't mention it; the null in the
  // second page does replace it.
  const first = reduce(undefined, setLoading('~', true), addPosts({ feeds: posts('a', 'b'), nextToken: 'b' }));
  expect(first.pages.get('~')).toMatchObject({ loading: false, nextToken: 'b', prevToken: false });
  const second = reduce(first, addPosts({ feeds: posts('b', 'c'), nextToken: null, prevToken: null }));
  expect(idsOf(second)).toEqual(['a', 'b', 'c']);
  expect(second.pages.get('~')).toMatchObject({ nextToken: null, prevToken: null });

  const refresh = { refreshed: true, keptIds: ['draft-1'], nextToken: 'd' };
  // The union starts from `draft-1` alone, so a, b and c go and d joins it.
  expect(idsOf(reduce(second, addPosts({ ...refresh, feeds: posts('d') })))).toEqual(['d', 'draft-1']);
  // An empty page leaves the list alone even on a refresh, and `keptIds` isn't applied.
  expect(idsOf(reduce(second, addPosts({ ...refresh, feeds: [] })))).toEqual(['a', 'b', 'c']);
});

it('stays the same object without changes', () => {
  const state = reduce(undefined, addPosts({ feeds: posts('a', 'b'), nextToken: 'b', prevToken: null }));
  const again = addPosts({ feeds: posts('b', 'a'), refreshed: true, nextToken: 'b', prevToken: null });
  expect(reduce(state, again, addPosts({}), deletePosts({ postIds: ['c'] }), setLoading('~', false))).toBe(state);
  // There is no list of `lan`, and deleting from it must not create one.
  expect(reduce(state, deletePosts({ pageId: 'lan', postIds: ['a'] }))).toBe(state);
  expect(idsOf(reduce(state, deletePosts({ postIds: ['a'] })))).toEqual(['b']);
});

it('stores the topics of each user and merges their fields', () => {
  const state = reduce(
    undefined,
    addUserTopics({ userId: 'lan', topics: [{ id: 'food', name: 'Food', color: 'red' }] }),
    addUserTopics({ userId: 'lan', topics: [{ id: 'food', name: 'Snacks' }, { id: 'travel' }] }),
  );
  expect(state.pages.get('lan')?.topicIdSet.toArray()).toEqual(['food', 'travel']);
  expect(state.topics.get('food')).toEqual({ id: 'food', name: 'Snacks', color: 'red' });
  // Without topics, a refresh empties this user's set of ids. The topic records stay, since all
  // users share them.
  const emptied = reduce(state, addUserTopics({ userId: 'lan', refresh: true }));
  expect(emptied.pages.get('lan')?.topicIdSet.size).toBe(0);
  expect(emptied.topics).toBe(state.topics);
});

it('stores only the home feed, and never its loading state', () => {
  const home = reduce(undefined, addPosts({ feeds: posts('a', 'b'), nextToken: 'b' }), setLoading('~', true));
  const state = reduce(home, addPosts({ pageId: 'lan', feeds: posts('c') }), addUserTopics({ userId: 'lan' }));
  // `toJs` still writes `loading: true` here; `fromJs` is what resets it.
  const restored = fromJs(JSON.parse(JSON.stringify(toJs(state))));
  expect([...restored.pages.keys()]).toEqual(['~']);
  expect(idsOf(restored)).toEqual(['a', 'b']);
  expect(restored.pages.get('~')).toMatchObject({ loading: false, nextToken: 'b' });
});
