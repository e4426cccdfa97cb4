/*
 * Runs the app's store against a test service to check that answers arriving out of order don't
 * undo newer changes. Most tests give `overtake` a path, a request by the user and the changes
 * meant to get ahead of its answer, then compare the group in the store. The expected members
 * follow from a group of five: lan, minh, thao, bao and huy.
 */
import { overtake, startServiceForLan } from 'service/testing';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { handleChatMessagePush } from 'zelto-app-base/chat/pushHandlers';
import * as client from 'zelto-app-base/service-client/chat';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { removeChatGroupMembers } from './members';
import { getConversationList, updateConversationInfo } from './operations';
import { selectConversations, selectTopics } from './selectors';
import { updateTopicInfo } from './topics';

// Vitest moves this call above the imports, so the store's own code gets the mocked dialogs too.
vi.mock('platform/dialogs');

const service = await startServiceForLan();
const { dispatch, getState } = store;
const GROUP = 'hoi-me-an';
/**
 * Reads the state anew on each call, so an expectation sees the latest dispatch. The group must
 * have been loaded before, which `beforeEach` does.
 */
const group = () => selectConversations(getState())!.get(GROUP)!;
const reload = () => dispatch(getConversationList());
/**
 * `data` is encoded separately because the push carries it as a string of JSON.
 */
const event = (text: string, data: object) =>
  dispatch(handleChatMessagePush({ type: 'system', conversationId: GROUP, roomType: 'group', text, data: JSON.stringify(data) }));

beforeEach(async () => {
  // The tests let minh rename the group and remove members, so minh is made an administrator
  // before the store loads the group.
  await client.changeChatGroupAdmins('lan.test', { id: GROUP, userIds: ['minh'], admin: true });
  await reload();
});

it('a late response does not overwrite newer changes by another administrator', async () => {
  const [topicId = ''] = group().topicIds;
  const loads: Promise<unknown>[] = [];
  // The reload starts only once the change is complete, so that it can return the new values. It
  // is collected rather than awaited, which lets the overtaken answer arrive while it is still
  // under way.
  const byMinh = async (change: Promise<unknown>) => {
    await change;
    // a push causes this
    loads.push(reload());
  };
  await overtake(
    service,
    paths.updateConversationInfo,
    () => dispatch(updateConversationInfo(GROUP, { title: 'Của Lan' })),
    () => byMinh(client.updateConversationInfo('minh.test', { id: GROUP, title: 'Của Minh' })),
  );
  await overtake(
    service,
    paths.updateChatTopicInfo,
    () => dispatch(updateTopicInfo(topicId, { title: 'Của Lan' })),
    () => byMinh(client.updateChatTopicInfo('minh.test', { id: topicId, title: 'Của Minh' })),
  );
  // Both changes must survive: 5 members, less huy, plus hoa, are 5 again.
  await overtake(
    service,
    paths.removeChatGroupMembers,
    () => dispatch(removeChatGroupMembers(GROUP, ['huy'])),
    () => byMinh(client.inviteConversation('minh.test', { id: GROUP, userIds: ['hoa'] })),
  );
  // Without this the expectations could run before the reloads have reached the store.
  await Promise.all(loads);
  expect([group().title, selectTopics(getState())!.get(topicId)?.title]).toEqual(['Của Minh', 'Của Minh']);
  expect([...group().members.keys()]).toEqual(['lan', 'minh', 'thao', 'bao', 'hoa']);
  expect(group().noMembers).toBe(5);
});

it('never brings back for a moment what the user has removed, however long the newer answer takes', async () => {
  const seen: boolean[] = [];
  const loadSlowly = async () => {
    const loading = reload();
    service.fault({ path: paths.getConversationList, delayMs: 1500 });
    await loading;
  };
  await overtake(service, paths.getConversationList, loadSlowly, async () => {
    await dispatch(removeChatGroupMembers(GROUP, ['huy']));
    // Subscribes after the removal, so that `seen` has no entry from when huy was still a member.
    // The store is shared by the tests, hence the unsubscribing at the end.
    onTestFinished(store.subscribe(() => seen.push(group().members.has('huy'))));
  });
  // Proves that the store was updated at all. With an empty `seen` the next expectation would pass
  // without testing anything.
  expect(seen).toContain(false);
  expect(seen).not.toContain(true);
});

it('leaves out members who left after the list was requested, and removes members whose leaving was never announced', async () => {
  await overtake(service, paths.getConversationList, reload, async () => {
    await client.removeChatGroupMembers('minh.test', { id: GROUP, userIds: ['huy'] });
    event('member-removed', { removedMember: 'huy' });
  });
  expect([group().members.has('huy'), group().noMembers]).toEqual([false, 4]);
  // No event follows this removal, so only the reload can tell the store that bao has left.
  await client.removeChatGroupMembers('minh.test', { id: GROUP, userIds: ['bao'] });
  await reload();
  expect([...group().members.keys()]).toEqual(['lan', 'minh', 'thao']);
});

it('restores the group for a member who was removed and added again', async () => {
  // Only the event is sent and lan stays a member on the service, which is why the reload finds
  // the group again.
  event('member-removed', { removedMember: 'lan' });
  expect(group().status).toBe('deleted');
  await reload();
  expect(group().status).toBeUndefined();
});
