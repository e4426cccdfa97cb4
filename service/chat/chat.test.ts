// @vitest-environment node
import { startService } from 'service/service';
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { setConfigs } from 'zelto-app-base/model/configs';
import { TIME_DAY, TIME_HOUR } from 'zelto-app-base/model/domain';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import * as client from 'zelto-app-base/service-client/chat';
import { blockUsers, changeSettings } from 'zelto-app-base/service-client/people';
import {
  changeConversationPermission,
  getConversationPermissions,
  getConversationRequestList,
  respondConversationPermissionRequest,
} from 'zelto-app-base/service-client/rooms';

/**
 * With port 0, the system picks a free port, so service.url is known only after the start.
 */
const service = await startService({ port: 0 });
afterAll(() => service.close());

// Each test starts from the same initial data. Vitest calls the returned function after the test,
// so a faked clock doesn't reach the next one, even if the test fails.
beforeEach(() => {
  service.reset();
  setConfigs({ serviceUrl: service.url });
  return () => vi.useRealTimers();
});

/**
 * A group with five members, among them lan, who administers it, minh and huy.
 */
const GROUP = 'hoi-me-an';
const token = (userId: string) => `${userId}.test`;
/**
 * What a rejected client call must match when the service refuses a request.
 */
const REFUSED = { status: 400 };

let count = 0;
/**
 * Each message gets a new cid, since one that repeats would be taken for the same message sent
 * again. The fields come last, so a test can set its own cid.
 */
const say = (userId: string, conversationId: string, text: string, fields: object = {}) =>
  client.sendMessage(token(userId), { cid: `message-${(count += 1)}`, conversationId, text, ...fields });

/**
 * The threadId is a conversation by default; with the threadType "reply" it is a message, and with
 * "topic" a topic.
 */
const load = async (userId: string, threadId: string, query: object = {}) =>
  (await client.getMessages(token(userId), { threadId, viewMode: 'tree', size: 10, ...query }))!;

/**
 * Returns undefined if the conversation isn't in the user's list, which the tests below use as the
 * sign that it is hidden.
 */
const find = async (userId: string, id: string, filter?: string) =>
  (await client.getConversationList(token(userId), filter ? [filter] : undefined))!.conversations!.find(
    (conversation) => conversation.id === id,
  );

const texts = (messages?: ChatMessageWire[]) => messages!.map(({ text }) => text);

test('stores a message only once if it is sent again', async () => {
  // The sender and the cid together identify a message: Lan's second attempt returns her first
  // message, while the same cid from Minh makes a new one.
  const first = await say('lan', 'lan-minh', 'Ăn cơm chưa?', { cid: 'message-a' });
  expect(await say('lan', 'lan-minh', 'Ăn cơm chưa?', { cid: 'message-a' })).toEqual(first);
  const other = await say('minh', 'lan-minh', 'Rồi', { cid: 'message-a' });
  expect(other.id).not.toBe(first.id);
  expect(texts((await load('minh', 'lan-minh', { size: 3 })).messages).slice(0, 2)).toEqual(['Rồi', 'Ăn cơm chưa?']);
});

test('pages through a conversation without repeats, with the latest replies first', async () => {
  const seen: ChatMessageWire[] = [];
  // Undefined asks for the first page, and an empty token after the last page ends the loop.
  let prevToken: string | null | undefined;
  do {
    const page: Awaited<ReturnType<typeof load>> = await load('minh', GROUP, { prevToken });
    seen.push(...page.messages!);
    prevToken = page.prevToken;
    // the next page must be found even if its reader has deleted the last message of this one
    if (prevToken) await client.revokeMessages(token('minh'), { ids: [prevToken] });
  } while (prevToken);
  // A message that came twice would make the set smaller than the list. More than 30 messages in
  // pages of 10 mean that at least four pages were joined.
  expect(new Set(seen.map(({ id }) => id)).size).toBe(seen.length);
  expect(seen.length).toBeGreaterThan(30);

  // The reply lifts an older message to the top of the group, because threads are ordered by their
  // latest reply.
  await say('huy', GROUP, 'Bún mắm!', { repliedThreadId: 'tuan-nay-an-gi' });
  const [root] = (await load('lan', GROUP)).messages!;
  expect(root).toMatchObject({ id: 'tuan-nay-an-gi', thread: { messageCount: 4, unseenCount: 1 } });
  // The page contains only the two latest of the four replies, newest first. The token of the
  // thread leads to the other two, after which it is null.
  expect(texts(root!.thread!.messages)).toEqual(['Bún mắm!', 'Gì cũng được, miễn có chè sau đó']);
  const { prevToken: older } = root!.thread!;
  const replies = await load('lan', 'tuan-nay-an-gi', { threadType: 'reply', prevToken: older });
  expect([texts(replies.messages), replies.prevToken]).toEqual([['Lẩu cá đuối', 'Bún bò!'], null]);
  const topic = await load('lan', 'chu-de-gop-tien', { threadType: 'topic' });
  expect(topic.messages!.every(({ topicId }) => topicId === 'chu-de-gop-tien')).toBe(true);
});

