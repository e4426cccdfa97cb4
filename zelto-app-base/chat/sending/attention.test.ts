/*
 * Runs the chat operations on the real store against a test service, then compares the messages in
 * the store with the requests that the service received. It covers seen reports, reactions, moves
 * and deletions, with refused requests and lost answers among them. The tests share one store and
 * one service, so the conversation is loaded afresh before each of them. Faults and recordings
 * have to be set up before the operation they are meant for.
 */
import { alert } from 'platform/dialogs';
import { startServiceForLan } from 'service/testing';
import { beforeEach, expect, it, test, vi } from 'vitest';
import { appendMessage, changeUnseenCount, deleteMessages, replaceMessage, updateMessages } from 'zelto-app-base/chat/actions';
import { getConversationList } from 'zelto-app-base/chat/conversations/operations';
import { refreshMessages } from 'zelto-app-base/chat/messages/paging';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import * as client from 'zelto-app-base/service-client/chat';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { seenMessage } from './attention';
import { addMessageToThread, addMessageToTopic, onNotifyReactMessage, reactMessage, revokeMessage } from './changes';

// Replaces the dialogs with mocks, so that the tests can check whether an error was shown.
vi.mock('platform/dialogs');

/**
 * Lan is the signed-in user, so messages with the ownerId "lan" are own ones and those of "thao"
 * are incoming.
 */
const service = await startServiceForLan();
const { dispatch, getState } = store;
const CHAT = 'lan-thao';

const find = (id: string) => selectMessages(getState()).get(id);
const rows = (threadId: string) =>
  selectMessageThreads(getState())
    .get(threadId)
    ?.messageIds.map(({ id }) => id) ?? [];
/** The service doesn't know the messages and the topic of these tests, so its replies are faked. */
const accept = (path: string) => service.fault({ path, body: {} });
const unseen = () => selectMessageThreads(getState()).get(CHAT)?.unseenCount;
/**
 * The fields come last and can override the defaults. Without any, the result is an incoming
 * message "m" that has no status.
 */
const write = (fields: object) =>
  dispatch(appendMessage({ id: 'm', conversationId: CHAT, ownerId: 'thao', createdTimeMs: Date.now(), ...fields }));

// Messages that earlier tests wrote have to go before the reload. The count is set last, so each
// test starts with 3 unseen messages whatever the reload brought.
beforeEach(async () => {
  vi.clearAllMocks();
  dispatch(deleteMessages([...selectMessages(getState()).keys()]));
  await dispatch(refreshMessages({ conversationId: CHAT }));
  dispatch(changeUnseenCount({ conversationId: CHAT, unseenCount: 3 }));
});

// A row without "reported" expects no request, and "left" is the unseen count afterwards, 0 unless
// given. An "id" next to the fields is what seenMessage receives in place of the message's own id:
// "root" is a thread whose newest message is "m". The failed message has a local id, so the newest
// one known to the service, "lan-thao-tin-5", is reported instead. The own messages need different
// ids, because an own message that was the last one reported isn't reported again.
it.each([
  { name: 'a new message', fields: { status: 'delivered' }, status: 'seen', reported: ['m'] },
  { name: 'a reply, by its thread', id: 'root', fields: { repliedThreadId: 'root' }, status: 'seen', reported: ['m'] },
  { name: 'a deleted message', fields: { status: 'deleted' }, status: 'deleted', reported: ['m'] },
  { name: 'an own message', fields: { id: 'own', ownerId: 'lan', status: 'sent' }, status: 'sent', reported: ['own'] },
  {
    name: 'an own message that others have seen too',
    fields: { id: 'known', ownerId: 'lan', status: 'seen' },
    status: 'seen',
    reported: ['known'],
  },
  {
    name: 'a failed message',
    fields: { id: 'message-1', ownerId: 'lan', status: 'fail' },
    status: 'fail',
    reported: ['lan-thao-tin-5'],
  },
  {
    name: 'a message that is still being sent',
    fields: { id: 'message-2', ownerId: 'lan', status: 'sending' },
    status: 'sending',
    left: 3,
  },
  { name: 'a message that was seen before', fields: { status: 'seen' }, status: 'seen', left: 3 },
])(
  '$name that was seen is "$status", and the service is told about $reported',
  async ({ id, fields, status, reported, left = 0 }) => {
    const told = service.record(paths.changeMessageStatus);
    write(fields);
    const messageId = (fields as { id?: string }).id ?? 'm';
    await dispatch(seenMessage(id ?? messageId));
    expect([find(messageId)!.status, unseen()]).toEqual([status, left]);
    expect(told).toEqual(reported ? [{ ids: reported, status: 'seen' }] : []);
  },
);

test('a failed seen report is repeated, and the messages don’t count as new meanwhile', async () => {
  // The first report gets lost, so the service still counts the messages as new when the list is
  // loaded below.
  service.fault({ path: paths.changeMessageStatus, drop: true });
  const told = service.record(paths.changeMessageStatus);
  const seeing = dispatch(seenMessage('lan-thao-tin-5'));
  // Waits for the first attempt only, not for the whole operation, so that the list is loaded
  // between the failure and the repetition.
  await vi.waitFor(() => expect(told).toHaveLength(1));
  await dispatch(getConversationList());
  expect(unseen()).toBe(0);
  await seeing;
  // One lost attempt and one repetition.
  expect(told).toHaveLength(2);
  await dispatch(getConversationList());
  expect(unseen()).toBe(0);
});

