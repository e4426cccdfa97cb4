import { explained } from 'zelto-app-base/alerts/alerts';
import { addMembers, changeConversationSettings, removeMembers, updateConversations } from 'zelto-app-base/chat/actions';
import { liveStreams } from 'zelto-app-base/live/feature';
import type { ConversationSettings } from 'zelto-app-base/model/records';
import * as chatService from 'zelto-app-base/service-client/chat';
import * as roomService from 'zelto-app-base/service-client/rooms';
import { inSession } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { beginLoad, memberChanges } from './ownChanges';
import { selectConversations } from './selectors';

type Operation = ThunkAction<Promise<void>>;

/** Also loads which of their members are live. */
export function getConversationInfos({ ids }: { ids: string[] }): Operation {
  return inSession(async ({ token, dispatch, receive }) => {
    const bringUpToDate = beginLoad();
    const infos = await receive(chatService.getConversationInfos(token, ids));
    const conversations = infos?.flatMap((info) => info.payload ?? []) ?? [];
    dispatch(updateConversations(bringUpToDate(conversations)));
    for (const { id } of conversations) void dispatch(liveStreams('getChatCamList')({ scope: 'room', id }));
  });
}

/** Removes members of a room at once, and restores them if the service refuses. */
export function removeConversationMembers({ id, memberIds }: { id: string; memberIds: string[] }): Operation {
  return inSession(async (session) => {
    const { token, dispatch, getState, update } = session;
    const findRoom = () => selectConversations(getState())?.get(id);
    const known = memberIds.flatMap((memberId) => findRoom()?.members.get(memberId) ?? []);
    memberChanges.leave(id, memberIds);
    dispatch(removeMembers({ id, memberIds }));
    try {
      await explained(session, roomService.removeConversationMembers(token, { id, userIds: memberIds }));
    } catch (failure) {
      const members = known.map((member) => ({ ...member, joinedTime: new Date(member.joinedTime).toISOString() }));
      memberChanges.join(id, members);
      update(addMembers({ id, members, noMembers: (findRoom()?.noMembers ?? 0) + members.length }));
      throw failure;
    }
  });
}

interface Autoplay {
  conversationId: string;
  chatcamAutoplayMode?: ConversationSettings['chatcamAutoplayMode'];
}

/** Not stored: lasts until the app is closed. */
export const changeChatcamAutoplayMode = ({ conversationId, chatcamAutoplayMode = 'always' }: Autoplay) =>
  changeConversationSettings(conversationId, { chatcamAutoplayMode });
