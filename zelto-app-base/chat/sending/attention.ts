import { changeUnseenCount, updateMessages } from 'zelto-app-base/chat/actions';
import { views } from 'zelto-app-base/chat/conversations/ownChanges';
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
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';
import { isLocalMessageId } from './unsent';

// What the user looks at and does in a conversation, as the service and the others learn it.

type Operation = ThunkAction<Promise<void>>;

/** The message itself, or the newest before it that the service knows. */
function findKnown(state: RootState, { id, conversationId = '' }: ChatMessage): string | undefined {
  if (!isLocalMessageId(id)) return id;
  const threads = selectMessageThreads(state);
  const rows = threads.get(conversationId)?.messageIds ?? [];
  return rows.map((row) => threads.get(row.id)?.lastMessageId ?? row.id).find((each) => !isLocalMessageId(each));
}

/** One's own messages don't become "seen" by looking at them, so they can't tell that this was reported. */
let lastReportedId: string | undefined;
/** Messages that the user has seen without the service learning of it: it still counts them as new. */
const unreportedIds = new Set<string>();

/** The user has seen a message, or the newest of the thread with this id, and so all before it. */
export function seenMessage(lastMessageId?: string | null): Operation {
  return inAccount(async ({ token, dispatch, getState }) => {
    const state = getState();
    const id = selectMessageThreads(state).get(lastMessageId ?? '')?.lastMessageId || lastMessageId;
    const message = selectMessages(state).get(id ?? '');
    if (!message || message.status === MESSAGE_STATUS_SENDING) return;
    const { status, ownerId, conversationId } = message;
    if (status === MESSAGE_STATUS_SEEN && !unreportedIds.has(message.id)) return;

    const isOwn = ownerId === selectUserId(state);
    if (conversationId) {
      const keepsStatus = isOwn || status === MESSAGE_STATUS_FAIL;
      if (!keepsStatus) dispatch(updateMessages([{ id: message.id, status: MESSAGE_STATUS_SEEN }]));
      dispatch(changeUnseenCount({ conversationId, unseenCount: 0 }));
    }
    const knownId = findKnown(state, message);
    if (!knownId || (isOwn && knownId === lastReportedId)) return;
    lastReportedId = knownId;
    unreportedIds.delete(message.id);
    const reported = service.changeMessageStatus(token, { ids: [knownId], status: MESSAGE_STATUS_SEEN });
    try {
      await (conversationId ? views.follow(conversationId, reported) : reported);
    } catch (failure) {
      if (!isRefusal(failure as ApiError)) unreportedIds.add(message.id);
      lastReportedId = undefined;
      throw failure;
    }
  });
}

export const notifyTyping = (conversationId: string, typing = false): Operation =>
  inSession(({ token }) =>
    service.notifyConversationTyping(token, {
      id: conversationId,
      status: typing ? START_TYPING_ACTION : STOP_TYPING_ACTION,
    }),
  );

/** Whether the user has the conversation open. */
export const changeConversationStatus = (conversationId: string, active = false): Operation =>
  inSession(({ token }) =>
    service.changeConversationStatus(token, { id: conversationId, status: active ? STATUS_ACTIVE : STATUS_INACTIVE }),
  );