test('counts the messages of others as unseen until one of them or a later one has been seen', async () => {
  // Lan has two unseen messages in the group from the start. Minh's message and Huy's reply make
  // it 4, while her own isn't counted and doesn't mark the earlier ones as seen. The mention has a
  // count of its own: the message and its reply, so 2.
  const { id: first } = await say('minh', GROUP, `${encodePeopleTag({ id: 'lan' })} nhớ mang dù`);
  await say('lan', GROUP, 'Ừ');
  await say('huy', GROUP, 'Mưa rồi', { repliedThreadId: first });
  const count = async () => [(await find('lan', GROUP))!.unseenCount, (await find('lan', first, 'mention'))!.unseenCount];
  // two were unseen before
  expect(await count()).toEqual([4, 2]);
  // Seeing a message covers everything before it, so the two older ones are seen as well. Only
  // Huy's reply, which is later, stays unseen in both counts.
  await client.changeMessageStatus(token('lan'), { ids: [first], status: 'seen' });
  expect(await count()).toEqual([1, 1]);
  const detail = await client.getChatMessageInfo(token('minh'), { id: first });
  // Of the five members, Minh as the sender and Lan have seen it, which leaves three. Huy gets
  // "delivered" for the same message, because readers are told only about themselves.
  expect(detail).toMatchObject({ status: 'seen', memberSeenCount: 2, totalPendingMemberSeen: 3 });
  expect((await client.getChatMessageInfo(token('huy'), { id: first })).status).toBe('delivered');
});

test('adds a reply to the thread in which its message is now', async () => {
  // The second message moves into the thread of the first. Whatever is then attached to the
  // second, as a reply or by moving it, must end up in the thread of the first too, since threads
  // aren't nested.
  const [first, second] = [await say('lan', GROUP, 'Đi đâu?'), await say('lan', GROUP, 'Mấy giờ?')];
  await client.addMessageToThread(token('lan'), { ids: [second.id], threadId: first.id });
  await say('minh', GROUP, 'Bảy giờ', { repliedThreadId: second.id });
  const third = await say('huy', GROUP, 'Sớm quá');
  await client.addMessageToThread(token('huy'), { ids: [third.id], threadId: second.id });
  const replies = await load('lan', first.id, { threadType: 'reply' });
  expect(texts(replies.messages)).toEqual(['Sớm quá', 'Bảy giờ', 'Mấy giờ?']);
});

test('shows a deleted mention again after the next reply to it', async () => {
  // A mention has the id of its message, so deleting that id hides the mention for Lan but leaves
  // the group in her list. The reply is later than the deletion and brings the mention back.
  const { id } = await say('minh', GROUP, `${encodePeopleTag({ id: 'lan' })} nhớ mang dù`);
  const isListed = async () => Boolean(await find('lan', id, 'mention'));
  await client.deleteConversations(token('lan'), [id]);
  expect([await isListed(), Boolean(await find('lan', GROUP))]).toEqual([false, true]);
  await say('huy', GROUP, 'Mưa rồi', { repliedThreadId: id });
  expect(await isListed()).toBe(true);
});