test('reactions add up, and only the user’s own count as theirs', async () => {
  const told = service.record(paths.reactChatMessage);
  write({});
  for (const reaction of ['LIKE', 'LIKE', 'LOVE'] as const) await dispatch(reactMessage({ id: 'm', reaction }));
  dispatch(onNotifyReactMessage({ id: 'm', userId: 'thao', reaction: 'LIKE' }));
  // Lan reacts with LIKE twice and LOVE once, and Thao adds a LIKE: 2 + 1 = 3 in total, while
  // Lan's own count stays at 2. Thao's reaction is the latest, but lastReaction keeps Lan's LOVE.
  expect(find('m')).toMatchObject({
    reactions: { LIKE: 3, LOVE: 1 },
    interact: { reactions: { LIKE: 2, LOVE: 1 }, lastReaction: 'LOVE' },
    lastReactUserId: 'thao',
  });
  // Thao's reaction came as a notification and causes no request. The message isn't a reply, so
  // the followed thread has its own id.
  expect([told.length, selectMessageThreads(getState()).get('m')!.following]).toEqual([3, true]);
  dispatch(updateMessages([{ id: 'message-3', status: 'sending' }]));
  // The id is a local one, so the call ends before anything is sent and the number of requests
  // stays at 3.
  await dispatch(reactMessage({ id: 'message-3' }));
  expect(told).toHaveLength(3);
});

test('a message that was delivered while its topic was being chosen is moved too', async () => {
  const told = service.record(paths.addMessageToTopic);
  write({ id: 'message-4', ownerId: 'lan', status: 'sending' });
  // Delivery swaps the local id for "sent", but the operation below is still called with the old
  // one and has to find the new one.
  dispatch(replaceMessage('message-4', { id: 'sent', conversationId: CHAT, status: 'sent' }));
  accept(paths.addMessageToTopic);
  await dispatch(addMessageToTopic({ conversationId: CHAT, messageIds: ['message-4'], topicId: 't' }));
  expect([told, find('sent')!.topicId]).toEqual([[{ ids: ['sent'], topicId: 't' }], 't']);
});

test('messages can be moved to a topic or below another message', async () => {
  write({});
  for (const path of [paths.addMessageToTopic, paths.addMessageToThread]) accept(path);
  await dispatch(addMessageToTopic({ conversationId: CHAT, messageIds: ['m'], topicId: 't' }));
  // A message in a topic is listed there and in the conversation. As a reply, checked below, it
  // leaves the conversation's list.
  expect([rows('t'), rows(CHAT).includes('m')]).toEqual([['m'], true]);
  await dispatch(addMessageToThread({ conversationId: CHAT, messageId: 'm', threadId: 'lan-thao-tin-4' }));
  expect([rows('lan-thao-tin-4'), rows(CHAT).includes('m')]).toEqual([['m'], false]);
});

const THIRD = 'lan-thao-tin-3';

test('a deletion counts as done if the service has it, even if the answer is lost', async () => {
  // The deletion reaches the service and only the answer is lost, so neither a restored message
  // nor an error dialog would be right.
  service.fault({ path: paths.revokeMessages, dropReply: true });
  await dispatch(revokeMessage(THIRD));
  expect([find(THIRD)!.status, vi.mocked(alert).mock.calls]).toEqual(['deleted', []]);
});

it('a message with replies that can’t be made a reply keeps them', async () => {
  // Thao's reply goes directly to the service, so the store learns of it only through the refresh
  // that follows.
  await client.sendMessage('thao.test', { cid: 'r', conversationId: CHAT, repliedThreadId: THIRD, text: 'Ừ' });
  await dispatch(refreshMessages({ conversationId: CHAT }));
  const read = () => [selectMessageThreads(getState()).get(CHAT)!.messageIds, rows(THIRD)];
  const before = read();
  // Makes sure that there is a reply to lose; otherwise the comparison at the end would prove
  // nothing.
  expect(before[1]).toHaveLength(1);
  service.fault({ path: paths.addMessageToThread, status: 400 });
  await dispatch(addMessageToThread({ conversationId: CHAT, messageId: THIRD, threadId: 'lan-thao-tin-4' }));
  expect(read()).toEqual(before);
});

// All three changes touch the store before the service answers, so they share one test of how they
// are undone.
it.each([
  ['deleted', paths.revokeMessages, () => revokeMessage(THIRD)],
  [
    'moved to a topic',
    paths.addMessageToTopic,
    () => addMessageToTopic({ conversationId: CHAT, messageIds: [THIRD], topicId: 't' }),
  ],
  [
    'made a reply',
    paths.addMessageToThread,
    () => addMessageToThread({ conversationId: CHAT, messageId: THIRD, threadId: 'lan-thao-tin-4' }),
  ],
])('a message that can’t be %s is restored, and an error is shown', async (_what, path, change) => {
  // Taken before the change, as the state that has to come back.
  const [message, listed] = [find(THIRD), rows(CHAT)];
  service.fault({ path, status: 400 });
  // Not awaited yet, because the next line checks that the change shows before the service has
  // refused it.
  const changing = dispatch(change());
  expect(find(THIRD)).not.toEqual(message);
  await changing;
  // The topic and the other thread must be empty again too, not just the message restored.
  expect([find(THIRD), rows(CHAT), rows('t'), rows('lan-thao-tin-4')]).toEqual([message, listed, [], []]);
  expect(alert).toHaveBeenCalledOnce();
});
