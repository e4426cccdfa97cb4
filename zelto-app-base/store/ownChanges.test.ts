/*
 * Runs changes of the user against a store while other actions arrive before the service has
 * answered. `begin` shows a change and leaves its request open; the test then dispatches what an
 * earlier or unrelated answer would bring, and finally settles the request. `shown` reduces the
 * state to the few values that matter. The mock `again` stands for reading the data once more,
 * which is expected after other actions touched a changed value.
 */
import { alert } from 'platform/dialogs';
import { beforeEach, expect, it, vi } from 'vitest';
import { addPosts, deletePosts } from 'zelto-app-base/feed/state';
import { changeNumberOfNotifications } from 'zelto-app-base/notifications/state';
import { updateContacts } from 'zelto-app-base/people/state';
import { ApiError } from 'zelto-app-base/service-client/request';
import { inSession } from 'zelto-app-base/session/inSession';
import { openSession } from 'zelto-app-base/session/state';
import { createStore } from './store';
import type { AppStore } from './types';

vi.mock('platform/dialogs', () => ({ alert: vi.fn() }));

/**
 * The ids replace the list of the page, so "b", "c" after "a", "b" also takes "a" away.
 */
const list = (...ids: string[]) => addPosts({ feeds: ids.map((id) => ({ id })), refreshed: true });

let store: AppStore;
const again = vi.fn(async () => undefined);
/**
 * Sorted, because keeping or undoing a change may put posts in another order.
 */
const shown = () => {
  const { contactState, pageState } = store.getState();
  const { following, name } = contactState.contacts.get('minh')!;
  return [following, name, [...pageState.pages.get('~')!.feeds].toSorted()];
};

beforeEach(() => {
  again.mockClear();
  store = createStore();
  store.dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  store.dispatch(updateContacts([{ id: 'minh', name: 'Minh', following: false }]));
  store.dispatch(list('a', 'b'));
});

/** Lan follows Minh and removes the post "b". Returns a function that answers. */
function begin(): (failure?: ApiError) => Promise<unknown> {
  const { dispatch } = store;
  const show = () => {
    dispatch(updateContacts([{ id: 'minh', following: true }]));
    dispatch(deletePosts({ postIds: ['b'] }));
  };
  // Set once `send` runs, which must have happened before the returned function is called.
  let answer!: (failure?: ApiError) => void;
  const send = () => new Promise<void>((resolve, reject) => (answer = (failure) => (failure ? reject(failure) : resolve())));
  const changing = dispatch(inSession(({ change }) => change(show, send, again)));
  // Gives back the promise of the whole change, so awaiting it also covers what follows the
  // answer, such as undoing.
  return (failure) => {
    answer(failure);
    return changing;
  };
}

it('an answer alters everything except what the user is changing, which is read again afterwards', async () => {
  const end = begin();
  store.dispatch(updateContacts([{ id: 'minh', name: 'Minh Trần', following: false }]));
  store.dispatch(list('a', 'b', 'c'));
  // `following: false` equals the value before the change and counts as old, so true stays. The
  // name wasn't part of the change and passes. "b" stays removed, while "c" is new.
  expect(shown()).toEqual([true, 'Minh Trần', ['a', 'c']]);
  await end();
  await vi.waitFor(() => expect(again).toHaveBeenCalledOnce());
  // The same action that was held back above now takes effect, because the change has ended.
  store.dispatch(updateContacts([{ id: 'minh', following: false }]));
  expect(shown()[0]).toBe(false);
});

it('a refused change is undone with a word to the user, but nothing else', async () => {
  const end = begin();
  store.dispatch(updateContacts([{ id: 'minh', name: 'Minh Trần' }]));
  store.dispatch(list('b', 'c'));
  await end(new ApiError({ status: 400 }));
  // "b" returns because the user's removal is undone, but "a" stays away since the later list
  // dropped it. The newer name stays as well.
  expect(shown()).toEqual([false, 'Minh Trần', ['b', 'c']]);
  expect(alert).toHaveBeenCalledOnce();
});

it('a new user never sees what the previous one was changing', async () => {
  const end = begin();
  store.dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
  store.dispatch(updateContacts([{ id: 'minh', name: 'Minh' }]));
  store.dispatch(list('b'));
  await end(new ApiError({ status: 400 }));
  // Signing in forgets the changes under way, so the late refusal has nothing to undo and the new
  // user's "b" is visible.
  expect(shown()).toEqual([undefined, 'Minh', ['b']]);
  expect(again).not.toHaveBeenCalled();
});

// The user's change goes from 3 to 0. Counts from 0 to 3 are taken as lacking part of it, so 3 and
// 1 leave 0 on show, while 4 lies outside and is news.
it.each([
  ['the count before the change', 3, 0],
  ['a count that lacks a part of it', 1, 0],
  ['a count with something new', 4, 4],
])('an answer with %s', async (_, count, expected) => {
  const { dispatch, getState } = store;
  dispatch(changeNumberOfNotifications(3));
  const clear = () => dispatch(changeNumberOfNotifications(0));
  let answer = () => {};
  const send = () => new Promise<void>((resolve) => (answer = resolve));
  const clearing = dispatch(inSession(({ change }) => change(clear, send, again)));
  dispatch(changeNumberOfNotifications(count));
  expect(getState().notificationState.numberOfNotifications).toBe(expected);
  answer();
  await clearing;
  // to find out the count without the change
  await vi.waitFor(() => expect(again).toHaveBeenCalledOnce());
});

it('a change that can’t be shown leaves the others protected', async () => {
  const end = begin();
  // Throws while the store treats actions as part of showing a change. If that mode didn't end
  // here, the list below would bring "b" back.
  const fail = () => {
    throw new Error('broken');
  };
  await expect(store.dispatch(inSession(({ change }) => change(fail, async () => true, again)))).rejects.toThrow('broken');
  store.dispatch(list('a', 'b'));
  expect(shown()[2]).toEqual(['a']);
  await end();
});
