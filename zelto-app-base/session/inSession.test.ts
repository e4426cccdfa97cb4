/*
 * Runs an operation made by `inSession`, changes the session while its reply is under way, and
 * checks whether the reply still gets through both `receive` and `update`. A row gives the session
 * before the request, the actions dispatched meanwhile, and whether the data should arrive.
 */
import { expect, it } from 'vitest';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { changeNumberOfNotifications } from 'zelto-app-base/notifications/state';
import { createStore } from 'zelto-app-base/store/store';
import { inSession } from './inSession';
import { openSession } from './state';

const guest = (name: string) => openSession({ token: `${name}.1`, userId: name }, true);
const user = (name: string, token = 1) => openSession({ token: `${name}.${token}`, userId: name }, false);

// A guest counts as the same person even under another user id, as from `a` to `b`. For Lan the id
// has to stay: `lan.1` and `lan.2` both belong to `lan`.
it.each([
  ['a guest with a new token', 'a guest whose token was renewed', guest('a'), [guest('b')], true],
  ['a guest without a new token yet', 'a guest without a new token yet', guest('a'), [resetGlobal()], true],
  ['Lan after signing in again', 'Lan, who had to sign in again', user('lan'), [resetGlobal(), user('lan', 2)], true],
  ['a guest', 'Lan', guest('a'), [user('lan')], false],
  ['Lan', 'Minh', user('lan'), [user('minh')], false],
  ['no one', 'nobody', user('lan'), [resetGlobal()], false],
  ['Lan', 'a guest', user('lan'), [resetGlobal(), guest('a')], false],
])('data requested by %s reaches %s: %#', async (_asker, _reader, before, meanwhile, isReached) => {
  const { dispatch, getState } = createStore();
  dispatch(before);
  let received: string | undefined;
  await dispatch(
    inSession(async ({ receive, update }) => {
      const reply = Promise.resolve('reply');
      for (const action of meanwhile) dispatch(action);
      received = await receive(reply);
      update(changeNumberOfNotifications(1));
    }),
  );
  expect([received, getState().notificationState.numberOfNotifications]).toEqual(isReached ? ['reply', 1] : [undefined, 0]);
});
