/*
 * Sends messages through the real store to a service started for the tests, and compares two
 * views: what the sender's store shows and what the other person in the chat can load. A typical
 * test first sets a fault or starts recording requests, then sends without awaiting, looks at the
 * state in between, and finally awaits the promise to check the outcome. Faults and recordings
 * have to be in place before the send, because a message is shown and put on its way at once. The
 * store and the service are shared by the tests, so messages in the store are removed before each
 * one. Restarts are played by a second store that gets the stored form state of the first.
 */
import { omit } from 'es-toolkit';
import * as files from 'platform/files';
import { startServiceForLan } from 'service/testing';
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest';
import { deleteMessages, updateMessages, updateTopics } from 'zelto-app-base/chat/actions';
import { getConversationList } from 'zelto-app-base/chat/conversations/operations';
import { getThreadId } from 'zelto-app-base/chat/messages/model/place';
import { refreshMessages } from 'zelto-app-base/chat/messages/paging';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { getChatFormId } from 'zelto-app-base/forms/selectors';
import { changeValues } from 'zelto-app-base/forms/state';
import { setConfigs } from 'zelto-app-base/model/configs';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import type { ChatMessage, ChatMessageWire } from 'zelto-app-base/model/records';
import { getMessages } from 'zelto-app-base/service-client/chat';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { RESTORE } from 'zelto-app-base/store/reducer';
import { createStore, store } from 'zelto-app-base/store/store';
import type { AppStore } from 'zelto-app-base/store/types';
import { onNotifyReactMessage, revokeMessage } from './changes';
import { resendMessage, resumeUnsentMessages, sendMedias, sendMessage, sendSticker } from './operations';
import { selectDiscussedTopicId, selectTargetId } from './selectors';
import { type ChatMessagePlace, selectUnsentMessages } from './unsent';

// With `spy: true` the real functions still run and are merely wrapped, so the files written below
// do exist and can be uploaded and deleted.
vi.mock('platform/files', { spy: true });

const service = await startServiceForLan();
const { dispatch, getState } = store;
/**
 * The chat between the two test users. Messages whose ids begin with this id were there before a
 * test, which is how `arrived` tells them from new ones.
 */
const CHAT = 'lan-minh';

beforeEach(() => {
  setConfigs({ mediaBaseUrl: service.url });
  // Without this, `shown()[0]` could be a message of the previous test. It also means that a reply
  // target may be unknown to the store and has to be loaded first.
  dispatch(deleteMessages([...selectMessages(getState()).keys()]));
});

// Done after a test rather than at its end, so that a failing test with fake timers can't leave
// the next ones waiting for timeouts that never fire.
afterEach(() => vi.useRealTimers());

/**
 * The promise settles when the delivery is over, but the message is in the store as soon as this
 * returns. `fields` comes last, so it can replace the chat or add a reply target, topic or source.
 */
const say = (text: string, fields = {}) => dispatch(sendMessage({ conversationId: CHAT, text, ...fields }));

/** The messages as the user sees them, oldest first. */
function shown({ getState: read }: AppStore = store, threadId = CHAT): ChatMessage[] {
  // With the id of the chat this gives its main list, with the id of a message the replies below
  // it. A thread that doesn't exist gives an empty list.
  const rows = selectMessageThreads(read()).get(threadId)?.messageIds ?? [];
  // The rows are kept newest first. `map` has made a new array, so reversing it in place doesn't
  // touch the store.
  return rows.map(({ id }) => selectMessages(read()).get(id)!).reverse();
}

/**
 * A message with files has no text and therefore reads `undefined: sent` in the expectations
 * below.
 */
const summary = (messages = shown()) => messages.map(({ text, status }) => `${text}: ${status}`);

/** The messages as others receive them, oldest first. */
async function arrived(): Promise<ChatMessageWire[]> {
  // Loaded with the other user's token and straight from the service, so nothing that exists just
  // in the sender's store can slip in.
  const page = await getMessages('minh.test', { threadId: CHAT, size: 50 });
  const isNew = ({ id }: ChatMessageWire) => !id.startsWith(CHAT);
  return page!.messages!.filter(isNew).reverse();
}

const arrivedTexts = async () => (await arrived()).map(({ text }) => text);

