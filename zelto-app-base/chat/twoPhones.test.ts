/*
 * Runs the chat code of several phones against one local service. Each phone is a store of its
 * own, and the service's push stream is fed into that store through handlePushData. A test acts
 * through a phone's dispatch, or through the client with a user's token, and then polls the other
 * stores with vi.waitFor, because a push may arrive later than the answer to the request that
 * caused it. The service and the registered message lists are shared by the whole process, so the
 * service is reset before each test and a test closes the lists it has added.
 */
import { startService } from 'service/service';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { addMessageList } from 'common-components/chat/list/messageLists';
import { setConfigs } from 'zelto-app-base/model/configs';
import type { ChatMessage } from 'zelto-app-base/model/records';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { handlePushData } from 'zelto-app-base/push/dispatch';
import * as client from 'zelto-app-base/service-client/chat';
import { addNotificationToken } from 'zelto-app-base/service-client/notifications';
import { paths } from 'zelto-app-base/service-client/paths';
import { getConversationRequestList, respondConversationPermissionRequest } from 'zelto-app-base/service-client/rooms';
import { openSession } from 'zelto-app-base/session/state';
import { createStore } from 'zelto-app-base/store/store';
import { updateConversations } from './actions';
import { removeChatGroupMembers } from './conversations/members';
import { dismissConversations, getConversationList, updateConversationInfo } from './conversations/operations';
import { selectConversations, selectTopics } from './conversations/selectors';
import { createTopic } from './conversations/topics';
import { refreshMessages } from './messages/paging';
import { selectMessages, selectMessageThreads } from './messages/selectors';
import { changeConversationStatus, notifyTyping, seenMessage } from './sending/attention';
import { addMessageToThread, reactMessage, revokeMessage } from './sending/changes';
import { sendMessage } from './sending/operations';

// Simulates two people with one phone each, connected only by pushes.

const service = await startService({ port: 0 });
afterAll(() => service.close());

/**
 * The tests create none of these conversations: they expect the service to hold them after a
 * reset.
 */
const CHAT = 'lan-minh';
const GROUP = 'hoi-me-an';
const REQUEST = 'lan-khanh';
const ROOM = 'sanh-chinh';

/**
 * Resolves as soon as the response has begun, so the caller knows that the stream is open before
 * it goes on. Reading continues in the background.
 */
async function listen(token: string, onPush: (data: Record<string, string>) => void): Promise<void> {
  const { body } = await fetch(`${service.url}/push?token=${token}`);
  const reader = body!.getReader();
  const decoder = new TextDecoder();
  // A chunk can end in the middle of an event, so what follows the last blank line is carried over
  // as rest. If a chunk holds event A and half of B, only A is handled now, and the half is put
  // before the next chunk.
  const read = async (rest = ''): Promise<void> => {
    const { value, done } = await reader.read();
    if (done) return;
    // The stream option makes the decoder hold back a character whose bytes are split between two
    // chunks, which can happen with the accented letters in these texts.
    const events = (rest + decoder.decode(value, { stream: true })).split('\n\n');
    for (const event of events.slice(0, -1)) onPush(JSON.parse(event.replace('data: ', '')));
    await read(events.at(-1));
  };
  // Not awaited, since the loop ends only with the stream. The catch keeps a broken connection
  // from becoming an unhandled rejection that would fail the run.
  void read().catch(() => undefined);
}

/**
 * Signs a user in on a new store and returns what the tests need to act on it and read it. Pushes
 * are listened to before the conversations are loaded, so a change made during the loading still
 * arrives.
 */
