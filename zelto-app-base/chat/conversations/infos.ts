import { changeConversationSettings, removeMembers, updateConversations } from 'zelto-app-base/chat/actions';
import type { ConversationSettings } from 'zelto-app-base/model/records';
import * as chatService from 'zelto-app-base/service-client/chat';
import * as roomService from 'zelto-app-base/service-client/rooms';
import { inSession } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { beginLoad } from './ownChanges';

type Operation = ThunkAction<Promise<void>>;

export function getConversationInfos({ ids }: { ids: string[] }): Operation {
  return inSession(async ({ token, update }) => {
    const bringUpToDate = beginLoad();
    const infos = (await chatService.getConversationInfos(token, ids)) ?? [];
    update(updateConversations(bringUpToDate(infos.flatMap((info) => info.payload ?? []))));
  });
}

/** Of a room. They are gone at once, whatever the service says. */
export function removeConversationMembers({ id, memberIds }: { id: string; memberIds: string[] }): Operation {
  return async (dispatch) => {
    dispatch(removeMembers({ id, memberIds }));
    await dispatch(inSession(({ token }) => roomService.removeConversationMembers(token, { id, userIds: memberIds })));
  };
}

interface Autoplay {
  conversationId: string;
  chatcamAutoplayMode?: ConversationSettings['chatcamAutoplayMode'];
}

/** Until the app ends. */
export const changeChatcamAutoplayMode = ({ conversationId, chatcamAutoplayMode = 'always' }: Autoplay) =>
  changeConversationSettings(conversationId, { chatcamAutoplayMode });
