import { omit, pick } from 'es-toolkit';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { informOfRefusal } from 'zelto-app-base/alerts/alerts';
import {
  appendMessage,
  changeChatThreadFollowing,
  deleteMessages,
  replaceMessage,
  updateMessages,
} from 'zelto-app-base/chat/actions';
import { updateLastSendMessageTime } from 'zelto-app-base/chat/conversations/trackings/state';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { getChatFormId } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import { SEND_MESSAGE_TIMEOUT } from 'zelto-app-base/model/appConstants';
import {
  MESSAGE_STATUS_FAIL,
  MESSAGE_STATUS_REVOKE,
  MESSAGE_STATUS_SENDING,
  MESSAGE_STATUS_SENT,
  MESSAGE_TYPE_USER,
} from 'zelto-app-base/model/messages';
import type { ChatMessageWire } from 'zelto-app-base/model/records';
import * as service from 'zelto-app-base/service-client/chat';
import type { ApiError } from 'zelto-app-base/service-client/request';
import { selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { GetState, ThunkAction } from 'zelto-app-base/store/types';
import { readChatForm } from './composing';
import { findUnsent, forgetUnsent, keepUnsent, markUnsentFailed, settleUnsent, type UnsentMessage } from './unsent';

/** Says later whether somebody else has signed in since. The chat of whoever has only signed out is still there. */
export function watchUser(getState: GetState): () => boolean {
  const userId = selectUserId(getState());
  return () => (selectUserId(getState()) ?? userId) !== userId;
}

/** By message: the attempt to send it that counts. Its failure is the message's, and that of an earlier one isn't. */
const attempts = new Map<string, AbortController>();

interface Attempt {
  /** Is aborted when another attempt takes over. */
  signal: AbortSignal;
  end(): void;
}

export function beginAttempt(id: string): Attempt {
  attempts.get(id)?.abort();
  const attempt = new AbortController();
  attempts.set(id, attempt);
  const end = () => {
    if (attempts.get(id) === attempt) attempts.delete(id);
  };
  return { signal: attempt.signal, end };
}

const turns = new Map<string, Promise<void>>();

/**
 * Calls `send` once all that was to be sent to the same place before has been answered or has failed, or the line would
 * bring messages out of order. An attempt that another takes over holds nobody up.
 */
export function takeTurn(place: string, signal: AbortSignal, send: () => Promise<void>): Promise<void> {
  const sent = (turns.get(place) ?? Promise.resolve()).then(() => {
    const takenOver = new Promise<void>((resolve) => signal.addEventListener('abort', () => resolve(), { once: true }));
    return signal.aborted ? undefined : Promise.race([send(), takenOver]);
  });
  turns.set(place, sent);
  return sent.finally(() => {
    if (turns.get(place) === sent) turns.delete(place);
  });
}

/** Also ends the way of a message that was never sent. One that has been removed meanwhile stays away. */
export function markFailed(id: string): ThunkAction<void> {
  return (dispatch, getState) => {
    const status = selectMessages(getState()).get(id)?.status;
    if (status === MESSAGE_STATUS_SENDING) dispatch(updateMessages([{ id, status: MESSAGE_STATUS_FAIL }]));
    dispatch(markUnsentFailed(id));
  };
}

/**
 * The service has taken a message under its own id: the device learns it from the answer to the call, however late, or from
 * a push. `sent` is the message as it was sent, for when it is no longer there.
 */
export function settleMessage(localId: string, id: string, sent?: ChatMessageWire): ThunkAction<void> {
  return (dispatch, getState) => {
    const messages = selectMessages(getState());
    const known = messages.get(id);
    const local: ChatMessageWire | undefined = messages.get(localId) ?? (known ? undefined : sent);
    dispatch(settleUnsent([{ cid: localId, id }]));
    if (!local) return;
    const isRevoked = local.status === MESSAGE_STATUS_REVOKE;
    if (!local.repliedThreadId) {
      dispatch(changeChatThreadFollowing({ threadId: id, startFollowTime: local.createdTimeMs ?? undefined }));
    }
    // a page or a push may have brought it already, with more than is known here
    const news: Partial<ChatMessageWire> = known
      ? pick(known, ['conversationId', 'topicId', 'repliedThreadId'])
      : { ...omit(local, ['cid']), status: MESSAGE_STATUS_SENT };
    dispatch(replaceMessage(localId, { ...news, ...(isRevoked && pick(local, ['status', 'revokedBy'])), id }));
    const { conversationId } = local;
    const isAnswered = readChatForm(conversationId, getState).targetMessageId === localId;
    if (isAnswered) dispatch(changeValue(getChatFormId(conversationId), 'targetMessageId', id));
    // deleted on its way
    if (isRevoked) void service.revokeMessages(selectToken(getState()), { ids: [id] }).catch(() => undefined);
  };
}

/**
 * The service's copies of messages tell which of those that were sent from here have arrived, also when the answers to the
 * calls got lost.
 */
export function settleArrived(copies: readonly { id: string; cid?: string | null }[]): ThunkAction<void> {
  return (dispatch, getState) => {
    for (const { id, cid } of copies) {
      if (cid && cid !== id && selectMessages(getState()).has(cid)) dispatch(settleMessage(cid, id));
    }
    dispatch(settleUnsent(copies));
  };
}

/** What shows of a message until the service has it. Its place is found only when its files have been uploaded. */
function toLocalMessage(message: UnsentMessage, userId: string): ChatMessageWire {
  const { id, conversationId, topicId, targetMessageId, repliedThreadId, createdTimeMs, hasFailed } = message;
  const { text, attachments, medias, source } = message;
  const shown = medias ?? attachments ?? [];
  const fields: ChatMessageWire = {
    id,
    conversationId,
    topicId: topicId || undefined,
    targetMessageId: targetMessageId || undefined,
    repliedThreadId: repliedThreadId || undefined,
    attachments: shown.length ? [...shown] : undefined,
    type: MESSAGE_TYPE_USER,
    status: hasFailed ? MESSAGE_STATUS_FAIL : MESSAGE_STATUS_SENDING,
    ownerId: userId,
    createdTimeMs,
  };
  if (medias) return { ...fields, uploadProgress: 0 };
  const receipts = [{ id: userId, ageInMs: 0 }];
  const own = { cid: id, text: text || undefined, source: source ?? undefined, uploadProgress: null };
  return { ...fields, ...own, deliveredUsers: receipts, seenUsers: receipts };
}

/** Shows a message and keeps it until the service has it. */
export function showUnsent(message: UnsentMessage): ThunkAction<ChatMessageWire> {
  return (dispatch, getState) => {
    const local = toLocalMessage(message, selectUserId(getState())!);
    dispatch(keepUnsent(message));
    dispatch(appendMessage(local));
    return local;
  };
}

/** That a message is still on its way or got lost shows at the message. Why the service won't have it doesn't. */
function explainRefusal(failure: ApiError): undefined {
  if (typeof failure.status === 'number' && failure.status < 500) informOfRefusal(failure);
}

/** Gives the answer, or nothing when there was none, when nobody is signed in, or when the message was taken back. */
function request(id: string): ThunkAction<Promise<{ id: string } | undefined>> {
  return async (_dispatch, getState) => {
    const token = selectToken(getState());
    const message = findUnsent(getState(), id);
    if (!token || !message) return undefined;
    const { conversationId, topicId, targetMessageId, repliedThreadId, text, attachments, source } = message;
    const place = { conversationId, topicId, targetMessageId, repliedThreadId, source };
    const content = { text, attachments: attachments?.length ? [...attachments] : undefined };
    return service.sendMessage(token, { cid: id, ...place, ...content }).catch(explainRefusal);
  };
}

/** Shows a message at once and sends it. It stays, as one that failed, until the service has it. */
export function deliver(message: UnsentMessage): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const { id, conversationId, topicId, repliedThreadId, createdTimeMs } = message;
    const isOtherUser = watchUser(getState);
    const { signal, end } = beginAttempt(id);
    if (repliedThreadId) {
      dispatch(changeChatThreadFollowing({ threadId: repliedThreadId, startFollowTime: createdTimeMs }));
    }
    const local = dispatch(showUnsent(message));

    let hasFailed = false;
    const fail = () => {
      if (hasFailed || signal.aborted || isOtherUser()) return;
      hasFailed = true;
      dispatch(markFailed(id));
    };
    const timer = setTimeout(fail, SEND_MESSAGE_TIMEOUT);
    await takeTurn(conversationId, signal, async () => {
      if (hasFailed || isOtherUser()) return;
      const reply = await dispatch(request(id));
      clearTimeout(timer);
      if (isOtherUser()) return;
      if (reply?.id) {
        SoundPlayer.playChatSent();
        dispatch(settleMessage(id, reply.id, local));
      } else {
        fail();
      }
      if (topicId) dispatch(updateLastSendMessageTime({ topicId }));
    });
    clearTimeout(timer);
    end();
  };
}

/** Removes messages that the service never got. */
export function discardUnsent(ids: readonly string[]): ThunkAction<void> {
  return (dispatch) => {
    for (const id of ids) attempts.get(id)?.abort();
    dispatch(forgetUnsent(ids));
    dispatch(deleteMessages([...ids]));
  };
}
