/*
 * Runs the conversation operations with the real store against a test service, signed in as Lan.
 * Each test starts with empty alerts and a freshly loaded list. Faults make chosen requests fail,
 * arrive late or lose their reply, and calls through `client` with another person's token change
 * data behind the store's back. Many checks read the store before awaiting an operation, to see
 * what the user sees before the service answers.
 */
import { type Alert, alert } from 'platform/dialogs';
import { overtake, repeat, startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { changeConversationSettings } from 'zelto-app-base/chat/actions';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { seenMessage } from 'zelto-app-base/chat/sending/attention';
import { blockUsers, unblockUsers } from 'zelto-app-base/people/operations';
import * as client from 'zelto-app-base/service-client/chat';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { alertStrings, sentences } from 'zelto-app-base/strings/app';
import { commonErrors, commonLabels } from 'zelto-app-base/strings/common';
import { isDoneStrangerChatWarning } from 'zelto-app-base/tutorials/selectors';
import { changeGroupAdmins, inviteConversation, removeChatGroupMembers } from './members';
import { unmuteConversation } from './muting';
import * as operations from './operations';
import { selectConversations, selectTopics } from './selectors';
import { createTopic, deleteTopics, getChatTopicInfos, updateTopicInfo } from './topics';

vi.mock('platform/dialogs');

const service = await startServiceForLan();
const { dispatch, getState } = store;

const GROUP = 'hoi-me-an';
const MENTION = 'ao-mua';
const REQUESTS = ['lan-khanh', 'lan-vy'];

/**
 * Collects the dialogs that would have been shown, so that tests can check their text and press
 * their buttons.
 */
let alerts: Alert[];

beforeEach(async () => {
  alerts = [];
  vi.mocked(alert).mockImplementation((shown) => {
    alerts.push(shown);
    // The mock also has to return a function, as the type of `alert` demands.
    return () => undefined;
  });
  await dispatch(operations.getConversationList());
});

/**
 * Reads the current state at each call; a conversation kept from an earlier call would not show
 * later changes.
 */
const find = (id: string) => selectConversations(getState())?.get(id);
const listed = () => [...(selectConversations(getState())?.keys() ?? [])];
const token = (userId: string) => `${userId}.test`;
const reload = () => dispatch(operations.getConversationList());

describe('the list', () => {
  // The expected values come from the test data of the service.
  it('loads conversations with their last messages and unseen counts, and the threads that mention the user', () => {
    expect(find(GROUP)).toMatchObject({ conversationType: 'group', title: 'Hội mê ăn 🍜', _ready: true });
    expect(find(REQUESTS[0]!)!.settings.accepted).toBe(false);
    const threads = selectMessageThreads(getState());
    const last = selectMessages(getState()).get(threads.get(GROUP)!.lastMessageId!);
    expect(last).toMatchObject({ text: 'Lần sau mình đặt bàn lớn cho' });
    expect(threads.get(GROUP)!.unseenCount).toBe(2);

    expect(find(MENTION)).toMatchObject({ conversationType: 'mentionroom', title: 'Hội mê ăn 🍜' });
    // The service data of a mention has to be taken apart: its original message belongs among the
    // messages, not in the conversation.
    expect(find(MENTION)).not.toHaveProperty('originalMessage');
    expect(threads.get(MENTION)).toMatchObject({ unseenCount: 1, messageCount: 0 });
    expect(threads.get('xac-nhan')!.messageIds).toMatchObject([{ type: 'reply' }]);
  });

  it('removes conversations that the service no longer lists, and keeps all when the request fails', async () => {
    // Deletes through the client, so the store doesn't know about it until the list is loaded
    // again.
    await client.deleteConversations(token('lan'), ['lan-minh']);
    // One reload sends two list requests, so both faults are used up by the first reload and the
    // second one gets real answers.
    service.fault({ path: paths.getConversationList, status: 500, times: 2 });
    await reload();
    // A failed list must not be mistaken for an empty one.
    expect(listed()).toContain('lan-minh');
    await reload();
    expect(listed()).not.toContain('lan-minh');
    expect(listed()).toContain(MENTION);
  });

  it('does not undo changes that the user made while the list was loading', async () => {
    // The callback runs while the reload is still under way, so the list that arrives afterwards
    // is older than these three changes.
    await overtake(service, paths.getConversationList, reload, async () => {
      await dispatch(operations.deleteConversations(['lan-minh']));
      await dispatch(operations.acceptConversation(REQUESTS[0]!));
      await dispatch(seenMessage(GROUP));
    });
    // The outdated list still contains this conversation, the unaccepted request and the unseen
    // messages. Each of the three checks fails if it simply overwrites the store.
    expect(listed()).not.toContain('lan-minh');
    expect(find(REQUESTS[0]!)!.settings.accepted).toBe(true);
    expect(selectMessageThreads(getState()).get(GROUP)!.unseenCount).toBe(0);

    // mentions are loaded last
    service.fault({ path: paths.getConversationList });
    // The plain fault before this one takes up the first request, so the delay applies to the
    // second, which loads the mentions.
    service.fault({ path: paths.getConversationList, lateMs: 200 });
    const asked = service.record(paths.getConversationList);
    const loading = reload();
    // Both requests must be on their way before the deletion, otherwise the mention would already
    // be missing from the answer.
    await vi.waitFor(() => expect(asked).toHaveLength(2));
    await dispatch(operations.deleteConversations([MENTION]));
    await loading;
    expect(listed()).not.toContain(MENTION);
  });
});

it('keeps a conversation created while an older list is loading', async () => {
  let id = '';
  // Two loads overlap here: the inner one sees the new conversation, and the outer one, asked for
  // earlier, ends last with a list that lacks it.
  await overtake(service, paths.getConversationList, reload, async () => {
    // Created by Minh through the client, so the store learns of it only from the list.
    ({ id } = (await client.inviteConversation(token('minh'), { id: null, userIds: ['lan', 'huy'] }))!);
    await reload();
    expect(listed()).toContain(id);
  });
  expect(listed()).toContain(id);
});

it('loses no conversation when a list fails while a new conversation is created', async () => {
  const asked = service.record(paths.getConversationList);
  // A placeholder that the promise below replaces with its own resolve function.
  let fail = () => {};
  // Holds back the answer to the first list until `fail` is called, and then makes it an error.
  service.fault({ path: paths.getConversationList, until: new Promise((resolve) => (fail = resolve)), status: 500 });
  const failing = reload();
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  const { id } = (await client.inviteConversation(token('minh'), { id: null, userIds: ['lan', 'huy'] }))!;
  await reload();
  // Called only after the newer list has been stored, so that the failure of the older one arrives
  // last.
  fail();
  await failing;
  // The failure must not bring back an earlier state: both the new conversation and the older ones
  // have to be there.
  expect(listed()).toEqual(expect.arrayContaining([id, 'lan-minh', GROUP]));
});

describe('conversations', () => {
  it('started by others are accepted or deleted all at once', async () => {
    await dispatch(operations.acceptAllConversations());
    await reload();
    expect(REQUESTS.map((id) => find(id)!.settings.accepted)).toEqual([true, true]);
    // Only the first request is put back among the ignored ones, so deleting all requested
    // conversations must remove it and keep the second.
    await dispatch(operations.ignoreConversation(REQUESTS[0]!));
    await dispatch(operations.deleteAllRequestedConversations());
    // Deleting the requests also marks the warning about strangers as done.
    expect(isDoneStrangerChatWarning(getState())).toBe(true);
    await reload();
    expect(REQUESTS.map((id) => listed().includes(id))).toEqual([false, true]);
  });

  it('accepted by the user are deleted all at once after a confirmation, and nothing else is', async () => {
    // Only opens the confirmation, which is why the group is still listed below.
    dispatch(operations.deleteAllAcceptedConversations());
    expect(alerts).toMatchObject([alertStrings.deleteAllAcceptedConversations]);
    expect(listed()).toContain(GROUP);
    alerts[0]!.buttons!.find(({ text }) => text === commonLabels.deleteAll)!.onPress!();
    // Checked without waiting, so the conversations must disappear as soon as the button is
    // pressed. Mentions, notices and requests stay. Both lists are sorted because the order
    // doesn't matter here.
    expect(listed().sort()).toEqual([MENTION, 'xac-nhan', ...REQUESTS].sort());
  });

  it('are dismissed for all their members', async () => {
    await dispatch(operations.dismissConversations([GROUP]));
    expect(listed()).not.toContain(GROUP);
    // Reads the list as another member, to show that the group is gone for Minh as well.
    const { conversations } = (await client.getConversationList(token('minh')))!;
    expect(conversations!.map(({ id }) => id)).not.toContain(GROUP);
    // Being notified only marks the conversation as deleted; its record can still be found.
    dispatch(operations.onNotifyConversationDeleted('lan-minh'));
    expect(find('lan-minh')!.status).toBe('deleted');
  });

  // The last column holds functions, so that an operation is created only when its own test runs.
  it.each([
    ['deleted', paths.deleteConversations, () => operations.deleteConversations([GROUP, 'lan-minh'])],
    ['dismissed', paths.dismissConversations, () => operations.dismissConversations([GROUP])],
    ['accepted', paths.acceptConversations, () => operations.acceptAllConversations()],
    ['ignored', paths.ignoreConversations, () => operations.ignoreConversation('lan-minh')],
    ['unmuted', paths.changeConversationSetting, () => unmuteConversation('lan-minh')],
  ])('are restored when they can’t be %s', async (_change, path, change) => {
    await reload();
    // Gives the conversation a mute to remove; without it, unmuting would change nothing and the
    // comparison before the answer would fail.
    dispatch(changeConversationSettings('lan-minh', { muteInMs: -1 }));
    const before = getState().conversationState!;
    service.fault({ path, status: 500 });
    const changing = dispatch(change());
    // Not awaited yet: the change has to be visible before the service refuses it.
    expect(getState().conversationState!.conversations.equals(before.conversations)).toBe(false);
    await changing;
    const after = getState().conversationState!;
    // Compares contents instead of identity, because restored conversations may be new objects.
    expect([after.conversations.toJS(), after.topics.toJS()]).toEqual([before.conversations.toJS(), before.topics.toJS()]);
  });

  it('change their name and pictures after the service has confirmed', async () => {
    const change = (changes: object) => dispatch(operations.updateConversationInfo(GROUP, changes));
    service.fault({ path: paths.updateConversationInfo, status: 500 });
    // The array is evaluated from left to right, so the title is read after the failed change has
    // ended.
    expect([await change({ title: 'Ăn' }), find(GROUP)!.title]).toEqual([undefined, 'Hội mê ăn 🍜']);
    const { backgroundUrl } = find(GROUP)!;
    // Sends only the picture; the title and the background, which aren't part of the change, must
    // keep their values.
    expect(await change({ avatarMediaCode: 'pho' })).toBe(true);
    expect(find(GROUP)).toMatchObject({ title: 'Hội mê ăn 🍜', avatarUrl: expect.stringContaining('pho') });
    expect(find(GROUP)!.backgroundUrl).toBe(backgroundUrl);
  });

  // This conversation has no title to go back to, so a failed change has to leave the field
  // undefined.
  it('don’t get a first title that has never reached the service', async () => {
    await reload();
    service.fault({ path: paths.updateConversationInfo, drop: true });
    expect(await dispatch(operations.updateConversationInfo('lan-minh', { title: 'Ăn' }))).toBeUndefined();
    expect(find('lan-minh')!.title).toBeUndefined();
  });
});

describe('an invitation', () => {
  const invite = (...userIds: string[]) => dispatch(inviteConversation(null, userIds));

  it('opens a conversation that stays until the first message, and leaves an existing one unchanged', async () => {
    const { id } = (await invite('tuan'))!;
    // Not ready, because the store had no conversation with this id when the answer came.
    expect(find(id)).toMatchObject({ _ready: false, conversationType: 'solo' });
    await reload();
    // The service doesn't list a conversation without messages, so the reload must not treat it as
    // deleted.
    expect(listed()).toContain(id);

    // Sets something that the answer to the invitation doesn't contain, to show that stored
    // settings are merged and not replaced.
    dispatch(operations.setLastAccessTopicId('lan-minh', 'chu-de'));
    expect(await invite('minh')).toMatchObject({ id: 'lan-minh', _ready: true });
    expect(find('lan-minh')!.settings).toMatchObject({ accepted: true, lastAccessTopicId: 'chu-de' });
  });

  it('to a group counts as accepted without an answer if the service has added the people', async () => {
    const add = (userId: string) => dispatch(inviteConversation(GROUP, [userId]));
    // The service adds Hoa but its reply is lost. The operation then looks up the members, finds
    // her and returns the id without an error.
    service.fault({ path: paths.inviteConversation, dropReply: true });
    expect([await add('hoa'), alerts]).toEqual([{ id: GROUP }, []]);
    // This time the request itself is lost, so Duc isn't among the members and the error is shown.
    service.fault({ path: paths.inviteConversation, drop: true });
    expect(await add('duc')).toBeUndefined();
    expect(alerts).toMatchObject([{ message: sentences.noInternetConnection }]);
  });

  // Without a group id there are no members to look up, so a missing answer leads straight to the
  // error. An answer without an id counts as a failure too.
  it.each([
    ['is refused', { status: 400 }, sentences.refused],
    ['gets no answer', { drop: true }, sentences.noInternetConnection],
    ['gets an empty answer', { body: {} }, commonErrors.errorCreateConversation],
  ])('that %s shows an error', async (_, fault, message) => {
    service.fault({ path: paths.inviteConversation, ...fault });
    expect(await invite('minh')).toBeUndefined();
    expect(alerts).toMatchObject([{ message }]);
  });
});

it('keeps the conversation with a blocked person, and shows their messages again after unblocking', async () => {
  const unseen = () => selectMessageThreads(getState()).get('lan-minh')!.unseenCount;
  const before = unseen();
  // Makes sure that there is something to hide; otherwise the check for 0 below would prove
  // nothing.
  expect(before).toBeGreaterThan(0);
  await dispatch(blockUsers(['minh']));
  // Waits for code that is loaded on demand, before the effect on the messages is checked.
  await vi.dynamicImportSettled();
  await vi.waitFor(() => expect(unseen()).toBe(0));
  expect(listed()).toContain('lan-minh');
  await dispatch(unblockUsers(['minh']));
  // The count returns to its old value, so blocking must hide the messages without marking them as
  // seen.
  await vi.waitFor(() => expect(unseen()).toBe(before));
});

it('removes members of a group and promotes others to administrators', async () => {
  await dispatch(removeChatGroupMembers(GROUP, ['huy']));
  expect([...find(GROUP)!.members.keys()]).toEqual(['lan', 'minh', 'thao', 'bao']);
  // The number of members is stored separately from the member map, so both have to follow the
  // removal.
  expect(find(GROUP)!.noMembers).toBe(4);
  await dispatch(changeGroupAdmins(GROUP, ['minh'], true));
  expect(find(GROUP)!.managerMap).toEqual({ lan: { admin: true }, minh: { admin: true } });
  await dispatch(changeGroupAdmins(GROUP, ['minh'], false));
  expect(find(GROUP)!.managerMap).toEqual({ lan: { admin: true } });

  service.fault({ path: paths.removeChatGroupMembers, status: 500 });
  const removing = dispatch(removeChatGroupMembers(GROUP, ['bao']));
  // Before the answer, Bao is already gone and the number has dropped from 4 to 3.
  expect([find(GROUP)!.members.has('bao'), find(GROUP)!.noMembers]).toEqual([false, 3]);
  await removing;
  // After the refusal, both the member and the number are back.
  expect([find(GROUP)!.members.has('bao'), find(GROUP)!.noMembers]).toEqual([true, 4]);
  // The service itself refuses this change, which gives a different message from the status 500
  // above.
  await dispatch(changeGroupAdmins('lop-gom', ['ngoc'], true));
  expect(alerts).toMatchObject([{ message: sentences.notDone }, { message: sentences.refused }]);
});

it('creates only one group and one topic when the browser or the user repeats the requests', async () => {
  // Asks the service and not the store, because a duplicate might exist there without being shown.
  const count = async () => {
    const { conversations = [] } = (await client.getConversationList('lan.test'))!;
    return [conversations.length, conversations.find(({ id }) => id === GROUP)?.topics?.length];
  };
  const [groups = 0, topics = 0] = await count();
  // Recording starts before the first attempt, so index 0 is the very request that is repeated
  // below.
  const opened = [service.record(paths.inviteConversation), service.record(paths.createChatTopic)];
  // The service carries out the first attempt of each kind but its reply is lost, so to the user
  // it looks as if it had failed.
  for (const path of [paths.inviteConversation, paths.createChatTopic]) service.fault({ path, dropReply: true });
  // The second round stands for a user who tries again with the same people and the same title.
  for (let tries = 0; tries < 2; tries += 1) {
    await dispatch(inviteConversation(null, ['minh', 'hoa']));
    await dispatch(createTopic(GROUP, { title: 'Chè' }));
  }
  // Sends the recorded request once more, as a browser may do by itself after a lost connection.
  await repeat(service, paths.inviteConversation, opened[0]![0]);
  await repeat(service, paths.createChatTopic, opened[1]![0]);
  // Three requests of each kind reached the service, but only one group and one topic may result.
  expect(await count()).toEqual([groups + 1, topics + 1]);
});

it('keeps the topics of a conversation', async () => {
  const topic = (id: string) => selectTopics(getState())!.get(id);
  // A blank title creates nothing and shows no alert: the list of alerts at the end has no entry
  // for it.
  expect(await dispatch(createTopic(GROUP, { title: ' ' }))).toBeUndefined();
  service.fault({ path: paths.createChatTopic, status: 500 });
  expect(await dispatch(createTopic(GROUP, { title: 'Chè' }))).toBeUndefined();
  const { topicId } = (await dispatch(createTopic(GROUP, { title: 'Chè', messageIds: ['toi-nay-an-lau'] })))!;
  expect(topic(topicId)).toMatchObject({ title: 'Chè', color: expect.stringMatching(/^#/) });
  // A topic is stored in two places, in the topics and as an id in its conversation, and both must
  // agree.
  expect(find(GROUP)!.topicIds.has(topicId)).toBe(true);

  const changing = dispatch(updateTopicInfo(topicId, { title: 'Chè bưởi' }));
  // The new title is visible before the answer.
  expect(topic(topicId)!.title).toBe('Chè bưởi');
  expect(await changing).toEqual({ topicId, title: 'Chè bưởi' });
  service.fault({ path: paths.updateChatTopicInfo, status: 500 });
  expect(await dispatch(updateTopicInfo(topicId, { title: 'Chè thái' }))).toBeUndefined();
  // The refused title has been taken back, to the last one that the service confirmed.
  expect(topic(topicId)!.title).toBe('Chè bưởi');
  // Changes the title behind the store's back, so that only loading the topic can bring it in.
  await client.updateChatTopicInfo(token('lan'), { id: topicId, title: 'Chè chuối' });
  await dispatch(getChatTopicInfos({ conversationId: GROUP, topicIds: [topicId] }));
  expect(topic(topicId)!.title).toBe('Chè chuối');
  service.fault({ path: paths.deleteChatTopics, status: 400 });
  await dispatch(deleteTopics({ conversationId: GROUP, topicIds: [topicId] }));
  // After the refusal, the topic and its id in the conversation are both still there.
  expect([topic(topicId)!.title, find(GROUP)!.topicIds.has(topicId)]).toEqual(['Chè chuối', true]);
  // One alert for each of the three failures, in order: creating, renaming, deleting.
  expect(alerts.map(({ message }) => message)).toEqual([sentences.notDone, sentences.notDone, sentences.refused]);
  await dispatch(deleteTopics({ conversationId: GROUP, topicIds: [topicId] }));
  // Asks for the deleted topic again, to show that loading doesn't bring it back.
  await dispatch(getChatTopicInfos({ conversationId: GROUP, topicIds: [topicId] }));
  expect([topic(topicId), find(GROUP)!.topicIds.has(topicId)]).toEqual([undefined, false]);
});
