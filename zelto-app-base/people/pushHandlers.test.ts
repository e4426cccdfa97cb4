/*
 * Sends status pushes for a known contact through the real store, and checks both the stored
 * status and the queue of online notices.
 */
import { expect, it } from 'vitest';
import { firstOnline } from 'common-components/people/onlineNotices';
import { store } from 'zelto-app-base/store/store';
import { handleOnlineStatusPush } from './pushHandlers';
import { updateContacts } from './state';

it('updates who is online, and announces people who have just joined', () => {
  const onlineStatus = { status: 'online', lastOnline: 1 };
  store.dispatch(updateContacts([{ id: 'hoa', auditLevel: 'good', onlineStatus }]));
  // Going offline changes the status without a notice, so the notice found after the next push can
  // only come from that push.
  store.dispatch(handleOnlineStatusPush({ ownerId: 'hoa', status: 'offline' }));
  const statusOf = (id: string) => store.getState().contactState.contacts.get(id)?.onlineStatus?.status;
  expect([statusOf('hoa'), firstOnline()]).toEqual(['offline', undefined]);
  store.dispatch(handleOnlineStatusPush({ ownerId: 'hoa', status: 'online' }));
  expect([statusOf('hoa'), firstOnline()]).toEqual(['online', 'hoa']);
});