async function openPhone(userId: string) {
  const { dispatch, getState } = createStore();
  const token = `${userId}.test`;
  dispatch(openSession({ token, userId }, false));
  // Two phones of one user share the session token, so the random part gives each its own push
  // stream.
  const device = `${userId}-${Math.random()}`;
  await addNotificationToken(token, device);
  await listen(device, (data) => dispatch(handlePushData(data)));
  await dispatch(getConversationList());
  // This and the readers below ask the store again on each call, which is what makes them usable
  // inside vi.waitFor.
  const conversation = (id: string) => selectConversations(getState())?.get(id);
  const unseen = (id: string) => selectMessageThreads(getState()).get(id)?.unseenCount;
  const find = (text: string) => selectMessages(getState()).find((message) => message.text === text);
  // The store keeps the newest message first; reversing lets tests compare texts in the order of
  // writing. The id may be that of a conversation or of a message with answers, and an unknown one
  // gives an empty list.
  const list = (id: string): ChatMessage[] => {
    const rows = selectMessageThreads(getState()).get(id)?.messageIds ?? [];
    return rows.map((row) => selectMessages(getState()).get(row.id)!).reverse();
  };
  const say = (conversationId: string, text: string, fields = {}) => dispatch(sendMessage({ conversationId, text, ...fields }));
  return { dispatch, getState, conversation, unseen, find, list, say };
}

beforeEach(() => {
  service.reset();
  setConfigs({ serviceUrl: service.url });
});

test('a private conversation', async () => {
  const [lan, minh] = [await openPhone('lan'), await openPhone('minh')];
  // The registration is kept outside the stores, so without close() at the end it would carry over
  // into the next test.
  const close = addMessageList({ conversationId: CHAT });
  for (const { dispatch } of [lan, minh]) await dispatch(refreshMessages({ conversationId: CHAT }));
  const texts = ({ list }: typeof lan) => list(CHAT).map(({ text }) => text);
  // The service's data leaves Lan one unseen message. Clearing it first makes the 2 expected below
  // count Minh's two messages alone.
  await lan.dispatch(seenMessage(CHAT));

  await minh.dispatch(changeConversationStatus(CHAT, true));
  await minh.dispatch(notifyTyping(CHAT, true));
  // This has to be seen before the typing ends below, because afterwards the state checked here is
  // gone.
  await vi.waitFor(() => {
    expect(lan.conversation(CHAT)!.typingUsers.has('minh')).toBe(true);
    expect(lan.conversation(CHAT)!.activeUsers.has('minh')).toBe(true);
  });
  await minh.dispatch(notifyTyping(CHAT));
  // The second message doesn't wait for the answer to the first, yet Lan must get them in the
  // order of the calls.
  await Promise.all([minh.say(CHAT, 'Lan ơi'), minh.say(CHAT, 'Ăn gì chưa?')]);
  await vi.waitFor(() => expect([texts(lan).slice(-2), lan.unseen(CHAT)]).toEqual([['Lan ơi', 'Ăn gì chưa?'], 2]));
  expect([lan.conversation(CHAT)!.typingUsers.size, minh.unseen(CHAT)]).toEqual([0, 0]);

  await lan.dispatch(seenMessage(CHAT));
  // No waiting here: the count must be 0 once the action is done, without help from a push.
  expect(lan.unseen(CHAT)).toBe(0);
  // The author is counted too, so Minh and Lan make 2.
  await vi.waitFor(() => expect(minh.find('Ăn gì chưa?')).toMatchObject({ status: 'seen', memberSeenCount: 2 }));

  const question = lan.find('Ăn gì chưa?')!;
  await lan.say(CHAT, 'Chưa, đói xỉu', { targetMessageId: question.id });
  await vi.waitFor(() => expect(minh.list(question.id)).toMatchObject([{ text: 'Chưa, đói xỉu', ownerId: 'lan' }]));
  await lan.dispatch(reactMessage({ id: question.id }));
  await vi.waitFor(() => expect(minh.find('Ăn gì chưa?')).toMatchObject({ reactions: { LIKE: 1 }, lastReactUserId: 'lan' }));
  // The like shows in the total on Minh's phone, but must not appear there as a reaction of his
  // own.
  expect(minh.find('Ăn gì chưa?')!.interact?.reactions ?? {}).toEqual({});

  await minh.say(CHAT, 'Bún bò nha');
  const { id: messageId } = minh.find('Bún bò nha')!;
  await minh.dispatch(addMessageToThread({ conversationId: CHAT, messageId, threadId: question.id }));
  const answers = ['Chưa, đói xỉu', 'Bún bò nha'];
  await vi.waitFor(() => expect(lan.list(question.id).map(({ text }) => text)).toEqual(answers));

  await minh.dispatch(revokeMessage(minh.find('Lan ơi')!.id));
  await vi.waitFor(() => expect(lan.find('Lan ơi')).toMatchObject({ status: 'deleted', revokedBy: 'minh' }));
  // Comparing ids also checks that a message has the same id on the phone that sent it as on the
  // one that got it by push.
  expect(lan.list(CHAT).map(({ id }) => id)).toEqual(minh.list(CHAT).map(({ id }) => id));
  close();
});

