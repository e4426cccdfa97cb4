/*
 * Runs the notification reducer on plain actions, without a store. Most tests start from the
 * shared `list` and apply actions with `after`, then compare ids through `idsOf` and the reverse
 * index through `references`. Since the state is immutable, `list` can be shared without one test
 * affecting the next.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { TIME_DAY, TIME_HOUR } from 'zelto-app-base/model/domain';
import { trimPersistedData } from 'zelto-app-base/model/globalActions';
import type { Notification } from 'zelto-app-base/model/notifications';
import type { StoreAction } from 'zelto-app-base/store/types';
import {
  addNotifications,
  changeNumberOfNotifications,
  deleteNotifications,
  fromJs,
  markNotificationsSeen,
  type NotificationState,
  notificationStateReducer as reduce,
  toJs,
} from './state';

const NOW = 1_700_000_000_000;

beforeEach(() => void vi.useFakeTimers({ now: NOW }));
afterEach(() => void vi.useRealTimers());

const reply = (id: string, fields: Partial<Notification> = {}): Notification => ({
  id,
  type: 'feed-reply',
  seen: false,
  createdTimeMs: NOW,
  ...fields,
});

/**
 * Without a state it starts from the reducer's own initial state, fetched with an action that sets
 * the count to the 0 it already has.
 */
const after = (state: NotificationState | undefined, ...actions: StoreAction[]) =>
  actions.reduce<NotificationState>(reduce, state ?? reduce(undefined, changeNumberOfNotifications(0)));

/**
 * Two entries are unseen, `a` and `c`, but the count is 1. The two numbers come from different
 * sources, and the tests below rely on the difference.
 */
const list = after(
  undefined,
  changeNumberOfNotifications(1),
  addNotifications({
    notifications: [
      reply('a', { threadId: 'post', contentId: 'comment' }),
      reply('b', { threadId: 'post', message: 'kept', seen: true }),
      reply('c'),
    ],
    loadMoreToken: 'page 2',
    refresh: true,
  }),
);

/**
 * Also checks that the id set matches the keys of the map, so each test that uses it covers this
 * rule too.
 */
const idsOf = ({ notifications, notificationIds }: NotificationState) => {
  const ids = [...notifications.keys()].sort();
  expect([...notificationIds].sort()).toEqual(ids);
  return ids.join('');
};
const references = (state: NotificationState) => state.reversedMap.map((ids) => [...ids].sort().join('')).toObject();

describe('a page', () => {
  it('is merged into the list and continues the paging', () => {
    const more = after(
      list,
      addNotifications({ notifications: [reply('b', { threadId: 'other' }), reply('d')], loadMoreToken: null }),
    );
    expect(idsOf(more)).toBe('abcd');
    // The new page overwrites `threadId` and `seen`, while `message`, which it lacks, survives.
    expect(more.notifications.get('b')).toMatchObject({ threadId: 'other', message: 'kept', seen: false });
    expect(more.loadMoreToken).toBeNull();
    // `b` now points to `other` but stays listed under `post`, because adding a page removes no
    // references.
    expect(references(more)).toEqual({ post: 'ab', comment: 'a', other: 'b' });
  });

  it('that is the first one replaces the list, but keeps all references', () => {
    const first = after(list, addNotifications({ notifications: [reply('b')], refresh: true }));
    expect(idsOf(first)).toBe('b');
    expect(first.notifications.get('b')).not.toHaveProperty('message');
    // The page brought no token, so the old one stays even though the list was replaced.
    expect(first.loadMoreToken).toBe('page 2');
    expect(references(first)).toEqual({ post: 'ab', comment: 'a' });
    expect(idsOf(after(list, addNotifications({ notifications: [], refresh: true })))).toBe('');
  });
});

// Columns: name, ids to mark, ids seen afterwards, count afterwards. `b` is seen from the start.
// In the second row two are marked with a count of 1, and 1 - 2 is held at 0.
it.each([
  ['an unseen one', ['a'], ['a', 'b'], 0],
  ['more than the service has counted', ['a', 'c'], ['a', 'b', 'c'], 0],
  ['one twice', ['c', 'c'], ['b', 'c'], 0],
  ['a seen and an unknown one', ['b', 'x'], ['b'], 1],
])('marks %s as seen', (_name, ids, seen, count) => {
  const state = after(list, markNotificationsSeen(ids));
  expect([...state.notifications.values()].flatMap((each) => (each.seen ? each.id : [])).sort()).toEqual(seen);
  expect(state.numberOfNotifications).toBe(count);
});

it('deletes notifications with their references, and leaves the count unchanged', () => {
  const state = after(list, deleteNotifications(['a', 'x']));
  expect(idsOf(state)).toBe('bc');
  // `comment` keeps its key with an empty set.
  expect(references(state)).toEqual({ post: 'b', comment: '' });
  expect(state.numberOfNotifications).toBe(1);
});

it('stays the same if there is nothing to change', () => {
  const actions = [
    changeNumberOfNotifications(1),
    addNotifications({ loadMoreToken: 'page 3' }),
    deleteNotifications(),
    deleteNotifications(['x']),
    markNotificationsSeen(),
    markNotificationsSeen(['b', 'x']),
  ];
  // `toBe` compares identity: an equal copy would fail.
  for (const action of actions) expect(reduce(list, action)).toBe(list);
});

it('stores the last day without streams, and finds the references again at the next start', () => {
  const notifications = [
    reply('new', { threadId: 'post' }),
    reply('young', { threadId: 'post', createdTimeMs: NOW - 23 * TIME_HOUR }),
    reply('old', { threadId: 'post', createdTimeMs: NOW - TIME_DAY }),
    reply('stream', { type: 'livestream' }),
  ];
  const full = after(list, addNotifications({ notifications, loadMoreToken: 'page 2', refresh: true }));
  // The trip through JSON shows that the stored form has no Immutable collections left in it.
  const restored = fromJs(JSON.parse(JSON.stringify(toJs(full))));
  expect(restored).toEqual({ ...full, reversedMap: restored.reversedMap.clear() });

  const trimmed = after(restored, trimPersistedData());
  expect(idsOf(trimmed)).toBe('newyoung');
  expect(references(trimmed)).toEqual({ post: 'newyoung' });
  // Two of four rows were dropped, so the token goes as well. The last check drops none and keeps
  // it.
  expect(trimmed).toMatchObject({ loadMoreToken: undefined, numberOfNotifications: 1 });
  expect(after(list, trimPersistedData()).loadMoreToken).toBe('page 2');
});
