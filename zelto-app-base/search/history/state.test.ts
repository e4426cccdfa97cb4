/*
 * Tests the history reducer, and its conversion for storage, on a fake clock. `apply` runs a row
 * of actions through the reducer, each one a millisecond later, so the times and time-based ids in
 * the expectations follow from an action's position: the first action of a test runs at 1001, the
 * second at 1002.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { trimPersistedData } from 'zelto-app-base/model/globalActions';
import type { StoreAction } from 'zelto-app-base/store/types';
import {
  addFeedBookmark,
  addLinkEntry,
  addSearchHistory,
  addUserPageEntry,
  fromJs,
  type HistoryState,
  historyStateReducer,
  removeFeedBookmark,
  removeLinkEntry,
  removeSearchHistory,
  removeUserPageEntry,
  toJs,
} from './state';

// Vitest runs the returned function after each test.
beforeEach(() => {
  vi.useFakeTimers({ now: 1000 });
  return () => vi.useRealTimers();
});

/** Runs each action a millisecond after the previous one. */
const apply = (actions: StoreAction[], state?: HistoryState) =>
  actions.reduce((held: HistoryState | undefined, action) => {
    // Without the step, two searched texts would get the same id, and entries could not be sorted
    // by time. The clock runs on through later calls of `apply` in the same test.
    vi.setSystemTime(Date.now() + 1);
    return historyStateReducer(held, action);
  }, state)!;

it.each([
  ['userPageHistory', (id: string) => addUserPageEntry({ id }), (id: string) => removeUserPageEntry({ id })],
  ['bookmarkedFeeds', (id: string) => addFeedBookmark({ id }), (id: string) => removeFeedBookmark({ id })],
  ['linkHistory', (link: string) => addLinkEntry({ link }), (link: string) => removeLinkEntry({ link })],
] as const)('%s has the newest entry at the end, without duplicates, even after a restart', (name, add, remove) => {
  // Adds a, b and c at 1001 to 1003 and a again at 1004, which moves it behind c. The empty key at
  // 1005 must leave no entry.
  const state = apply(['a', 'b', 'c', 'a', ''].map(add));
  // Passing through JSON text does what a restart does: only plain data survives, and `fromJs`
  // must rebuild the maps and their order.
  const restored = fromJs(JSON.parse(JSON.stringify(toJs(state))));
  expect([...restored[name].keys()]).toEqual(['b', 'c', 'a']);
  expect(restored[name].get('a')).toMatchObject({ createdTimeMs: 1001, updateTimeMs: 1004 });
  expect([...apply([remove('b'), remove('')], restored)[name].keys()]).toEqual(['c', 'a']);
});

it('lists each person only once, and every searched text', () => {
  const person = { id: 'minh', type: 'user', payload: { contactId: 'minh' } } as const;
  const text = { type: 'search', payload: { text: 'Phở' } } as const;
  // The second entry of the person replaces the first, so only 1004 is left. The two equal texts
  // have no id of their own and are kept apart by their times, 1002 and 1003.
  const state = apply([addSearchHistory(person), addSearchHistory(text), addSearchHistory(text), addSearchHistory(person)]);
  expect(state.searchHistory.toObject()).toEqual({
    minh: { ...person, createdTimeMs: 1004 },
    1002: { ...text, id: '1002', createdTimeMs: 1002 },
    1003: { ...text, id: '1003', createdTimeMs: 1003 },
  });
  // Sorted because the search history is a plain Map, which promises no order.
  expect([...apply([removeSearchHistory('1002')], state).searchHistory.keys()].sort()).toEqual(['1003', 'minh']);
});

it('keeps the latest 200 searches at the next start', () => {
  // The searches get the ids 1001 to 1201. Trimming to 200 drops just the oldest, 1001.
  const searches = Array.from({ length: 201 }, () => addSearchHistory({ type: 'search', payload: { text: 'Phở' } }));
  const trimmed = apply([...searches, trimPersistedData()]).searchHistory;
  expect([trimmed.size, trimmed.has('1001'), trimmed.has('1002')]).toEqual([200, false, true]);
});