test('a message without an answer is confirmed by its push, and shows once on all phones of its author', async () => {
  const [lan, tablet] = [await openPhone('lan'), await openPhone('lan')];
  const close = addMessageList({ conversationId: CHAT });
  service.fault({ path: paths.sendMessage, dropReply: true });
  await lan.say(CHAT, 'Tới chưa?');
  for (const { list } of [lan, tablet]) {
    // The array must match in length too. On the sending phone, the message written there and the
    // one from the push have to become a single row.
    await vi.waitFor(() =>
      expect(list(CHAT).filter(({ text }) => text === 'Tới chưa?')).toMatchObject([{ status: 'delivered' }]),
    );
  }
  // This is the message that was unseen from the start. One's own message adds nothing, not even
  // on the phone that didn't send it.
  expect([lan.unseen(CHAT), tablet.unseen(CHAT)]).toEqual([1, 1]);
  close();
});

test('changes to conversations on one phone show on the user’s other phone', async () => {
  const lan = await openPhone('lan');
  expect(lan.conversation(REQUEST)!.settings.accepted).toBe(false);
  // The client plays the other phone: it uses Lan's token but doesn't touch this store, so the
  // change can only come in as a push.
  await client.sendMessage('lan.test', { cid: 'message-1', conversationId: REQUEST, text: 'Chào em' });
  await vi.waitFor(() => expect(lan.conversation(REQUEST)!.settings.accepted).toBe(true));
  await client.setMuteConversation('lan.test', { conversationId: REQUEST, mute: -1 });
  await vi.waitFor(() => expect(lan.conversation(REQUEST)!.settings.muteInMs).toBe(-1));
  await client.deleteConversations('lan.test', [CHAT]);
  // A conversation deleted by its user leaves the store, whereas a dismissed group stays with the
  // status "deleted", as the group test shows.
  await vi.waitFor(() => expect(lan.conversation(CHAT)).toBeUndefined());
});

test('a request answered by one manager of a room no longer waits for the others', async () => {
  const quan = await openPhone('quan');
  const [request] = await getConversationRequestList('hoa.test', { id: ROOM });
  // Set by hand, so that the 0 expected below can't simply be the starting value.
  quan.dispatch(updateConversations([{ id: ROOM, roomType: 'room', noPermissionRequests: 1 }]));
  await respondConversationPermissionRequest('hoa.test', { ids: [request!.id], status: 'denied' });
  await vi.waitFor(() => expect(quan.conversation(ROOM)!.noPermissionRequests).toBe(0));
});

test('messages written while a phone was offline show once it is online again', async () => {
  const [lan, minh] = [await openPhone('lan'), await openPhone('minh')];
  const close = addMessageList({ conversationId: CHAT });
  await lan.dispatch(refreshMessages({ conversationId: CHAT }));
  service.cut('lan');
  for (const text of ['Một', 'Hai', 'Ba']) await minh.say(CHAT, text);
  // Proves that the cut works; otherwise ordinary pushes could make the test pass.
  expect(lan.find('Hai')).toBeUndefined();
  // both phones share one process, and with it the notes about earlier pushes
  await vi.waitFor(() => expect(minh.find('Ba')!.status).toBe('delivered'));
  // The function listen doesn't reconnect, so the push that starts the catching up is handed over
  // directly.
  lan.dispatch(handlePushData({ action: 'sync-request', type: 'conversations' }));
  await vi.waitFor(() =>
    expect(
      lan
        .list(CHAT)
        .slice(-3)
        .map(({ text }) => text),
    ).toEqual(['Một', 'Hai', 'Ba']),
  );
  // One message was unseen before, and the three missed ones make it 1 + 3 = 4.
  expect(lan.unseen(CHAT)).toBe(4);
  close();
});

