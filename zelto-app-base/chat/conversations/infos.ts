import { changeConversationSettings, removeMembers, updateConversations } from 'zelto-app-base/chat/actions';
import { readConversation } from 'zelto-app-base/chat/messages/model/reading';
import { liveStreams } from 'zelto-app-base/live/feature';
import type { ConversationSettings, ConversationWire } from 'zelto-app-base/model/records';
import * as chatService from 'zelto-app-base/service-client/chat';
import type { PayloadItem } from 'zelto-app-base/service-client/endpoint';
import * as roomService from 'zelto-app-base/service-client/rooms';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation } from 'zelto-app-base/store/types';
import { selectConversations } from './selectors';

interface InfoRequest {
  ids: string[];
  /** Leaves out those that the user has deleted meanwhile. The service still returns them. */
  onlyKnown?: boolean;
}

/** Returns the conversations that exist. Also loads which of their members are live. */
export function getConversationInfos({ ids, onlyKnown = false }: InfoRequest): Operation<ConversationWire[]> {
  const toConversations = (infos: PayloadItem<ConversationWire>[] = []) => infos.flatMap(({ payload }) => payload ?? []);
  return inSession(async ({ token, dispatch, getState, load }) => {
    const infos = await load(chatService.getConversationInfos(token, ids), (found) => {
      const isKept = ({ id }: { id: string }) => !onlyKnown || selectConversations(getState())?.has(id);
      const conversations = toConversations(found).filter(isKept);
      dispatch(updateConversations(conversations.map(readConversation)));
      for (const { id } of conversations) void dispatch(liveStreams('getChatCamList')({ scope: 'room', id }));
    });
    return infos && toConversations(infos);
  });
}

/** Removes members of a room at once, and restores them if the service refuses. */
export function removeConversationMembers({ id, memberIds }: { id: string; memberIds: string[] }): Operation {
  return inSession(async ({ token, dispatch, change }) => {
    const show = () => dispatch(removeMembers({ id, memberIds }));
    const send = () => roomService.removeConversationMembers(token, { id, userIds: memberIds });
    await change(show, send, getConversationInfos({ ids: [id], onlyKnown: true }));
  });
}

interface Autoplay {
  conversationId: string;
  chatcamAutoplayMode?: ConversationSettings['chatcamAutoplayMode'];
}

/** Not stored: lasts until the app is closed. */
export const changeChatcamAutoplayMode = ({ conversationId, chatcamAutoplayMode = 'always' }: Autoplay) =>
  changeConversationSettings(conversationId, { chatcamAutoplayMode });
