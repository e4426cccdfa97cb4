/*
 * Runs the session reducer and the permission selectors together, without a store, to check that a
 * partial update is merged and that the selectors follow it.
 */
import { expect, it } from 'vitest';
import type { RootState } from 'zelto-app-base/store/types';
import { isChatConnectAllowed, isCommentAllowed } from './selectors';
import { authenStateReducer, updateGlobalPermissions } from './state';

it('changing one permission keeps the others and updates the permitted actions', () => {
  const first = authenStateReducer(
    undefined,
    updateGlobalPermissions({
      permissions: [
        { permission: 'talk', status: 'comment' },
        { permission: 'room_send_text', status: 'authorized' },
      ],
    }),
  );
  const change = updateGlobalPermissions({ permissions: [{ permission: 'talk', status: 'chat_connect' }] });
  const second = authenStateReducer(first, change);
  expect(second.permissions).toEqual({ talk: 'chat_connect', room_send_text: 'authorized' });

  // The same selectors see both states in turn. They keep their last result until the permissions
  // object is a different one, so the second state has to bring a new object.
  const allowed = [first, second].map((authenState) => {
    const state = { authenState } as RootState;
    return [isCommentAllowed(state), isChatConnectAllowed(state)];
  });
  expect(allowed).toEqual([
    [true, false],
    [false, true],
  ]);
});
