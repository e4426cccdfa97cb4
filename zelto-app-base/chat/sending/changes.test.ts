/*
 * Checks that a reaction gets through despite a service error or a missing connection, and is
 * counted once. Each test picks a message by Minh that lacks the reaction it sends, so the
 * expected count is exactly 1, and loads the messages again to see the count after a reload.
 */
import { repeat, startServiceForLan } from 'service/testing';
import { expect, it, vi } from 'vitest';
import { refreshMessages } from 'zelto-app-base/chat/messages/paging';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { reactMessage } from './changes';

const service = await startServiceForLan();
const { dispatch, getState } = store;
const load = () => dispatch(refreshMessages({ conversationId: 'lan-minh' }));

it('sends a reaction again after a failure of the service', async () => {
  await load();
  const { id } = selectMessages(getState()).find(({ ownerId, reactions }) => ownerId === 'minh' && !reactions?.WOW)!;
  service.fault({ path: paths.reactChatMessage, status: 500 });
  await dispatch(reactMessage({ id, reaction: 'WOW' }));
  await load();
  expect(selectMessages(getState()).get(id)?.reactions?.WOW).toBe(1);
});

it('sends a reaction when there is a connection again, and only once if the browser repeats the request', async () => {
  await load();
  const { id } = selectMessages(getState()).find(({ ownerId, reactions }) => ownerId === 'minh' && !reactions?.HAHA)!;
  const count = () => selectMessages(getState()).get(id)?.reactions?.HAHA;
  const sent = service.record(paths.reactChatMessage);
  // While the browser reports no connection, the reaction already shows, even after a reload, but
  // no request has been made: 1 and 0.
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  const reacting = dispatch(reactMessage({ id, reaction: 'HAHA' }));
  await load();
  expect([count(), sent.length]).toEqual([1, 0]);
  onLine.mockRestore();
  window.dispatchEvent(new Event('online'));
  await reacting;
  // Delivers the recorded request a second time. The count must stay at 1.
  await repeat(service, paths.reactChatMessage, sent[0]);
  await load();
  expect(count()).toBe(1);
});
