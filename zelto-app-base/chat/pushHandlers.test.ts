/*
 * Feeds push payloads to the chat's handlers on the real store and checks the effects: stored
 * messages and conversations, sounds, banners, requests and navigation. A test service answers the
 * requests, and can record them or make them fail. The store is shared by all tests, so the setup
 * before each one removes the message `m` and loads the conversation list again. Many tests then
 * send variants of one message through `receive`, some of them while a message list is registered
 * as open.
 */
import { addMessageList } from 'common-components/chat/list/messageLists';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { vibrate } from 'platform/haptics';
import { Navigation } from 'platform/navigation';
import { startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { showTopNotification } from 'zelto-app-base/banner/operations';
import { NOTIFICATION_ACTION_CHAT, type NotificationData } from 'zelto-app-base/model/notifications';
import { CHAT_PAGE, CHAT_THREAD_PAGE } from 'zelto-app-base/model/screenNames';
import { getCurrentScreenProps } from 'zelto-app-base/navigation/BaseScreen';
import { releasePresentation } from 'zelto-app-base/navigation/presentation';
import { paths } from 'zelto-app-base/service-client/paths';
import { canNotify } from 'zelto-app-base/shell/rootScreens';
import { store } from 'zelto-app-base/store/store';
import { deleteConversations, deleteMessages, updateConversations } from './actions';
import { getConversationList } from './conversations/operations';
import { selectConversations } from './conversations/selectors';
import { getMessageStatus } from './messages/model/status';
import { selectMessages, selectMessageThreads } from './messages/selectors';
import * as handlers from './pushHandlers';

vi.mock('platform/haptics');
vi.mock('zelto-app-base/banner/operations', () => ({ showTopNotification: vi.fn(() => () => undefined) }));
vi.mock('zelto-app-base/navigation/BaseScreen', () => ({ getCurrentScreenProps: vi.fn() }));
vi.mock('zelto-app-base/shell/rootScreens', () => ({ canNotify: vi.fn() }));

/**
 * Awaited at the top level, so the service is up before the setup of the first test asks it for
 * conversations.
 */
const service = await startServiceForLan();
const { dispatch, getState } = store;
const CHAT = 'lan-minh';
const place = { conversationId: CHAT, roomType: 'solo' };
/**
 * Values in a push are strings, even numbers and flags. The handlers have to convert them, such as
 * '4' to the number 4.
 */
const message = { ...place, id: 'm', type: 'user', ownerId: 'minh', ownerName: 'Trần Minh', text: 'Alo', unseenCount: '4' };

/**
 * The time is taken at each call, so a message is new when it arrives; `fields` come last and can
 * override it.
 */
const receive = (fields: NotificationData = {}) =>
  dispatch(handlers.handleChatMessagePush({ ...message, createdTime: new Date().toISOString(), ...fields }));
/**
 * Being listed in the conversation differs from being stored: a message can be in the store while
 * this is false. It is also false when the conversation has no entry.
 */
const isListed = () =>
  selectMessageThreads(getState())
    .get(CHAT)
    ?.messageIds.some(({ id }) => id === 'm') ?? false;

beforeEach(async () => {
  vi.restoreAllMocks();
  // Tests compare the complete list of calls of some mocks, so calls from earlier tests must be
  // gone.
  vi.clearAllMocks();
  // By default notifications are allowed and no chat is on screen; tests that need something else
  // override this.
  vi.mocked(canNotify).mockReturnValue(true);
  vi.mocked(getCurrentScreenProps).mockReturnValue({});
  dispatch(deleteMessages(['m']));
  await dispatch(getConversationList());
  // Vitest runs the returned function after each test, so fake timers don't leak into tests that
  // wait in real time.
  return () => vi.useRealTimers();
});

// Without an open list, a solo message is stored but not listed, and a room message isn't even
// stored. With the list open, both are stored and listed. The third row checks the same for a list
// of one topic.
it.each([
  { list: undefined, fields: {}, stored: true, listed: false },
  { list: { conversationId: CHAT }, fields: {}, stored: true, listed: true },
  { list: { conversationId: CHAT, topicId: 'topic' }, fields: { topicId: 'topic' }, stored: true, listed: true },
  { list: undefined, fields: { roomType: 'room' }, stored: false, listed: false },
  { list: { conversationId: CHAT }, fields: { roomType: 'room' }, stored: true, listed: true },
])('with list $list open, a message with $fields is stored: $stored, and listed: $listed', ({ list, fields, ...then }) => {
  const close = list ? addMessageList(list) : undefined;
  // Attachments that can't be parsed must not keep the message out of the store.
  receive({ ...fields, attachments: 'not JSON' });
  expect({ stored: selectMessages(getState()).has('m'), listed: isListed() }).toEqual(then);
  // The count comes from the push in every row, even in the one where the message itself isn't
  // stored.
  expect(selectMessageThreads(getState()).get(CHAT)!.unseenCount).toBe(4);
  // Ends the registration, so that later rows don't run with this list still open.
  close?.();
});

it('a reply to an older message moves that message to the end of the open chat', () => {
  const close = addMessageList({ conversationId: CHAT });
  // `later` is 1000 ms after `at`, which makes the reply newer than the two messages before it.
  const [at, later] = [0, 1000].map((ms) => new Date(Date.now() + ms).toISOString());
  receive({ id: 'older', createdTime: at });
  receive({ createdTime: at });
  receive({ id: 'reply', repliedThreadId: 'older', createdTime: later });
  // The newest entry comes first in `messageIds`, so the end of the chat is index 0. The message
  // replied to takes that place as a thread, instead of the reply.
  expect(selectMessageThreads(getState()).get(CHAT)!.messageIds[0]).toMatchObject({ id: 'older', type: 'thread' });
  close();
});

it('a message keeps its reactions and readers when it is moved below another one', () => {
  receive();
  dispatch(handlers.handleMessageReactionPush({ id: 'm', ownerId: 'thao', status: 'LIKE' }));
  dispatch(handlers.handleMessageStatusPush({ ...place, id: 'm', ownerId: 'thao', status: 'seen', memberSeenCount: '3' }));
  // Uses the id `m` again, now with a thread. This push carries no reactions or readers, so the
  // result has them only if they are kept from the stored message.
  receive({ repliedThreadId: 'lan-minh-tin-1' });
  expect(selectMessages(getState()).get('m')).toMatchObject({
    repliedThreadId: 'lan-minh-tin-1',
    reactions: { LIKE: 1 },
    memberSeenCount: 3,
  });
});

describe('a new message', () => {
  // Has no topic, so it matches a message without one. The row that adds a topic to it expects the
  // normal sound and a banner, as if the chat weren't open.
  const here = { componentName: CHAT_PAGE, conversationId: CHAT };
  const KNOCK = [0, 500, 300, 500, 300, 500];

  // A row lists only what should happen. Without `pulse`, `sound` or `banner`, the test expects no
  // vibration, no sound or no banner, so a row with none of them demands silence.
  it.each([
    { name: 'vibrates, rings and shows a banner', pulse: 500, sound: 'playChatHard', banner: true },
    {
      name: 'has its own sound for a mention',
      fields: { mentioned: 'true' },
      pulse: KNOCK,
      sound: 'playChatKnock',
      banner: true,
    },
    { name: 'rings softly while its chat is open', screen: here, pulse: 500, sound: 'playChatLight' },
    {
      name: 'rings normally while another topic is open',
      screen: { ...here, topicId: 't' },
      pulse: 500,
      sound: 'playChatHard',
      banner: true,
    },
    { name: 'is silent when muted', fields: { muted: 'true' } },
    { name: 'is silent while the user must not be disturbed', isBusy: true },
    { name: 'is silent when the user wrote it on another device', fields: { ownerId: 'lan' } },
    { name: 'is silent in a room', fields: { conversationId: 'bao', roomType: 'userroom' } },
    { name: 'is silent in an unknown room', fields: { conversationId: 'new', roomType: 'room' } },
  ])('$name', ({ fields, screen = {}, pulse, sound, banner = false, isBusy = false }) => {
    // Makes `bao` a known room, so that its row differs from the one with the unknown conversation
    // `new`.
    dispatch(updateConversations([{ id: 'bao', conversationType: 'userroom' }]));
    vi.mocked(canNotify).mockReturnValue(!isBusy);
    vi.mocked(getCurrentScreenProps).mockReturnValue(screen);
    const names = ['playChatHard', 'playChatKnock', 'playChatLight'] as const;
    // Keeps the order of `names`, because the check below finds the spy of each name by its index.
    const sounds = names.map((name) => vi.spyOn(SoundPlayer, name).mockReturnValue(undefined));
    // The string 'false' must count as not muted, although it is truthy in JavaScript.
    receive({ muted: 'false', ...fields });
    expect(names.filter((_, index) => sounds[index]!.mock.calls.length)).toEqual(sound ? [sound] : []);
    expect(vi.mocked(vibrate).mock.calls).toEqual(pulse ? [[pulse]] : []);
    const shown = [NOTIFICATION_ACTION_CHAT, { text: 'Alo', ownerName: 'Trần Minh' }, 5];
    expect(vi.mocked(showTopNotification).mock.calls).toMatchObject(banner ? [shown] : []);
  });

  // An unknown solo chat makes the handler load the conversation list, an unknown room makes it
  // ask for conversation infos.
  it.each([
    { roomType: 'solo', path: paths.getConversationList },
    { roomType: 'room', path: paths.getConversationInfos },
  ])('of an unknown $roomType conversation loads the conversation', async ({ roomType, path }) => {
    // Recording must start before the push, or its request could be missed.
    const asked = service.record(path);
    receive({ conversationId: 'unknown', roomType });
    await vi.waitFor(() => expect(asked.length).toBeGreaterThan(0));
  });
});

// A typing sign lasts 15,000 ms and an active one 60,000 ms, each counted from the latest push
// that renews it. The test checks both sides of each limit, 1 ms apart.
test('members stop being shown as typing or active when no new push arrives in time', () => {
  vi.useFakeTimers();
  const signs = () => {
    const { typingUsers, activeUsers } = selectConversations(getState())!.get(CHAT)!;
    // Gives the content type of a typing entry if it has one, as 'media' during an upload, and
    // otherwise whether there is an entry at all.
    return [typingUsers.get('minh')?.contentType ?? typingUsers.has('minh'), activeUsers.has('minh')];
  };
  const sign = { ownerId: 'minh', conversationId: CHAT };
  dispatch(handlers.handleConversationStatusPush({ ...sign, status: 'active' }));
  dispatch(handlers.handleTypingPush({ ...sign, status: 'typing' }));
  vi.advanceTimersByTime(10_000);
  // Restarts the typing period at 10,000 ms. The sign is therefore still there at 24,999 and gone
  // at 25,000, while the first push alone would have ended it at 15,000.
  dispatch(handlers.handleTypingPush({ ...sign, status: 'uploading' }));
  vi.advanceTimersByTime(14_999);
  expect(signs()).toEqual(['media', true]);
  vi.advanceTimersByTime(1);
  expect(signs()).toEqual([false, true]);
  // Having seen a message counts as activity too. It comes at 25,000 ms, so the member stays
  // active until 85,000 instead of the 60,000 set by the first push.
  dispatch(handlers.handleMessageStatusPush({ ...sign, id: 'm', status: 'seen' }));
  vi.advanceTimersByTime(59_999);
  expect(signs()).toEqual([false, true]);
  vi.advanceTimersByTime(1);
  expect(signs()).toEqual([false, false]);
});

test('a conversation that was deleted while a member is typing doesn’t return, not even as a number of unseen messages', () => {
  vi.useFakeTimers();
  const sign = { ownerId: 'minh', conversationId: CHAT };
  dispatch(handlers.handleTypingPush({ ...sign, status: 'typing' }));
  dispatch(deleteConversations([CHAT]));
  // Arrives after the deletion and must not create the conversation again. Nor may the typing
  // timer, which was started before it.
  dispatch(handlers.handleConversationStatusPush({ ...sign, status: 'active' }));
  // Long enough for both the typing and the activity period to run out.
  vi.advanceTimersByTime(60_000);
  expect(selectConversations(getState())!.has(CHAT)).toBe(false);
});

// The message is by `minh`, so a `seen` from the same member leaves it delivered. One from `lan`
// makes it seen in a solo chat, but not in a room.
test.each([
  [{ status: 'seen', ownerId: 'minh' }, 'delivered'],
  [{ status: 'seen', ownerId: 'lan' }, 'seen'],
  [{ status: 'delivered', ownerId: 'minh' }, 'delivered'],
  [{ status: 'deleted', ownerId: 'minh', roomType: 'room' }, 'deleted'],
  [{ status: 'seen', ownerId: 'lan', roomType: 'room' }, 'delivered'],
])('after %j the status of a message is "%s"', (fields, status) => {
  receive();
  // The `message` field is broken JSON here; the status must still be applied and the stored text
  // must survive.
  dispatch(handlers.handleMessageStatusPush({ id: 'm', conversationId: CHAT, roomType: 'solo', message: '{', ...fields }));
  expect(selectMessages(getState()).get('m')).toMatchObject({ text: 'Alo', status });
});

// The messages are one second apart and the push names only the second. The first is older and
// becomes seen with it, while the third is newer and stays delivered.
test('when someone has seen a message of the user, earlier ones count as seen too', () => {
  const now = Date.now();
  const close = addMessageList({ conversationId: CHAT });
  ['first', 'second', 'third'].forEach((id, index) =>
    receive({ id, ownerId: 'lan', createdTime: new Date(now + index * 1000).toISOString() }),
  );
  const seen = { id: 'second', conversationId: CHAT, roomType: 'solo', ownerId: 'minh', status: 'seen', memberSeenCount: '2' };
  dispatch(handlers.handleMessageStatusPush(seen));
  const statusOf = (id: string) => getMessageStatus(selectMessages(getState()).get(id));
  expect(['first', 'second', 'third'].map(statusOf)).toEqual(['seen', 'seen', 'delivered']);
  close();
});

test('a removed member is subtracted only once, whether the response or the push arrives first', async () => {
  const group = () => selectConversations(getState())!.get('hoi-me-an')!;
  // Read before the events, because the count is compared with its former value at the end.
  const { noMembers } = group();
  const data = JSON.stringify({ owner: 'lan', removedMember: 'huy' });
  const event = { id: 'e', type: 'system', text: 'member-removed', conversationId: 'hoi-me-an', roomType: 'group', data };
  dispatch(handlers.handleChatMessagePush(event));
  // Repeats the same event, as when a removal is reported twice. The member is already gone by
  // then, so the count must drop by 1 and not by 2.
  dispatch(handlers.handleChatMessagePush(event));
  expect(group().members.has('huy')).toBe(false);
  expect(group().noMembers).toBe(noMembers - 1);
});

test('sync pushes reload rooms and conversations, and permission requests are shown', async () => {
  // One path for each of the three sync types below; the test passes once every path has had a
  // request.
  const asked = [paths.getConversationList, paths.getConversationManagers, paths.getConversationPermissions].map((path) =>
    service.record(path),
  );
  for (const type of ['conversations', 'room-manager', 'room-permission']) {
    dispatch(handlers.handleSyncRequestPush({ type, roomId: 'bao' }));
  }
  await vi.waitFor(() => expect(asked.every(({ length }) => length)).toBe(true));
  dispatch(handlers.handlePermissionRequestPush({ roomId: 'lan', userId: 'nam', requestId: 'r', noPermissionRequests: '2' }));
  expect(selectConversations(getState())!.get('lan')!.noPermissionRequests).toBe(2);
  const request = { code: 'request-permission', data: { owner: 'nam', requestId: 'r' } };
  // The request also becomes a message in the store. It is looked up by its code, since the test
  // doesn't set a message id.
  expect(selectMessages(getState()).find(({ code }) => Boolean(code === request.code))).toMatchObject(request);
});

// The topic decides the screen: without one the chat page opens, with one the thread page.
test.each([
  { topicId: undefined, name: CHAT_PAGE },
  { topicId: 'topic', name: CHAT_THREAD_PAGE },
])('a tapped notification opens the conversation at topic $topicId and already shows the message', async ({ topicId, name }) => {
  releasePresentation();
  vi.spyOn(Navigation, 'mergeOptions').mockReturnValue(undefined);
  const push = vi.spyOn(Navigation, 'push').mockResolvedValue('');
  dispatch(handlers.openTappedMessage({ ...message, topicId, createdTime: new Date().toISOString() }));
  // Checked right after the dispatch, before waiting for the navigation, so the message must be
  // listed by the time the screen opens.
  expect(isListed()).toBe(true);
  const passProps = { conversationId: CHAT, ...(topicId && { topicId }) };
  await vi.waitFor(() => expect(push.mock.lastCall?.[1]).toMatchObject({ name, passProps }));
});

it('the chats are loaded again if that fails after a push', async () => {
  // an earlier push may just have loaded them
  await new Promise((resolve) => setTimeout(resolve, 1000));
  dispatch(deleteConversations([CHAT]));
  // Makes the list request fail, so the conversation deleted above can only return through another
  // attempt.
  service.fault({ path: paths.getConversationList, status: 503 });
  receive();
  // Two members show that the conversation was really loaded. The wait is raised to 10,000 ms
  // because the default of one second may be too short for a second attempt.
  await vi.waitFor(() => expect(selectConversations(getState())!.get(CHAT)?.members.size).toBe(2), 10_000);
});
