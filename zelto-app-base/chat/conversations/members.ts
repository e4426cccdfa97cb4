import { appError, explain, informIfFailed } from 'zelto-app-base/alerts/alerts';
import { removeMembers, updateConversations } from 'zelto-app-base/chat/actions';
import { readConversation } from 'zelto-app-base/chat/messages/model/reading';
import type { ConversationWire } from 'zelto-app-base/model/records';
import * as service from 'zelto-app-base/service-client/chat';
import { ApiError, isAnswered } from 'zelto-app-base/service-client/request';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings } from 'zelto-app-base/strings/app';
import { commonErrors } from 'zelto-app-base/strings/common';
import { getConversationInfos } from './infos';
import { selectConversations } from './selectors';

/** Asks the service whether all these people belong to a group. */
function areMembers(id: string, userIds: string[]): ThunkAction<Promise<boolean>> {
  return async (dispatch, getState) => {
    await dispatch(getConversationInfos({ ids: [id] }));
    const members = selectConversations(getState())?.get(id)?.members;
    return userIds.every((userId) => members?.has(userId));
  };
}

/**
 * Adds people to a conversation, and returns it. Without an id, opens the one between them and the user. Shows an error
 * and returns nothing if that fails.
 */
export function inviteConversation(id: string | null, userIds: string[]): Operation<ConversationWire> {
  return inSession(async ({ token, dispatch, getState, receive }) => {
    const invited = service.inviteConversation(token, { id, userIds });
    const answer = await receive(invited.catch((failure: ApiError) => failure));
    if (!answer) return undefined;
    if (answer instanceof ApiError && !isAnswered(answer) && id && (await dispatch(areMembers(id, userIds)))) return { id };
    if (answer instanceof ApiError || !answer.id) {
      const message = answer instanceof ApiError ? explain(answer) : commonErrors.errorCreateConversation;
      appError(message, id ? alertStrings.inviteMemberToChatGroupFail.title : undefined);
      return undefined;
    }
    const { roomType: conversationType, ...record } = answer;
    const stored = selectConversations(getState())?.get(record.id);
    // the service doesn't list a conversation without messages
    const _ready = stored ? (stored._ready ?? true) : false;
    const conversation = { ...record, conversationType, settings: { accepted: true }, _ready };
    dispatch(keepAnswer(conversation));
    return conversation;
  });
}

/** Stores the answer to a change, and reads the conversation again, because others may have changed it meanwhile. */
function keepAnswer(conversation: ConversationWire): ThunkAction<void> {
  return (dispatch) => {
    dispatch(updateConversations([readConversation(conversation)]));
    void dispatch(getConversationInfos({ ids: [conversation.id] }));
  };
}

/** Removes members of a group at once, and restores them if the service refuses. */
export function removeChatGroupMembers(id: string, userIds: string[]): Operation {
  return inSession(async ({ token, dispatch, change }) => {
    const show = () => dispatch(removeMembers({ id, memberIds: userIds }));
    const send = () => service.removeChatGroupMembers(token, { id, userIds });
    const conversation = await change(show, send, getConversationInfos({ ids: [id], onlyKnown: true }));
    if (conversation) dispatch(updateConversations([readConversation(conversation)]));
  });
}

/** Adds or removes administrators of a group. */
export function changeGroupAdmins(id: string, userIds: string[], admin: boolean): Operation {
  return inSession(async (session) => {
    const changed = service.changeChatGroupAdmins(session.token, { id, userIds, admin });
    const conversation = await informIfFailed(session, changed);
    if (conversation) session.dispatch(keepAnswer(conversation));
  });
}
