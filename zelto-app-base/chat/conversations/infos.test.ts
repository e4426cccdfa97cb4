import { startServiceForLan } from 'service/testing';
import { expect, it } from 'vitest';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { changeChatcamAutoplayMode, getConversationInfos, removeConversationMembers } from './infos';
import { selectConversations } from './selectors';

const service = await startServiceForLan();
const { dispatch } = store;
const id = 'hoi-me-an';
const getInfo = () => selectConversations(store.getState())!.get(id);

it('loads conversations by their ids, and leaves out those that are gone', async () => {
  await dispatch(getConversationInfos({ ids: [id, 'gone'] }));
  expect(getInfo()).toMatchObject({ conversationType: 'group', noMembers: 5 });
  expect(selectConversations(store.getState())!.has('gone')).toBe(false);
});

it('changes members and live cameras at once, whatever the service says', async () => {
  await dispatch(getConversationInfos({ ids: [id] }));
  service.fault({ path: paths.removeConversationMembers, status: 500 });
  const asked = service.record(paths.removeConversationMembers);
  const removing = dispatch(removeConversationMembers({ id, memberIds: ['minh'] }));
  dispatch(changeChatcamAutoplayMode({ conversationId: id, chatcamAutoplayMode: 'off' }));
  expect(getInfo()).toMatchObject({ noMembers: 4, settings: { chatcamAutoplayMode: 'off', accepted: true } });
  expect(getInfo()!.members.has('minh')).toBe(false);
  await removing;
  expect(asked).toEqual([{ id, userIds: ['minh'] }]);
  expect(getInfo()!.members.has('minh')).toBe(false);
});
