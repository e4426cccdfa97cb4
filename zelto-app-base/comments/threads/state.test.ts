/*
 * Checks the thread reducer by folding store actions over a shared start state of two threads, the
 * post's and that of its first comment. Each case derives its own state from it, which works
 * because the reducer returns new state instead of changing the old. Where an action has nothing
 * to change, the cases compare identity rather than content.
 */
import { describe, expect, it } from 'vitest';
import { addComments, clearComments, deleteComments, setLoadingNext } from 'zelto-app-base/comments/state';
import type { StoreAction } from 'zelto-app-base/store/types';
import { type ThreadState, threadStateReducer } from './state';

const reduce = (state: ThreadState | undefined, ...actions: StoreAction[]) =>
  actions.reduce<ThreadState | undefined>(threadStateReducer, state)!;

const add = (threadId: string, ...ids: string[]) =>
  addComments(
    threadId,
    ids.map((id) => ({ id })),
    'more',
    null,
  );
const read = ({ threads }: ThreadState) =>
  Object.fromEntries([...threads].map(([id, { commentIds }]) => [id, commentIds.toArray().sort()]));

/** A post with two comments; the first has two replies. */
const state = reduce(undefined, add('post', 'a', 'b'), add('a', 'a1', 'a2'));

it('a null token ends the list of pages, a missing one keeps the position', () => {
  expect(state.threads.get('post')).toMatchObject({ nextToken: 'more', prevToken: null });
  expect(reduce(state, addComments('post', [])).threads.get('post')?.nextToken).toBe('more');
  expect(reduce(state, addComments('post', [], null)).threads.get('post')?.nextToken).toBe(null);
  // Immutable returns the same set from a union that adds nothing.
  expect(reduce(state, add('post', 'b')).threads.get('post')?.commentIds).toBe(state.threads.get('post')?.commentIds);
  expect(reduce(state, setLoadingNext('post', false))).toBe(state);
});

describe('deleting a comment', () => {
  it('removes its replies from all threads', () => {
    expect(read(reduce(state, add('other', 'a1', 'c'), deleteComments(['a'])))).toEqual({ post: ['b'], other: ['c'] });
    expect(reduce(state, deleteComments(['unknown']))).toBe(state);
  });

  it('keeps its parents, even if its own thread contains their ids', () => {
    // The ids now form a loop: a1 is both above and below a. A search that only went down from a1
    // would reach the post and delete everything.
    const tangled = reduce(state, add('a', 'a', 'post'), add('a1', 'post', 'a'));
    expect(read(reduce(tangled, deleteComments(['a1'])))).toEqual({ post: ['a', 'b'], a: ['a', 'a2', 'post'] });
    expect(read(reduce(tangled, deleteComments(['a']))).post).toEqual(['b']);
  });
});

it('clears a thread and the threads below it, except for the given comments', () => {
  const emptied = reduce(state, clearComments('post'));
  expect(read(emptied)).toEqual({ post: [], a: [] });
  // A fresh thread has an undefined token, so it doesn't count as ended the way null would.
  expect(emptied.threads.get('a')?.nextToken).toBeUndefined();
  // The unknown x is not added, and a keeps its replies because only b goes.
  expect(read(reduce(state, clearComments('post', ['a', 'x'])))).toEqual({ post: ['a'], a: ['a1', 'a2'] });
  expect(reduce(state, clearComments('unknown'))).toBe(state);
});
