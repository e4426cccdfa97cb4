import { informOfRefusal } from 'zelto-app-base/alerts/alerts';
import { addMembers, changeConversationSettings, removeMembers, updateConversations } from 'zelto-app-base/chat/actions';
import type { ConversationSettings } from 'zelto-app-base/model/records';
import * as chatService from 'zelto-app-base/service-client/chat';
import type { ApiError } from 'zelto-app-base/service-client/request';
import * as roomService from 'zelto-app-base/service-client/rooms';
import { inSession } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { beginLoad } from './ownChanges';
import { selectConversations } from './selectors';

type Operation = ThunkAction<Promise<void>>;

export function getConversationInfos({ ids }: { ids: string[] }): Operation {
  return inSession(async ({ token, update }) => {
    const bringUpToDate = beginLoad();
    const infos = (await chatService.getConversationInfos(token, ids)) ?? [];
    update(updateConversations(bringUpToDate(infos.flatMap((info) => info.payload ?? []))));
  });
}

/** Of a room. They are gone at once, and back again when the service doesn't let the user do it. */
export function removeConversationMembers({ id, memberIds }: { id: string; memberIds: string[] }): Operation {
  return inSession(async ({ token, dispatch, getState, receive }) => {
    const findRoom = () => selectConversations(getState())?.get(id);
    const known = memberIds.flatMap((memberId) => findRoom()?.members.get(memberId) ?? []);
    dispatch(removeMembers({ id, memberIds }));
    const removed = roomService.removeConversationMembers(token, { id, userIds: memberIds });
    const failure = await receive(removed.then(() => undefined, (reason: ApiError) => reason));
    if (!failure) return;
    const members = known.map((member) => ({ ...member, joinedTime: new Date(member.joinedTime).toISOString() }));
    dispatch(addMembers({ id, members, noMembers: (findRoom()?.noMembers ?? 0) + members.length }));
    informOfRefusal(failure);
  });
}

interface Autoplay {
  conversationId: string;
  chatcamAutoplayMode?: ConversationSettings['chatcamAutoplayMode'];
}

/** Until the app ends. */
export const changeChatcamAutoplayMode = ({ conversationId, chatcamAutoplayMode = 'always' }: Autoplay) =>
  changeConversationSettings(conversationId, { chatcamAutoplayMode });