test('a message shows at once and is replaced by the service’s copy', async () => {
  const sending = say('Ăn cơm chưa?', { source: { type: 'feed', id: 'p' } });
  // Read before awaiting, so this is the local copy. Its id doubles as the `cid` by which the
  // service's copy is recognised later.
  const [local] = shown();
  expect(local).toMatchObject({ text: 'Ăn cơm chưa?', status: 'sending', ownerId: 'lan', cid: local!.id });
  expect(selectUnsentMessages(getState())).toHaveLength(1);
  await sending;
  const [message] = await arrived();
  // The id is now the one given by the service: `replaceMessage` has put the sent message in the
  // place of the local one, so there is a single row.
  expect(shown()).toMatchObject([{ id: message!.id, status: 'sent' }]);
  expect(message!.source).toEqual({ type: 'feed', id: 'p' });
  expect(selectUnsentMessages(getState())).toEqual([]);
});

test('messages arrive in the order they were written, even if one is delayed on the network', async () => {
  const sent = service.record(paths.sendMessage);
  // Holds up the first request. If the three were sent side by side, 'Hai' and 'Ba' would overtake
  // 'Một'; `takeTurn` makes them wait for it.
  service.fault({ path: paths.sendMessage, delayMs: 150 });
  const sending = ['Một', 'Hai', 'Ba'].map((text) => say(text));
  await vi.waitFor(() => expect(sent).toHaveLength(1));
  // only messages left from an earlier run of the app are sent again
  await dispatch(resumeUnsentMessages());
  await Promise.all(sending);
  // Three requests for three messages: resuming while they were still under way has started none a
  // second time.
  expect(sent).toHaveLength(3);
  expect(await arrivedTexts()).toEqual(['Một', 'Hai', 'Ba']);
  expect(summary()).toEqual(['Một: sent', 'Hai: sent', 'Ba: sent']);
});