test('deletes a message after a day, but not in a topic', async () => {
  const { id: root } = await say('lan', 'lan-minh', 'Mai đi đâu?');
  await say('lan', GROUP, 'Góp tiếp nha', { topicId: 'chu-de-gop-tien' });
  // Only Date is faked, so the timers that requests may need go on running. The service runs in
  // this process and therefore sees the same shifted time.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 20 * TIME_HOUR });
  await say('minh', 'lan-minh', 'Vũng Tàu', { repliedThreadId: root });
  // Now 25 hours after the first message, but only 5 after its reply, which keeps the whole thread
  // alive.
  vi.setSystemTime(Date.now() + 5 * TIME_HOUR);
  expect(texts((await load('lan', 'lan-minh')).messages)).toEqual(['Mai đi đâu?']);
  // The reply is now 29 hours old, so the thread is gone. The message in the topic is 49 hours old
  // and still there.
  vi.setSystemTime(Date.now() + TIME_DAY);
  expect((await load('lan', 'lan-minh')).messages).toEqual([]);
  expect(texts((await load('lan', GROUP)).messages)[0]).toBe('Góp tiếp nha');
});

describe('refuses messages', () => {
  test('between people if one has blocked the other', async () => {
    // One block works in both directions: neither of the two can write to the other.
    await blockUsers(token('lan'), { ids: ['minh'] });
    await expect(say('minh', 'lan-minh', 'Alo?')).rejects.toMatchObject(REFUSED);
    await expect(say('lan', 'lan-minh', 'Alo?')).rejects.toMatchObject(REFUSED);
    // The chat disappears for the one who was blocked. The one who blocked can still find it, but
    // has nothing unseen in it.
    expect(await find('minh', 'lan-minh')).toBeUndefined();
    expect((await find('lan', 'lan-minh'))!.unseenCount).toBe(0);
    // Inviting must not be a way around the block: without Lan, nobody is left to invite.
    await expect(client.inviteConversation(token('minh'), { id: null, userIds: ['lan'] })).rejects.toMatchObject(REFUSED);
  });

  test('of people who were removed, which only some members can do', async () => {
    const remove = (userId: string) => client.removeChatGroupMembers(token(userId), { id: GROUP, userIds: ['huy'] });
    await expect(remove('minh')).rejects.toMatchObject(REFUSED);
    // Lan may remove Huy as administrator, which leaves four of the five members. From then on Huy
    // can neither write, nor read, nor find the group.
    expect((await remove('lan'))!.noMembers).toBe(4);
    await expect(say('huy', GROUP, 'Ơ kìa')).rejects.toMatchObject(REFUSED);
    await expect(load('huy', GROUP)).rejects.toMatchObject(REFUSED);
    expect(await find('huy', GROUP)).toBeUndefined();
  });

  test('of people who were muted in a room, until a manager allows them to write', async () => {
    // Nam may write text in this room from the start, but not send photos.
    const photo = { attachments: [{ type: 'image', mediaCode: 'pho' }] };
    await expect(say('nam', 'sanh-chinh', '', photo)).rejects.toMatchObject(REFUSED);
    await say('nam', 'sanh-chinh', 'Chào cả nhà');
    // The request concerns Nam's photos, as the same photo passes once Hoa has agreed. Lan doesn't
    // manage this room, so her answer is refused and must leave the request open for Hoa.
    const [asked] = await getConversationRequestList(token('hoa'), { id: 'sanh-chinh' });
    const answer = { ids: [asked!.id], status: 'authorized' as const };
    await expect(respondConversationPermissionRequest(token('lan'), answer)).rejects.toMatchObject(REFUSED);
    await respondConversationPermissionRequest(token('hoa'), answer);
    await say('nam', 'sanh-chinh', '', photo);

    // Each permission stands alone: taking away text leaves the photos that were just allowed.
    const silence = { id: 'sanh-chinh', userId: 'nam', permissions: { room_send_text: 'denied' } } as const;
    await changeConversationPermission(token('quan'), silence);
    await expect(say('nam', 'sanh-chinh', 'Hả?')).rejects.toMatchObject(REFUSED);
    const permissions = await getConversationPermissions(token('nam'), { id: 'sanh-chinh' });
    expect(permissions).toMatchObject({ room_send_text: 'denied', room_send_photo: 'authorized' });
  });
});

