/*
 * Takes one store through repeated sign-ins and resets to check that chat messages stay with the
 * user who was signed in when they were added.
 */
import { expect, it } from 'vitest';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { openSession } from 'zelto-app-base/session/state';
import { createStore } from 'zelto-app-base/store/store';

const LAN = openSession({ token: 'lan.secret', userId: 'lan' }, false);
const MINH = openSession({ token: 'minh.secret', userId: 'minh' }, false);

it('restores the chat when the same person signs in again, and hides it from others', async () => {
  const store = createStore();
  store.dispatch(LAN);
  expect(store.getState().messageState).toBeUndefined();

  // Loaded only now, because the check above needs a store without chat state.
  const { updateMessages } = await import('./actions');
  const { selectMessages } = await import('./messages/selectors');
  const isKnown = () => selectMessages(store.getState()).has('a');
  store.dispatch(updateMessages([{ id: 'a', text: 'Chỉ mình Lan đọc' }]));
  store.dispatch(resetGlobal());
  store.dispatch(LAN);
  expect(isKnown()).toBe(true);
  // `toBe` compares references, so signing in again while signed in must keep the same state
  // object, not an equal copy.
  const before = store.getState();
  store.dispatch(LAN);
  expect(store.getState()).toBe(before);

  store.dispatch(resetGlobal());
  store.dispatch(MINH);
  expect(isKnown()).toBe(false);
});