describe('a message that failed', () => {
  // The message fails whether the service refuses it, never gets it, stores it but the answer is
  // lost, or answers without an id. In the last case `send` finds no `reply.id` and treats the
  // answer as a failure.
  it.each([{ status: 500 }, { drop: true }, { dropReply: true }, { body: {} }])(
    'is sent again unchanged after %j, and arrives only once',
    async (fault) => {
      const text = 'Coi https://a.vn rồi https://b.vn nha';
      service.fault({ path: paths.sendMessage, ...fault });
      await say(text, { topicId: 'chu-de' });
      const [{ id, status }] = shown() as [ChatMessage];
      expect(status).toBe('fail');
      // The composer moves on to another topic between the two attempts. The second request must
      // still carry the topic the message was written in, not the one selected now.
      dispatch(changeValues(getChatFormId(CHAT), { discussingTopicId: 'khac' }));
      const sent = service.record(paths.sendMessage);
      await dispatch(resendMessage({ messageId: id }));
      // The `cid` is the same as in the first attempt. It lets the service recognise a message it
      // has already stored, so the text arrives once even after `dropReply`.
      expect(sent).toMatchObject([{ cid: id, text, topicId: 'chu-de' }]);
      expect(shown()).toMatchObject([{ status: 'sent' }]);
      expect(await arrivedTexts()).toEqual([text]);
    },
  );

  it('fails after 30 seconds without an answer, lets the next one go only then, and still counts as sent later', async () => {
    // Only these two functions are faked, so that requests to the service still run. `vi.waitFor`
    // also moves the fake clock a little with each check, so the steps below keep a second of
    // distance from the limit.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    let answer = () => {};
    const lateUntil = new Promise<void>((resolve) => (answer = resolve));
    // `lateUntil` holds back the answer but not the message. It is needed twice, because after 5
    // seconds `sendAgainIfLate` asks a second time and that answer would otherwise settle the
    // message.
    service.fault({ path: paths.sendMessage, lateUntil, times: 2 });
    const asked = service.record(paths.sendMessage);
    const sending = say('Chậm');
    const next = say('Sau');
    await vi.waitFor(() => expect(asked).toHaveLength(1));
    await vi.advanceTimersByTimeAsync(5000);
    await vi.waitFor(() => expect(asked).toHaveLength(2));
    await vi.advanceTimersByTimeAsync(24_000);
    // After 5 + 24 = 29 seconds the message has long arrived, but is still shown as being sent,
    // and the next one has not left yet.
    expect([summary(), await arrivedTexts()]).toEqual([['Chậm: sending', 'Sau: sending'], ['Chậm']]);
    await vi.advanceTimersByTimeAsync(1000);
    // Awaiting `sending` here would never end, since it keeps waiting for the late answer. The
    // next message needs just the 30 seconds to pass, after which its turn comes.
    await next;
    expect(summary()).toEqual(['Chậm: fail', 'Sau: sent']);
    answer();
    await sending;
    // The late answer turns the failed message into a sent one, and it stays above the message
    // that overtook its answer.
    expect([summary(), await arrivedTexts()]).toEqual([
      ['Chậm: sent', 'Sau: sent'],
      ['Chậm', 'Sau'],
    ]);
  });

  it('is sent again after five seconds without an answer, before the next one', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    let arrive = () => {};
    // Unlike `lateUntil`, `until` holds the request itself, so the message is not stored until
    // `arrive` is called. The second request, made after 5 seconds, is the one that gets through.
    service.fault({ path: paths.sendMessage, until: new Promise<void>((resolve) => (arrive = resolve)) });
    const asked = service.record(paths.sendMessage);
    const sending = [say('Chậm'), say('Sau')];
    await vi.waitFor(() => expect(asked).toHaveLength(1));
    await vi.advanceTimersByTimeAsync(5000);
    await Promise.all(sending);
    arrive();
    // The three requests are 'Chậm' twice and 'Sau' once. When the held one gets through at last,
    // it must not add a second 'Chậm' or move it below 'Sau'.
    await vi.waitFor(() => expect(asked).toHaveLength(3));
    expect([summary(), await arrivedTexts()]).toEqual([
      ['Chậm: sent', 'Sau: sent'],
      ['Chậm', 'Sau'],
    ]);
  });

  it('ignores failures of earlier attempts, is sent again without waiting for them, and does not return once removed', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    let answer = () => {};
    service.fault({ path: paths.sendMessage, until: new Promise<void>((resolve) => (answer = resolve)), status: 500 });
    const asked = service.record(paths.sendMessage);
    const first = say('Lần nữa');
    await vi.waitFor(() => expect(asked).toHaveLength(1));
    // Jumps past the 30 seconds in one step, so the message is marked as failed while its first
    // request is still held.
    vi.advanceTimersByTime(30_000);
    const [{ id }] = shown() as [ChatMessage];
    await dispatch(resendMessage({ messageId: id }));
    // The first request now ends with status 500, after the message was already sent by the second
    // attempt. This must not mark it as failed again.
    answer();
    await first;
    expect(summary()).toEqual(['Lần nữa: sent']);

    service.fault({ path: paths.sendMessage, delayMs: 50, status: 500 });
    const other = say('Thôi');
    // Takes the message out of the store while its request is running. The failure that follows
    // finds no message that is being sent, so `markFailed` must not bring back a row.
    dispatch(deleteMessages([shown()[1]!.id]));
    await other;
    expect(summary()).toEqual(['Lần nữa: sent']);
  });
});

test('a message that is deleted while being sent is deleted for everyone', async () => {
  service.fault({ path: paths.sendMessage, lateMs: 50 });
  const sending = say('Lộn người');
  // From here until the answer comes, the service has the message but the app knows just its local
  // id, so it can't yet ask the service to delete it.
  await vi.waitFor(async () => expect(await arrivedTexts()).toEqual(['Lộn người']));
  await dispatch(revokeMessage(shown()[0]!.id));
  await sending;
  expect(shown()).toMatchObject([{ status: 'deleted' }]);
  // Waited for, because `settleMessage` starts the deletion without awaiting it: `sending` can end
  // before the service has carried it out.
  await vi.waitFor(async () => expect(await arrived()).toMatchObject([{ status: 'deleted' }]));
});

test('a message that is deleted before it was sent is not sent', async () => {
  const [loaded, sent] = [service.record(paths.getChatMessageInfo), service.record(paths.sendMessage)];
  // The target is not in the store, so `loadTarget` asks for it before the message is sent. The
  // delay leaves time to delete the message in between, after which `request` no longer finds it
  // and stops.
  service.fault({ path: paths.getChatMessageInfo, delayMs: 50 });
  const sending = say('Lộn người', { targetMessageId: `${CHAT}-tin-1` });
  await vi.waitFor(() => expect(loaded).toHaveLength(1));
  await dispatch(revokeMessage(shown()[0]!.id));
  await sending;
  expect(sent).toEqual([]);
});

