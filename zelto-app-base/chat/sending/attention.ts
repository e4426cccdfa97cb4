import { changeUnseenCount, updateMessages } from 'zelto-app-base/chat/actions';
import { isLocalMessageId } from 'zelto-app-base/chat/messages/model/status';
import { getConversationInfos } from 'zelto-app-base/chat/conversations/infos';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { STATUS_ACTIVE, STATUS_INACTIVE } from 'zelto-app-base/model/domain';
import {
  MESSAGE_STATUS_FAIL,
  MESSAGE_STATUS_SEEN,
  MESSAGE_STATUS_SENDING,
  START_TYPING_ACTION,
  STOP_TYPING_ACTION,
} from 'zelto-app-base/model/messages';
import type { ChatMessage } from 'zelto-app-base/model/records';
import * as service from 'zelto-app-base/service-client/chat';
import { type ApiError, isRefusal } from 'zelto-app-base/service-client/request';
import { inAccount, inSession } from 'zelto-app-base/session/inSession';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { Operation, RootState } from 'zelto-app-base/store/types';

// Reports to the service what the user sees and does in a conversation.

/** The message itself, or the newest earlier one that the service knows. */
function findKnown(state: RootState, { id, conversationId = '' }: ChatMessage): string | undefined {
  if (!isLocalMessageId(id)) return id;
  const threads = selectMessageThreads(state);
  const rows = threads.get(conversationId)?.messageIds ?? [];
  return rows.map((row) => threads.get(row.id)?.lastMessageId ?? row.id).find((each) => !isLocalMessageId(each));
}

/** The user's own messages don't get the status "seen" when viewed, so the last reported one is remembered here. */
let lastReportedId: string | undefined;
/** Messages that the user has seen but the service doesn't know about yet. It still counts them as new. */
const unreportedIds = new Set<string>();

/** Marks a message and all earlier ones as seen. Also accepts the id of a thread, for its newest message. */
export function seenMessage(lastMessageId?: string | null): Operation {
  return inAccount(async ({ token, dispatch, getState, changeAnyway }) => {
    const state = getState();
    const id = selectMessageThreads(state).get(lastMessageId ?? '')?.lastMessageId || lastMessageId;
    const message = selectMessages(state).get(id ?? '');
    if (!message || message.status === MESSAGE_STATUS_SENDING) return;
    const { status, ownerId, conversationId } = message;
    const isOwn = ownerId === selectUserId(state);
    // on an own message, "seen" means that others have seen it
    if (status === MESSAGE_STATUS_SEEN && !isOwn && !unreportedIds.has(message.id)) return;
    const keepsStatus = !conversationId || isOwn || status === MESSAGE_STATUS_FAIL;
    if (!keepsStatus) dispatch(updateMessages([{ id: message.id, status: MESSAGE_STATUS_SEEN }]));
    const show = () => conversationId && dispatch(changeUnseenCount({ conversationId, unseenCount: 0 }));
    const knownId = findKnown(state, message);
    if (!knownId || (isOwn && knownId === lastReportedId)) {
      show();
      return;
    }
    lastReportedId = knownId;
    unreportedIds.delete(message.id);
    try {
      const send = () => service.changeMessageStatus(token, { ids: [knownId], status: MESSAGE_STATUS_SEEN });
      await changeAnyway(show, send, getConversationInfos({ ids: conversationId ? [conversationId] : [], onlyKnown: true }));
    } catch (failure) {
      if (!isRefusal(failure as ApiError)) unreportedIds.add(message.id);
      lastReportedId = undefined;
      throw failure;
    }
  });
}

export const notifyTyping = (conversationId: string, typing = false): Operation<unknown> =>
  inSession(({ token }) =>
    service.notifyConversationTyping(token, {
      id: conversationId,
      status: typing ? START_TYPING_ACTION : STOP_TYPING_ACTION,
    }),
  );

/** Reports whether the user has the conversation open. */
export const changeConversationStatus = (conversationId: string, active = false): Operation<unknown> =>
  inSession(({ token }) =>
    service.changeConversationStatus(token, { id: conversationId, status: active ? STATUS_ACTIVE : STATUS_INACTIVE }),
  );
