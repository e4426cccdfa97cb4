/*
 * Runs lists of actions through the editor's reducer and compares the resulting state. The tests
 * cover the limits on media, the round trip through JSON, and how loaded topics combine with the
 * stored ones. Checks with toBe require the very same state object, so an action without effect
 * must not produce a copy.
 */
import { range } from 'es-toolkit';
import { expect, it } from 'vitest';
import type { StoreAction } from 'zelto-app-base/store/types';
import {
  addFeedTopics,
  changeTitle,
  changeTopic,
  clear,
  type FeedEditorState,
  feedEditorStateReducer,
  fromJs,
  putMedias,
  removeMedias,
  toJs,
} from './state';

/**
 * Starting from undefined makes the reducer use its own initial state.
 */
const reduce = (...actions: StoreAction[]) =>
  actions.reduce<FeedEditorState | undefined>(feedEditorStateReducer, undefined) as FeedEditorState;
const photos = (count: number) => range(count).map((place) => ({ url: `file:///${place}.jpg` }));

it('accepts up to ten media, without duplicates, and keeps the first version of each', () => {
  // Of the second list, 1.jpg is held already, {} has no address and 0 to 2 are repeats, so 3 to 9
  // fill the seven free places.
  const state = reduce(putMedias(photos(3)), putMedias([{ url: 'file:///1.jpg', coverUrl: 'x' }, {}, ...photos(12)]));
  expect(state.medias?.valueSeq().toArray()).toEqual(photos(10));
  expect(feedEditorStateReducer(state, putMedias([{ url: 'more' }]))).toBe(state);
  expect(feedEditorStateReducer(state, removeMedias(photos(9))).medias?.size).toBe(1);
  expect(
    feedEditorStateReducer(state, putMedias([{ url: 'new' }], true))
      .medias?.keySeq()
      .toArray(),
  ).toEqual(['new']);
});

it('restores the whole draft after a restart, and clears it without removing the topics', () => {
  const topics = [{ id: 't', name: 'Ăn gì', color: 'red' }];
  const state = reduce(changeTitle('Mưa'), putMedias(photos(2)), addFeedTopics({ topics, nextToken: null }));
  const restored = fromJs(JSON.parse(JSON.stringify(toJs(state))));
  // The paging token isn't stored. toEqual treats a field that is undefined like a missing one.
  expect(restored).toEqual({ ...state, feedTopicNextToken: undefined });
  expect(feedEditorStateReducer(restored, changeTitle('Mưa'))).toBe(restored);

  const emptied = feedEditorStateReducer(state, clear());
  expect(emptied).toEqual(reduce(addFeedTopics({ topics, nextToken: null })));
});

it.each([
  ['a repeated topic keeps fields that are missing', { topics: [{ id: 't', name: 'Đi đâu' }] }, { name: 'Đi đâu', color: 'red' }],
  ['a refresh removes deleted topics', { topics: [{ id: 'u' }], refresh: true }, undefined],
  ['a failed refresh removes nothing', { nextToken: null, refresh: true }, { name: 'Ăn gì', color: 'red' }],
])('%s', (_, added, expected) => {
  const state = reduce(addFeedTopics({ topics: [{ id: 't', name: 'Ăn gì', color: 'red' }] }), addFeedTopics(added));
  const topic = state.feedTopics.get('t');
  expect(topic && { name: topic.name, color: topic.color }).toEqual(expected);
});

it('keeps the order of topics, and always the topic of the current post', () => {
  // Small immutable maps happen to keep insertion order, so it takes a longer list to show that
  // the order is really kept.
  const topics = range(20).map((place) => ({ id: `t${place}` }));
  const state = reduce(addFeedTopics({ topics: [{ id: 'old' }] }), changeTopic('old'), addFeedTopics({ topics, refresh: true }));
  expect([...state.feedTopics.values()]).toEqual([...topics, { id: 'old' }]);
});