test('a message keeps its text if a reaction to it arrives before the answer', async () => {
  service.fault({ path: paths.sendMessage, lateMs: 50 });
  const sending = say('Alo');
  await vi.waitFor(async () => expect(await arrivedTexts()).toEqual(['Alo']));
  const [{ id }] = (await arrived()) as [ChatMessageWire];
  // Stores an entry under the service's id that holds the reaction but no message. `settleMessage`
  // sees that `createdTimeMs` is missing and takes text and owner from the local copy.
  dispatch(onNotifyReactMessage({ id, userId: 'minh', reaction: 'LOVE' }));
  await sending;
  expect(shown()).toMatchObject([{ id, text: 'Alo', ownerId: 'lan', status: 'sent', reactions: { LOVE: 1 } }]);
});

test.each([false, true])(
  'a message that arrived without an answer shows only once after a reload, deleted meanwhile: %s',
  async (isDeleted) => {
    // The message is stored, but the app never learns its id from the answer. The link between the
    // two copies is then the `cid` in the list that is loaded next.
    service.fault({ path: paths.sendMessage, lateMs: 50, dropReply: true });
    const sending = say('Tới rồi');
    if (isDeleted) {
      await vi.waitFor(async () => expect(await arrivedTexts()).toEqual(['Tới rồi']));
      await dispatch(revokeMessage(shown()[0]!.id));
    }
    await sending;
    await dispatch(getConversationList());
    // The status 'delivered' comes from the service's copy. A single entry shows that the local
    // copy was replaced and not kept beside it.
    expect(shown().map(({ status }) => status)).toEqual([isDeleted ? 'deleted' : 'delivered']);
    expect(selectUnsentMessages(getState())).toEqual([]);
    await vi.waitFor(async () => expect(await arrived()).toMatchObject([{ status: isDeleted ? 'deleted' : 'delivered' }]));
  },
);

