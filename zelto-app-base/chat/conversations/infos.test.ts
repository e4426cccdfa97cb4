import { alert } from 'platform/dialogs';
import { startServiceForLan } from 'service/testing';
import { expect, it, vi } from 'vitest';
import { store } from 'zelto-app-base/store/store';
import { sentences } from 'zelto-app-base/strings/app';
import { getConversationInfos, removeConversationMembers } from './infos';
import { selectConversations } from './selectors';

vi.mock('platform/dialogs');

await startServiceForLan();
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
  const removing = dispatch(removeConversationMembers({ id: ROOM, memberIds: ['minh'] }));
  expect(getInfo(ROOM)).toMatchObject({ noMembers: before.noMembers - 1 });
  expect(getInfo(ROOM)!.members.has('minh')).toBe(false);
  await removing;
  expect(getInfo(ROOM)!.noMembers).toBe(before.noMembers);
  expect(getInfo(ROOM)!.members.get('minh')).toEqual(before.members.get('minh'));
  expect(alert).toHaveBeenCalledWith(expect.objectContaining({ message: sentences.refused }));
});
