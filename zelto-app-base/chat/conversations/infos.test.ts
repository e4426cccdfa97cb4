/*
 * Checks how conversations are loaded by id and how changes shown at once end when the service
 * refuses them or gives no answer. The tests share one store and one service, so each loads the
 * conversation it needs first. Refusals are seen through the mocked `alert`.
 */
import { alert } from 'platform/dialogs';
import { startServiceForLan } from 'service/testing';
import { expect, it, vi } from 'vitest';
import * as client from 'zelto-app-base/service-client/chat';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { sentences } from 'zelto-app-base/strings/app';
import { getConversationInfos, removeConversationMembers } from './infos';
import { unmuteConversation } from './muting';
import { deleteTopics } from './topics';
import { selectConversations } from './selectors';

vi.mock('platform/dialogs');

const service = await startServiceForLan();
const { dispatch } = store;
const GROUP = 'hoi-me-an';
const ROOM = 'sanh-chinh';
const getInfo = (id: string) => selectConversations(store.getState())!.get(id);

it('loads conversations by id and skips deleted ones', async () => {
  await dispatch(getConversationInfos({ ids: [GROUP, 'gone'] }));
  expect(getInfo(GROUP)).toMatchObject({ conversationType: 'group', noMembers: 5 });
  expect(selectConversations(store.getState())!.has('gone')).toBe(false);
});

it('removes members at once, and restores them with an error message when the service refuses', async () => {
  await dispatch(getConversationInfos({ ids: [ROOM] }));
  const before = getInfo(ROOM)!;
  // Not awaited yet, so the next two expectations see the store before the service has answered.
  const removing = dispatch(removeConversationMembers({ id: ROOM, memberIds: ['minh'] }));
  expect(getInfo(ROOM)).toMatchObject({ noMembers: before.noMembers - 1 });
  expect(getInfo(ROOM)!.members.has('minh')).toBe(false);
  await removing;
  expect(getInfo(ROOM)!.noMembers).toBe(before.noMembers);
  expect(getInfo(ROOM)!.members.get('minh')).toEqual(before.members.get('minh'));
  expect(alert).toHaveBeenCalledWith(expect.objectContaining({ message: sentences.refused }));
});

// The expected values are the mute settings in order, whether the topic is still there, and the
// number of alerts. In the second case both changes are undone: the mute goes from -1 to 0 and
// back, the topic returns, and each change gives one alert.
it.each([
  ['counts as done if the service has it', { dropReply: true }, [[-1, 0], false, 0]],
  ['is undone with an error message if the service doesn’t have it', { drop: true }, [[-1, 0, -1], true, 2]],
])('a change without an answer %s', async (_, fault, expected) => {
  // The test before this one has already caused an alert, which would be counted here.
  vi.mocked(alert).mockClear();
  // Mutes on the service before loading, so that unmuting has a visible effect to undo.
  await client.setMuteConversation('lan.test', { conversationId: GROUP, mute: -1 });
  await dispatch(getConversationInfos({ ids: [GROUP] }));
  for (const path of [paths.changeConversationSetting, paths.deleteChatTopics]) service.fault({ path, ...fault });
  const mutes: unknown[] = [];
  const stop = store.subscribe(() => mutes.push(getInfo(GROUP)!.settings.muteInMs));
  await dispatch(unmuteConversation(GROUP));
  // Ends the recording before the topic is deleted, so that `mutes` covers the unmuting alone.
  stop();
  const [topicId = ''] = getInfo(GROUP)!.topicIds ?? [];
  await dispatch(deleteTopics({ conversationId: GROUP, topicIds: [topicId] }));
  const hasTopic = () => getInfo(GROUP)!.topicIds!.has(topicId);
  // The store also reports updates that leave the mute unchanged, so repeats are dropped: -1, -1,
  // 0, 0 becomes -1, 0.
  expect([mutes.filter((mute, at) => mute !== mutes[at - 1]), hasTopic(), vi.mocked(alert).mock.calls.length]).toEqual(expected);
});