describe('after the page was closed', () => {
  /** Starts the app again with the stored data. */
  function restart(userId = 'lan'): AppStore {
    // The new store begins without messages. The maps of attempts and turns belong to the delivery
    // module, so both stores share them here, whereas a real restart would empty them.
    const next = createStore();
    next.dispatch(openSession({ token: `${userId}.test`, userId }, false));
    // Going through JSON leaves what storage could hold and cuts the ties to the old store's
    // objects. Nothing but the form state is carried over, so unsent and taken back messages have
    // to be kept in it.
    const { formState } = JSON.parse(JSON.stringify({ formState: getState().formState }));
    next.dispatch({ type: RESTORE, restored: { formState } });
    return next;
  }

  it('a message that was being sent arrives once and in order, whether or not the service had received it', async () => {
    service.fault({ path: paths.sendMessage, lateMs: 200 });
    const asked = service.record(paths.sendMessage);
    const ended = [say('Đang gửi'), say('Còn chờ')];
    await vi.waitFor(() => expect(asked).toHaveLength(1));
    // The copy has to be made before `resetGlobal`, which signs the old store out. From then on
    // `request` finds no token there, so the waiting message is left to the new store.
    const next = restart();
    dispatch(resetGlobal());
    await next.dispatch(resumeUnsentMessages());
    expect(summary(shown(next))).toEqual(['Đang gửi: sent', 'Còn chờ: sent']);
    expect(await arrivedTexts()).toEqual(['Đang gửi', 'Còn chờ']);
    // Lets the old store's deliveries end here, so that they don't run on into the next test.
    await Promise.all(ended);
  });

  it('a failed message that did arrive shows only once after its chat is loaded', async () => {
    service.fault({ path: paths.sendMessage, dropReply: true });
    await say('Tới rồi');
    const next = restart();
    await next.dispatch(resumeUnsentMessages());
    // Resuming shows a message that had already failed, but doesn't send it again by itself.
    expect(summary(shown(next))).toEqual(['Tới rồi: fail']);
    await next.dispatch(refreshMessages({ conversationId: CHAT }));
    // The refresh also brings the older messages of the chat, so just the last row is compared.
    // The next check counts the rows of this message to rule out a second copy further up.
    expect(summary(shown(next)).slice(-1)).toEqual(['Tới rồi: delivered']);
    expect([summary(shown(next)).filter((line) => line.startsWith('Tới')).length, selectUnsentMessages(next.getState())]).toEqual(
      [1, []],
    );
  });

  it('a message that was deleted while being sent stays deleted after it has arrived', async () => {
    // The answer would take 1.5 seconds and is then lost, so the new store can learn the service's
    // id just from the lists it loads.
    service.fault({ path: paths.sendMessage, lateMs: 1500, dropReply: true });
    const sending = say('Lộn người');
    await vi.waitFor(async () => expect(await arrivedTexts()).toEqual(['Lộn người']));
    await dispatch(revokeMessage(shown()[0]!.id));
    const next = restart();
    dispatch(resetGlobal());
    // the first attempt to delete it is lost
    service.fault({ path: paths.revokeMessages, drop: true });
    // The first refresh finds the copy and asks for its deletion, which is lost, so the local id
    // stays among those taken back. The second refresh finds it there and asks again. The message
    // has to look deleted both times, whatever the service answers.
    for (let turn = 0; turn < 2; turn += 1) {
      await next.dispatch(refreshMessages({ conversationId: CHAT }));
      expect(shown(next).at(-1)).toMatchObject({ status: 'deleted' });
    }
    await vi.waitFor(async () => expect(await arrived()).toMatchObject([{ status: 'deleted' }]));
    await sending;
  });

  it('a failed reply is at the end of the chat, even if its message is old', async () => {
    await dispatch(refreshMessages({ conversationId: CHAT }));
    // The oldest message that is loaded. Its thread would stand at the top of the list if the
    // reply had not moved it.
    const { id: targetMessageId } = shown()[0]!;
    service.fault({ path: paths.sendMessage, drop: true });
    await say('Hỏng rồi', { targetMessageId });
    const next = restart();
    await next.dispatch(resumeUnsentMessages());
    await next.dispatch(refreshMessages({ conversationId: CHAT }));
    // Showing the unsent reply moves its thread to the end of the chat. The refresh after it must
    // not put the thread back to the place given by its old message.
    expect(shown(next).at(-1)!.id).toBe(targetMessageId);
    expect(summary(shown(next, targetMessageId))).toEqual(['Hỏng rồi: fail']);
  });

  it('a failed message is shown again and can be sent', async () => {
    service.fault({ path: paths.sendMessage, drop: true });
    await say('Hỏng rồi');
    const next = restart();
    await next.dispatch(resumeUnsentMessages());
    expect(summary(shown(next))).toEqual(['Hỏng rồi: fail']);
    await next.dispatch(resendMessage({ messageId: shown(next)[0]!.id }));
    expect(await arrivedTexts()).toEqual(['Hỏng rồi']);
  });
});

test.each([false, true])('the next user gets no answers and sends none of the waiting messages, guest: %s', async (isGuest) => {
  service.fault({ path: paths.sendMessage, lateMs: 1000 });
  const sending = [say('Riêng tư'), say('Còn chờ')];
  // At this point the first message waits for its answer and the second for its turn.
  await vi.waitFor(async () => expect(await arrivedTexts()).toEqual(['Riêng tư']));
  // Starts after the first request, so the empty list below means that the second message was not
  // sent in the name of the new user.
  const sent = service.record(paths.sendMessage);
  dispatch(openSession({ token: 'hoa.test', userId: 'hoa' }, isGuest));
  await Promise.all(sending);
  expect(sent).toEqual([]);
  // Neither the late answer nor a failure may add rows once `watchUser` reports another user.
  expect(selectMessages(getState()).size).toBe(0);
});