test('a person mentioned in a reply finds it in its thread, with the answers to it', async () => {
  const [lan, minh] = [await openPhone('lan'), await openPhone('minh')];
  const close = addMessageList({ conversationId: GROUP });
  await lan.say(GROUP, 'Ai mua chè?');
  const { id: rootId } = lan.find('Ai mua chè?')!;
  const request = `${encodePeopleTag({ id: 'minh' })} mua nha`;
  await lan.say(GROUP, request, { targetMessageId: rootId });
  const { id } = lan.find(request)!;
  // For the person mentioned, the message becomes a conversation too, under the message's own id.
  await vi.waitFor(() => expect(minh.conversation(id)?.conversationType).toBe('mentionroom'));
  await minh.say(id, 'Dạ', { repliedThreadId: id });
  for (const { list } of [lan, minh]) {
    // Minh answered in the conversation of the mention, but the answer has to join the thread of
    // the root message, next to the request.
    await vi.waitFor(() => expect(list(rootId).map(({ text }) => text)).toEqual([request, 'Dạ']));
    expect(list(GROUP).map((message) => message.id)).not.toContain(id);
  }
  close();
});

test('a deleted message stays deleted when someone has seen it, until it is restored', async () => {
  const [lan, minh] = [await openPhone('lan'), await openPhone('minh')];
  await lan.say(GROUP, 'Nhầm');
  await vi.waitFor(() => expect(minh.find('Nhầm')).toBeDefined());
  const { id } = lan.find('Nhầm')!;
  await lan.dispatch(revokeMessage(id));
  // Comes after the deletion on purpose: the push about it must raise the count to 2 without
  // replacing the status "deleted".
  await minh.dispatch(seenMessage(id));
  await vi.waitFor(() => expect(lan.find('Nhầm')).toMatchObject({ status: 'deleted', memberSeenCount: 2 }));
  await vi.waitFor(() => expect(minh.find('Nhầm')!.status).toBe('deleted'));
  await client.recoverMessages('lan.test', { ids: [id] });
  for (const { find } of [lan, minh]) await vi.waitFor(() => expect(find('Nhầm')!.status).toBe('delivered'));
});

test('a group, its topics, its mentions and its members', async () => {
  const [lan, minh, huy] = [await openPhone('lan'), await openPhone('minh'), await openPhone('huy')];
  await lan.dispatch(updateConversationInfo(GROUP, { title: 'Hội mê chè' }));
  await lan.dispatch(createTopic(GROUP, { title: 'Chè bưởi' }));
  await vi.waitFor(() => {
    expect(minh.conversation(GROUP)!.title).toBe('Hội mê chè');
    const topics = minh.conversation(GROUP)!.topicIds.map((id) => selectTopics(minh.getState())?.get(id)?.title);
    expect(topics.has('Chè bưởi')).toBe(true);
  });

  const request = `${encodePeopleTag({ id: 'minh' })} mua chè nha`;
  await lan.say(GROUP, request);
  await vi.waitFor(() => expect([minh.unseen(GROUP), huy.unseen(GROUP)]).toEqual([1, 1]));
  const { id } = minh.find(request)!;
  await vi.waitFor(() => expect(minh.conversation(id)?.conversationType).toBe('mentionroom'));
  await minh.dispatch(seenMessage(id));
  // Seeing the mention also clears it from the count of the group it was written in.
  await vi.waitFor(() => expect([minh.unseen(GROUP), minh.unseen(id)]).toEqual([0, 0]));
  // "seen" by minh doesn't mean that huy has seen it
  await vi.waitFor(() => expect(selectMessages(huy.getState()).get(id)).toMatchObject({ memberSeenCount: 2 }));
  // Checked only after the count above has arrived, so that Minh's "seen" is known to have been
  // handled on this phone.
  expect([selectMessages(huy.getState()).get(id)!.status, huy.unseen(GROUP)]).toEqual(['delivered', 1]);

  await lan.dispatch(removeChatGroupMembers(GROUP, ['huy']));
  await vi.waitFor(() => expect(huy.conversation(GROUP)?.status).toBe('deleted'));
  await vi.waitFor(() => expect([...minh.conversation(GROUP)!.members.keys()]).not.toContain('huy'));
  await lan.dispatch(dismissConversations([GROUP]));
  await vi.waitFor(() => expect(minh.conversation(GROUP)?.status).toBe('deleted'));
});
