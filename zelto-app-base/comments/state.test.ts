/*
 * Runs the reducer directly, without a store, on a clock that stands still unless a test moves it,
 * so stored times can be compared exactly. Several checks use toBe: an action that changes nothing
 * has to return the very same state object, not an equal copy. The last test also sends the state
 * through JSON, as storing it would.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { addPosts } from 'zelto-app-base/feed/state';
import { isLoaded } from 'zelto-app-base/model/contents';
import { trimPersistedData } from 'zelto-app-base/model/globalActions';
import type { StoreAction } from 'zelto-app-base/store/types';
import {
  addComments,
  type CommentInfoState,
  commentInfoStateReducer,
  fromJs,
  markCommentsSeen,
  toJs,
  updateCommentInfos,
} from './state';

const NOW = 1_700_000_000_000;

/**
 * Applies the actions in order, each to the result of the one before. An undefined state makes the
 * reducer begin with its initial one.
 */
const reduce = (state: CommentInfoState | undefined, ...actions: StoreAction[]) =>
  actions.reduce<CommentInfoState | undefined>(commentInfoStateReducer, state)!;

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  // Vitest calls the returned function after each test, which brings the real clock back.
  return () => vi.useRealTimers();
});

it('merges a comment into the stored one, from any source', () => {
  const comment = { id: 'c', father: 'b', message: 'Ngon!', reactions: { LIKE: 2, LOVE: 1 }, ageInMs: 60_000 };
  const feeds = [{ id: 'p', highlightReplys: { comments: [comment] } }, { id: 'q' }];
  const state = reduce(undefined, addPosts({ feeds }));
  // A null message replaces the text, and the new reactions replace the old object as a whole, so
  // LOVE disappears. The age of 0 must not move the creation time.
  const change = { id: 'c', father: undefined, message: null, reactions: { LIKE: 3 }, ageInMs: 0 };
  expect(reduce(state, addComments('b', [change])).commentInfos.get('c')).toEqual({
    id: 'c',
    message: null,
    reactions: { LIKE: 3 },
    createdTimeMs: NOW - 60_000,
    updateTime: NOW,
  });
  expect(reduce(state, updateCommentInfos([{ ...comment }]), addComments('b'))).toBe(state);
});

it('stores that a comment was seen, even before it is loaded', () => {
  const seen = reduce(undefined, markCommentsSeen(['c']));
  expect(seen.commentInfos.get('c')).toEqual({ id: 'c', seen: NOW, updateTime: NOW });
  expect(isLoaded(seen.commentInfos.get('c'))).toBe(false);
  // A second mark would now get a different time, so the unchanged state shows that the first one
  // stands.
  vi.advanceTimersByTime(1000);
  expect(reduce(seen, markCommentsSeen(['c']))).toBe(seen);
});

it('keeps only the latest comments when there are too many', () => {
  let state: CommentInfoState | undefined;
  // One millisecond between comments gives each its own updateTime, which makes the order for
  // trimming definite. 199 comments are one short of the limit.
  for (let index = 0; index < 199; index += 1) {
    vi.advanceTimersByTime(1);
    state = reduce(state, updateCommentInfos([{ id: `${index}` }]));
  }
  expect(reduce(state, trimPersistedData())).toBe(state);
  // The 200th comment reaches the limit. The 60 latest are 140 to 199.
  const { commentInfos } = reduce(state, updateCommentInfos([{ id: '199' }]), trimPersistedData());
  expect(commentInfos.size).toBe(60);
  expect(commentInfos.has('140') && commentInfos.has('199')).toBe(true);
  expect(fromJs(JSON.parse(JSON.stringify(toJs({ commentInfos }))))).toEqual({ commentInfos });
});