describe('a message gets the thread and topic of the message it replies to', () => {
  // Covers the places a target can have: the start of a thread with a topic, a reply in it, a
  // message without a topic, a deleted one, and a reply whose thread start is deleted. The last
  // counts as deleted too.
  const messages: ChatMessageWire[] = [
    { id: 'root', conversationId: CHAT, topicId: 't1', ownerId: 'minh' },
    { id: 'reply', conversationId: CHAT, topicId: 't1', repliedThreadId: 'root', ownerId: 'minh' },
    { id: 'plain', conversationId: CHAT, ownerId: 'minh' },
    { id: 'deleted', conversationId: CHAT, ownerId: 'minh', status: 'deleted' },
    { id: 'below', conversationId: CHAT, repliedThreadId: 'deleted', ownerId: 'minh' },
  ];

  interface Case {
    name: string;
    written: Partial<ChatMessagePlace>;
    /**
     * The topic selected in the chat before sending. It is used just when the message has neither
     * a topic nor a thread of its own.
     */
    discussed?: string;
    sent: object;
    /** The reply target and topic that the composer keeps for the next message. */
    next: [targetId?: string, topicId?: string];
  }

  // For 'a reply', the target `reply` belongs to the thread `root`, so the message goes there with
  // topic `t1`, and the composer then answers `root`. For 'a message without a topic', the
  // selected `t2` is not sent, because a reply takes the topic of its thread, but it stays
  // selected for the next message.
  it.each<Case>([
    {
      name: 'a message',
      written: { targetMessageId: 'root' },
      sent: { repliedThreadId: 'root', topicId: 't1' },
      next: ['root', 't1'],
    },
    {
      name: 'a reply',
      written: { targetMessageId: 'reply' },
      sent: { repliedThreadId: 'root', topicId: 't1' },
      next: ['root', 't1'],
    },
    {
      name: 'a reply, on its own page',
      written: { repliedThreadId: 'reply' },
      sent: { repliedThreadId: 'root', topicId: 't1' },
      next: [undefined, 't1'],
    },
    {
      name: 'a message without a topic',
      written: { targetMessageId: 'plain' },
      discussed: 't2',
      sent: { repliedThreadId: 'plain' },
      next: ['plain', 't2'],
    },
    { name: 'no message, in a topic', written: { topicId: 't2' }, sent: { topicId: 't2' }, next: [undefined, 't2'] },
    {
      name: 'no message, while a topic is selected',
      written: {},
      discussed: 't2',
      sent: { topicId: 't2' },
      next: [undefined, 't2'],
    },
    { name: 'no message, after the selected topic was deleted', written: {}, discussed: 'gone', sent: {}, next: [] },
    { name: 'a deleted message', written: { targetMessageId: 'deleted' }, sent: {}, next: [] },
    { name: 'a reply to a deleted message', written: { targetMessageId: 'below' }, sent: {}, next: [] },
    { name: 'an unknown message', written: { targetMessageId: 'gone' }, sent: {}, next: ['gone'] },
  ])('$name', async ({ written, discussed = null, sent, next }) => {
    dispatch(updateMessages(messages));
    // Just `t1` and `t2` exist, which makes `gone` a selected topic that was deleted.
    dispatch(updateTopics({ topics: ['t1', 't2'].map((id) => ({ id, title: id })) }));
    const place = { conversationId: CHAT, ...written };
    // The reply target is kept in the form of the composer, the topic in the form of the chat. On
    // the page of a thread these are two different forms.
    const composerId = getThreadId(place);
    // Set for every case, to null if none is given, so that the topic selected in one case doesn't
    // reach the next.
    dispatch(changeValues(getChatFormId(CHAT), { discussingTopicId: discussed }));
    dispatch(changeValues(getChatFormId(composerId), { targetMessageId: written.targetMessageId }));
    const asked = service.record(paths.sendMessage);
    await say('Ừ', place);
    // The ids differ from run to run, and the text is left out because `nameTarget` may put a
    // mention in front of it. What remains is the thread and topic.
    expect(omit(asked[0] as ChatMessageWire, ['id', 'cid', 'text', 'conversationId', 'targetMessageId'])).toEqual(sent);
    expect([selectTargetId(getState(), composerId), selectDiscussedTopicId(getState(), CHAT)]).toEqual([next[0], next[1]]);
  });

  it('a reply to a message that is still being sent arrives below it', async () => {
    service.fault({ path: paths.sendMessage, lateMs: 60 });
    const first = say('Đi đâu?');
    // The target is a local id that the service doesn't know. The reply has to wait until the
    // first message is settled and then be sent with the new id, as checked below.
    const second = say('Đi Vũng Tàu', { targetMessageId: shown()[0]!.id });
    await Promise.all([first, second]);
    const { id } = (await arrived())[0]!;
    const replies = await getMessages('minh.test', { threadId: id, threadType: 'reply' });
    expect(replies!.messages).toMatchObject([{ text: 'Đi Vũng Tàu', targetMessageId: id }]);
    // The thread is looked up under the service's id, so the shown reply has moved along with its
    // message.
    expect(summary(shown(store, id))).toEqual(['Đi Vũng Tàu: sent']);
  });

  it.each([
    ['the answer', () => Promise.resolve()],
    ['a list', () => dispatch(refreshMessages({ conversationId: CHAT }))],
  ])('a reply that is being written stays with its message when %s brings that message’s id', async (_source, load) => {
    service.fault({ path: paths.sendMessage, lateMs: 100 });
    const sending = say('Đi đâu?');
    dispatch(changeValues(getChatFormId(CHAT), { targetMessageId: shown()[0]!.id }));
    // The message is stored but its answer is still on the way, so in the second case the list is
    // the first to bring the id.
    await vi.waitFor(async () => expect(await arrived()).toHaveLength(1));
    await load();
    await sending;
    expect(selectTargetId(getState(), CHAT)).toBe((await arrived())[0]!.id);
  });

  it('a reply becomes a normal message if its target is deleted while being sent', async () => {
    service.fault({ path: paths.sendMessage, delayMs: 300 });
    dispatch(updateMessages(messages));
    const sending = [say('Trước'), say('Trả lời', { targetMessageId: 'plain' })];
    // The reply is still waiting behind 'Trước' when its target goes. Its place is completed again
    // right before it is sent, so the deletion is noticed.
    dispatch(updateMessages([{ id: 'plain', status: 'deleted' }]));
    const own = () => summary(shown().filter(({ ownerId }) => ownerId === 'lan'));
    // Both are in the main list even before they are sent: with its target deleted, the reply no
    // longer belongs to a thread.
    expect(own()).toEqual(['Trước: sending', 'Trả lời: sending']);
    await Promise.all(sending);
    expect(own()).toEqual(['Trước: sent', 'Trả lời: sent']);
    expect(await arrivedTexts()).toEqual(['Trước', 'Trả lời']);
  });
});