test('delivers a stranger’s message as a request or not at all, until it is answered', async () => {
  // Opens the private chat between two people. A second call must find the same chat instead of
  // making another.
  const open = async (userId: string, otherId: string) =>
    (await client.inviteConversation(token(userId), { id: null, userIds: [otherId] })).id;
  const id = await open('nhi', 'lan');
  expect(await open('nhi', 'lan')).toBe(id);
  // A chat without messages stays invisible to the other person, so opening it bothers nobody.
  expect(await find('lan', id)).toBeUndefined();
  await say('nhi', id, 'Chị ơi');
  expect((await find('lan', id))!.settings!.accepted).toBe(false);
  // Answering counts as accepting, without a call of acceptConversations.
  await say('lan', id, 'Sao em?');
  expect((await find('lan', id))!.settings!.accepted).toBe(true);

  // Once Lan refuses strangers, Long's message is still accepted from him and his chat listed for
  // him, so he isn't told; only Lan doesn't see it. Nhi's chat was accepted before, so her
  // messages still arrive.
  await changeSettings(token('lan'), { chat: { allowStranger: false } });
  const unwanted = await open('long', 'lan');
  await say('long', unwanted, 'Chào bạn');
  expect([await find('lan', unwanted), (await find('long', unwanted))!.id]).toEqual([undefined, unwanted]);
  await say('nhi', id, 'Cho em hỏi');
  expect((await find('lan', id))!.lastMessage!.text).toBe('Cho em hỏi');
});

test('deletes own messages for everyone, those of others only for oneself, and any message if a manager does it', async () => {
  const { id } = await say('minh', GROUP, 'Ủa lộn');
  const top = async (userId: string) => (await load(userId, GROUP)).messages![0];
  // Huy neither wrote the message nor manages the group, so it disappears for him alone. Lan as
  // administrator then deletes it for everyone, which leaves an entry without its text.
  await client.revokeMessages(token('huy'), { ids: [id] });
  expect([(await top('huy'))!.id === id, (await top('lan'))!.text]).toEqual([false, 'Ủa lộn']);
  await client.revokeMessages(token('lan'), { ids: [id] });
  expect(await top('minh')).toMatchObject({ id, status: 'deleted', revokedBy: 'lan' });
  expect((await top('minh'))!.text).toBeUndefined();
  // Only the person who deleted a message can bring it back, so even its sender is refused here.
  // That the text returns shows that the service had kept it.
  await expect(client.recoverMessages(token('minh'), { ids: [id] })).rejects.toMatchObject(REFUSED);
  await client.recoverMessages(token('lan'), { ids: [id] });
  expect((await top('minh'))!.text).toBe('Ủa lộn');

  // In a private chat both people have a manager's permissions, yet Lan can't bring back what Minh
  // deleted.
  const { id: privateId } = await say('minh', 'lan-minh', 'Nhầm chat');
  await client.revokeMessages(token('minh'), { ids: [privateId] });
  await expect(client.recoverMessages(token('lan'), { ids: [privateId] })).rejects.toMatchObject(REFUSED);
});

test('shows a deleted conversation again after the next message, but a dissolved one never', async () => {
  // Deleting hides what was there up to that moment, for Lan only. The next message brings the
  // chat back, but without the older ones.
  await client.deleteConversations(token('lan'), ['lan-minh']);
  expect(await find('lan', 'lan-minh')).toBeUndefined();
  await say('minh', 'lan-minh', 'Còn đó không?');
  expect(texts((await load('lan', 'lan-minh')).messages)).toEqual(['Còn đó không?']);

  await expect(client.dismissConversations(token('minh'), [GROUP])).rejects.toMatchObject(REFUSED);
  // Dissolving removes the group for everyone, so afterwards there is nothing to write to.
  await client.dismissConversations(token('lan'), [GROUP]);
  expect(await find('minh', GROUP)).toBeUndefined();
  await expect(say('minh', GROUP, 'Ơ')).rejects.toMatchObject(REFUSED);
});
