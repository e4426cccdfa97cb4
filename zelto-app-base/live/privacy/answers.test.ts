/*
 * Checks `answerChatcamRequest` and `acceptLivecamPartyRequest` against the test service and the
 * app's real store. `ask` stores a request and a message under one id, `answer` dispatches the
 * reply, and `waits` reads both back, so each step shows whether the pair is still there. The
 * store isn't reset between tests.
 */
import { startServiceForLan } from 'service/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { alert } from 'platform/dialogs';
import { appendMessage, updateConversations } from 'zelto-app-base/chat/actions';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import 'zelto-app-base/chat/slices';
import { selectChatcamRequests, selectLivecamPartyRequests } from 'zelto-app-base/live/selectors';
import 'zelto-app-base/live/slices';
import { addChatcamRequest, addLivecamMergeRequest } from 'zelto-app-base/live/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { acceptLivecamPartyRequest, answerChatcamRequest } from './answers';

// Turns `alert` into a mock, so that the tests can count the error messages.
vi.mock('platform/dialogs');

const service = await startServiceForLan();
const { dispatch, getState } = store;

beforeEach(() => {
  vi.mocked(alert).mockReset();
  // Only these two are faked: the removal delay moves by hand, while promises and the requests to
  // the service run as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Vitest runs the returned function after each test.
  return () => vi.useRealTimers();
});

const id = 'chatcam-request:minh';

/**
 * A second call with a later time plays the person asking again: the id stays, and only the time
 * tells the requests apart.
 */
function ask(createdTimeMs: number): void {
  dispatch(addChatcamRequest({ id, senderId: 'minh', createdTimeMs }));
  dispatch(appendMessage({ id, conversationId: 'lan', createdTimeMs }));
}

/** Whether the request is still in the list and among the messages. */
const waits = () => [selectChatcamRequests(getState())!.has(id), selectMessages(getState()).has(id)];
const answer = (isAccepted: boolean) => dispatch(answerChatcamRequest({ id, senderId: 'minh', isAccepted }));

it('removes a request shortly after its answer has arrived', async () => {
  const sent = service.record(paths.respondChatcamRequest);
  ask(1);
  expect(await answer(false)).toBe(true);
  expect(sent).toEqual([{ ignoreList: ['minh'] }]);
  // The delay is 3000 ms, so at 2999 both are still there and one more millisecond removes them.
  vi.advanceTimersByTime(2999);
  expect(waits()).toEqual([true, true]);
  vi.advanceTimersByTime(1);
  expect(waits()).toEqual([false, false]);
});

it('keeps a request when the answer is lost or the person asks again', async () => {
  ask(1);
  service.fault({ path: paths.respondChatcamRequest, status: 500 });
  expect(await answer(true)).toBe(false);
  expect(alert).toHaveBeenCalledOnce();
  // A failed answer returns before it sets the timer, so no wait, however long, removes anything.
  vi.advanceTimersByTime(9000);
  expect(waits()).toEqual([true, true]);

  expect(await answer(false)).toBe(true);
  // The answer remembered time 1. When its timer fires, it finds time 2 under the same id and
  // leaves both entries alone.
  ask(2);
  vi.advanceTimersByTime(9000);
  expect(waits()).toEqual([true, true]);
});

it('accepts a camera into the user’s own room only after it was pinned there', async () => {
  const party = { id: 'merge-livecam-request:minh', conversationId: 'lan', attachmentId: 'minh' };
  const isAsked = () => selectLivecamPartyRequests(getState())!.has(party.id);
  const { conversationId: roomId, attachmentId } = party;
  dispatch(
    addLivecamMergeRequest({ id: party.id, senderId: 'minh', createdTimeMs: 1, roomId, attachmentId, attachmentType: 'chatcam' }),
  );
  // the room isn't loaded yet
  expect(await dispatch(acceptLivecamPartyRequest(party))).toBe(false);
  dispatch(updateConversations([{ id: 'lan', roomType: 'userroom' }]));
  const sent = service.record(paths.pinConversationAttachment);
  service.fault({ path: paths.pinConversationAttachment, body: {} });
  expect(await dispatch(acceptLivecamPartyRequest(party))).toBe(true);
  // `conversationId` goes out as `roomId` and `attachmentId` as `id`.
  expect(sent).toMatchObject([{ roomId: 'lan', id: 'minh', type: 'chatcam', order: 1, audioEnabled: true }]);
  expect(isAsked()).toBe(true);
  vi.advanceTimersByTime(3000);
  expect(isAsked()).toBe(false);
});