describe('files', () => {
  const pick = async (name: string, fields = {}) => {
    await files.writeFile(`/downloads/${name}`, name);
    return { url: `/downloads/${name}`, provider: 'local', ...fields } as const;
  };

  it('are uploaded first and arrive in the order they were picked', async () => {
    const typing = service.record(paths.notifyConversationTyping);
    // Slows down the first upload, so the second file could be ready earlier and overtake it.
    service.fault({ path: '/media/chunkUpload', delayMs: 150 });
    const note = await pick('note', { type: 'audio', playableDuration: 4000 });
    const photo = await pick('photo.jpg', { type: 'image' });
    const sending = [note, photo].map((medium) => dispatch(sendMedias({ conversationId: CHAT, medias: [medium] })));
    expect(shown()).toMatchObject([{ uploadProgress: 0, attachments: [{ type: 'audio' }] }, { uploadProgress: 0 }]);
    await Promise.all(sending);
    // The duration of 4000 is sent as `timeMs`, and `mediaCode` was added by the upload.
    expect(await arrived()).toMatchObject([
      { attachments: [{ type: 'audio', timeMs: 4000, mediaCode: expect.any(String) }] },
      { attachments: [{ type: 'image' }] },
    ]);
    expect(shown().map(({ status, uploadProgress }) => [status, uploadProgress])).toEqual([
      ['sent', undefined],
      ['sent', undefined],
    ]);
    // sent voice notes are deleted from the phone, other files are kept
    expect(await Promise.all([note, photo].map(({ url }) => files.fileExists(url)))).toEqual([false, true]);
    // Two for each message. They are sorted because the two uploads overlap and their notices can
    // mix.
    const notices = (typing as { status: string }[]).map(({ status }) => status);
    expect(notices.toSorted()).toEqual(['none', 'none', 'uploading', 'uploading']);
  });

  it('delay only the replies to them, which fail and are sent again with them', async () => {
    service.fault({ path: '/media/chunkUpload', delayMs: 800, status: 500 });
    const photo = dispatch(sendMedias({ conversationId: CHAT, medias: [await pick('sea.jpg', { type: 'image' })] }));
    const [{ id }] = shown() as [ChatMessage];
    const answer = say('Đẹp không?', { targetMessageId: id });
    // Written after the reply, yet it can be awaited while the photo is still uploading: the reply
    // gives its turn away until the photo is settled.
    await say('Để hỏi Hoa');
    expect(summary(shown(store, id))).toEqual(['Đẹp không?: sending']);
    await Promise.all([photo, answer]);
    expect([summary(shown(store, id)), await arrivedTexts()]).toEqual([['Đẹp không?: fail'], ['Để hỏi Hoa']]);
    // Sending the reply again has to send its photo first, or the reply would have no thread to go
    // to.
    await dispatch(resendMessage({ messageId: shown(store, id)[0]!.id }));
    // 'Để hỏi Hoa' arrived before, so the photo is the second message.
    const [, sent] = await arrived();
    const replies = await getMessages('minh.test', { threadId: sent!.id, threadType: 'reply' });
    expect([sent!.attachments, replies!.messages]).toMatchObject([[{ type: 'image' }], [{ text: 'Đẹp không?' }]]);
    expect(summary(shown(store, sent!.id))).toEqual(['Đẹp không?: sent']);
  });

  it('turn the replies to them into normal messages when they are taken back', async () => {
    service.fault({ path: '/media/chunkUpload', delayMs: 3000 });
    const photo = dispatch(sendMedias({ conversationId: CHAT, medias: [await pick('me.jpg', { type: 'image' })] }));
    const [{ id }] = shown() as [ChatMessage];
    const answer = say('Ở Đà Lạt', { targetMessageId: id });
    await dispatch(revokeMessage(id));
    await Promise.all([photo, answer]);
    // The reply has moved from the thread of the photo to the main list, and was sent without
    // waiting for the rest of the upload.
    expect(summary()).toEqual(['Ở Đà Lạt: sent']);
    expect(await arrived()).toMatchObject([{ text: 'Ở Đà Lạt' }]);
    expect((await arrived())[0]!.repliedThreadId).toBeUndefined();
  });

  it('of a deleted message stop uploading and delay no other message', async () => {
    let answer = () => {};
    service.fault({ path: '/media/chunkUpload', until: new Promise<void>((resolve) => (answer = resolve)) });
    const asked = service.record('/media/chunkUpload');
    const deleted = dispatch(sendMedias({ conversationId: CHAT, medias: [await pick('wrong.jpg', { type: 'image' })] }));
    await vi.waitFor(() => expect(asked).toHaveLength(1));
    const next = dispatch(sendMedias({ conversationId: CHAT, medias: [await pick('right.jpg', { type: 'image' })] }));
    await dispatch(revokeMessage(shown()[0]!.id));
    // The row is gone instead of being shown as deleted, because the service never received this
    // message.
    expect(shown()).toHaveLength(1);
    // The upload is still held here, so both promises can end just because deleting the message
    // aborted its attempt.
    await Promise.all([deleted, next]);
    answer();
    expect([summary(), (await arrived()).length]).toEqual([['undefined: sent'], 1]);
  });

  it('that failed to upload are uploaded again', async () => {
    service.fault({ path: '/media/chunkUpload', status: 500 });
    await dispatch(sendMedias({ conversationId: CHAT, medias: [await pick('again.jpg', { type: 'image' })] }));
    const [{ id, status }] = shown() as [ChatMessage];
    expect([status, await arrived()]).toEqual(['fail', []]);
    await dispatch(resendMessage({ messageId: id }));
    expect([summary(), (await arrived()).length]).toEqual([['undefined: sent'], 1]);
  });
});

test('a sticker is sent only if it has a picture, and nothing is sent without a session', async () => {
  await dispatch(sendSticker({ conversationId: CHAT, sticker: { url: null } }));
  const [url, stillUrl] = ['gif', 'png'].map((type) => `${service.url}/sticker/001/1.${type}`) as [string, string];
  await dispatch(sendSticker({ conversationId: CHAT, sticker: { url, stillUrl, ratio: 1 } }));
  const attachment = { type: 'sticker', url, coverUrl: stillUrl, ratio: 1 };
  expect(await arrived()).toMatchObject([{ attachments: [attachment] }]);
  dispatch(resetGlobal());
  await say('Ai đó?');
  await dispatch(sendMedias({ conversationId: CHAT, medias: [{ url: '/downloads/a' }] }));
  // The one row is the sticker: signing out keeps the old chat loaded, and the two calls after it
  // have added nothing.
  expect(shown()).toHaveLength(1);
});
