import { omit, pick } from 'es-toolkit';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { deleteFile, isOnDisk } from 'platform/files/disk';
import { informOfRefusal } from 'zelto-app-base/alerts/alerts';
import {
  appendMessage,
  changeChatThreadFollowing,
  deleteMessages,
  replaceMessage,
  updateMessages,
} from 'zelto-app-base/chat/actions';
import { updateLastSendMessageTime } from 'zelto-app-base/chat/conversations/trackings/state';
import { readMessage } from 'zelto-app-base/chat/messages/model/reading';
import { selectMessages } from 'zelto-app-base/chat/messages/selectors';
import { SEND_MESSAGE_TIMEOUT } from 'zelto-app-base/model/appConstants';
import { MEDIA_TYPE_AUDIO, TIME_SEC } from 'zelto-app-base/model/domain';
import {
  MESSAGE_STATUS_FAIL,
  MESSAGE_STATUS_REVOKE,
  MESSAGE_STATUS_SENDING,
  MESSAGE_STATUS_SENT,
  MESSAGE_TYPE_USER,
} from 'zelto-app-base/model/messages';
import type { Attachment, ChatMessageWire } from 'zelto-app-base/model/records';
import * as service from 'zelto-app-base/service-client/chat';
import type { ApiError } from 'zelto-app-base/service-client/request';
import { selectToken, selectUserId } from 'zelto-app-base/session/selectors';
import type { GetState, Operation, ThunkAction } from 'zelto-app-base/store/types';
import { completePlace } from './composing';
import {
  changeTakenBack,
  findUnsent,
  findUnsentAnswers,
  findUnsentTarget,
  keepUnsent,
  markUnsentFailed,
  selectTakenBack,
  settleUnsent,
  takeBackUnsent,
  type UnsentMessage,
} from './unsent';

/**
 * Returns a function that tells whether another user has signed in since. After signing out only, the old chat is still
 * loaded.
 */
export function watchUser(getState: GetState): () => boolean {
  const userId = selectUserId(getState());
  return () => (selectUserId(getState()) ?? userId) !== userId;
}

/** The current attempt to send each message. A failure of an earlier attempt is ignored. */
const attempts = new Map<string, Attempt>();

interface Attempt {
  /** Aborted when a new attempt starts or the message must not be sent any more. */
  signal: AbortSignal;
  abort(): void;
  end(): void;
  /** Resolves when the attempt ends or is aborted. */
  ended: Promise<void>;
}

export function beginAttempt(id: string): Attempt {
  attempts.get(id)?.abort();
  const controller = new AbortController();
  let settle = () => undefined as void;
  const ended = new Promise<void>((resolve) => (settle = resolve));
  const end = () => {
    if (attempts.get(id) === attempt) attempts.delete(id);
    settle();
  };
  const abort = () => {
    controller.abort();
    end();
  };
  const attempt: Attempt = { signal: controller.signal, abort, end, ended };
  attempts.set(id, attempt);
  return attempt;
}

/** Waits until the promise settles, the attempt is aborted or `patience` milliseconds have passed. */
function waitFor(promise: Promise<unknown>, signal: AbortSignal, patience?: number): Promise<void> {
  return new Promise((resolve) => {
    const timer = patience === undefined ? undefined : setTimeout(resolve, patience);
    const end = () => {
      clearTimeout(timer);
      resolve();
    };
    promise.then(end, end);
    if (signal.aborted) end();
    else signal.addEventListener('abort', end, { once: true });
  });
}

const turns = new Map<string, Promise<void>>();

/**
 * Calls `send` after all earlier messages to the same place were sent, because the network could deliver them out of
 * order. A message that must be prepared first (`ready`) holds up others only once it is ready.
 */
export function takeTurn(place: string, signal: AbortSignal, send: () => Promise<void>, ready?: Promise<unknown>): Promise<void> {
  const before = turns.get(place) ?? Promise.resolve();
  const begun = ready ? ready.then(() => waitFor(before, signal, SEND_MESSAGE_TIMEOUT)) : before;
  const sent = begun.then(() => (signal.aborted ? undefined : send()));
  const turn = begun.then(() => waitFor(sent, signal, SEND_MESSAGE_TIMEOUT));
  turns.set(place, turn);
  void turn.then(() => {
    if (turns.get(place) === turn) turns.delete(place);
  });
  return waitFor(sent, signal);
}

/**
 * Marks a message as failed, and with it the unsent replies to it, which can't be sent without it. Does nothing if the
 * message was removed.
 */
export function markFailed(id: string): ThunkAction<void> {
  return (dispatch, getState) => {
    for (const answer of findUnsentAnswers(getState(), id)) {
      attempts.get(answer.id)?.abort();
      dispatch(markFailed(answer.id));
    }
    const status = selectMessages(getState()).get(id)?.status;
    if (status === MESSAGE_STATUS_SENDING) dispatch(updateMessages([{ id, status: MESSAGE_STATUS_FAIL }]));
    dispatch(markUnsentFailed(id));
  };
}

/**
 * Deletes a message that the user deleted while it was being sent. If that fails, it is tried again when the next copy
 * of the message arrives.
 */
function deleteArrived(localId: string, id: string): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    dispatch(updateMessages([{ id, status: MESSAGE_STATUS_REVOKE, revokedBy: selectUserId(getState()) }]));
    const isOtherUser = watchUser(getState);
    const deleted = service.revokeMessages(selectToken(getState()), { ids: [id] }).then(() => true);
    const isDone = await deleted.catch(() => false);
    if (isDone && !isOtherUser()) dispatch(changeTakenBack(selectTakenBack(getState()).filter((each) => each !== localId)));
  };
}

/**
 * Called when the service has accepted a message and given it a new id. The id comes from the answer, which may be
 * late, or from a push. `sent` is used if the message is no longer in the store.
 */
function settleMessage(localId: string, id: string, sent?: ChatMessageWire): ThunkAction<void> {
  return (dispatch, getState) => {
    const messages = selectMessages(getState());
    const stored = messages.get(id);
    // a push about a reaction may have stored the reaction only, without the message
    const known = stored?.createdTimeMs ? stored : undefined;
    const local: ChatMessageWire | undefined = messages.get(localId) ?? (known ? undefined : sent);
    dispatch(settleUnsent([{ cid: localId, id }]));
    if (selectTakenBack(getState()).includes(localId)) void dispatch(deleteArrived(localId, id));
    if (!local) return;
    if (!local.repliedThreadId) {
      dispatch(changeChatThreadFollowing({ threadId: id, startFollowTime: local.createdTimeMs ?? undefined }));
    }
    // a page or push may have brought it already, with newer data
    const news: Partial<ChatMessageWire> = known
      ? pick(known, ['conversationId', 'topicId', 'repliedThreadId'])
      : { ...omit(local, ['cid']), status: MESSAGE_STATUS_SENT };
    dispatch(replaceMessage(localId, { ...news, id }));
  };
}

/**
 * Finds sent messages among the service's copies and marks them as delivered, even if the answers to the requests were
 * lost.
 */
export function settleArrived(copies: readonly { id: string; cid?: string | null }[]): ThunkAction<void> {
  return (dispatch, getState) => {
    for (const { id, cid } of copies) {
      if (!cid || cid === id) continue;
      if (selectMessages(getState()).has(cid)) dispatch(settleMessage(cid, id));
      else if (selectTakenBack(getState()).includes(cid)) void dispatch(deleteArrived(cid, id));
    }
    dispatch(settleUnsent(copies));
  };
}

/** The message to show until the service has confirmed it. */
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

/** Shows a message and stores it until the service has confirmed it. A reply moves its thread to the end of the chat. */
export function showUnsent(message: UnsentMessage): ThunkAction<ChatMessageWire> {
  return (dispatch, getState) => {
    const { repliedThreadId, createdTimeMs } = message;
    const local = toLocalMessage(message, selectUserId(getState())!);
    if (repliedThreadId) {
      dispatch(changeChatThreadFollowing({ threadId: repliedThreadId, startFollowTime: createdTimeMs }));
    }
    dispatch(keepUnsent(message));
    dispatch(appendMessage(local));
    return local;
  };
}

/** Explains why the service refused a message. Other failures are only marked on the message itself. */
function explainRefusal(failure: ApiError): undefined {
  if (typeof failure.status === 'number' && failure.status < 500) informOfRefusal(failure);
}

/** Loads the message that is replied to, which may be missing after a restart. Its thread would then be unknown. */
function loadTarget(token: string, { targetMessageId, repliedThreadId }: UnsentMessage): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    if (!targetMessageId || repliedThreadId || selectMessages(getState()).has(targetMessageId)) return;
    const target = await service.getChatMessageInfo(token, { id: targetMessageId }).catch(() => undefined);
    if (target?.id) dispatch(updateMessages([readMessage(target)]));
  };
}

/** Sends a message. Returns undefined if the user is signed out or the message was taken back. */
function request(id: string): Operation<{ id: string }> {
  return async (dispatch, getState) => {
    const token = selectToken(getState());
    const written = findUnsent(getState(), id);
    if (!token || !written) return undefined;
    await dispatch(loadTarget(token, written));
    const current = findUnsent(getState(), id);
    if (!current) return undefined;
    const message = completePlace(current, getState());
    const { conversationId, topicId, targetMessageId, repliedThreadId, text, attachments, source } = message;
    if (repliedThreadId && repliedThreadId !== written.repliedThreadId) dispatch(showUnsent(message));
    const place = { conversationId, topicId, targetMessageId, repliedThreadId, source };
    const content = { text, attachments: attachments?.length ? [...attachments] : undefined };
    return service.sendMessage(token, { cid: id, ...place, ...content });
  };
}

/** Without an answer after this time, a message is sent a second time. The next ones wait for it, to keep the order. */
const PATIENCE = 5 * TIME_SEC;

/** Resolves to the first answer. The service stores a message only once. */
function sendAgainIfLate(id: string): Operation<{ id: string }> {
  return async (dispatch) => {
    const first = dispatch(request(id));
    const hasEnded = first.then(
      () => true,
      () => true,
    );
    const isLate = new Promise<false>((resolve) => setTimeout(resolve, PATIENCE, false));
    if (await Promise.race([hasEnded, isLate])) return first;
    return Promise.any([first, dispatch(request(id))]).catch(() => first);
  };
}

/**
 * Sends a message that is already shown. Marks it as failed when no answer comes in time. A late answer still counts.
 */
function send(id: string, isOver: () => boolean): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const isOtherUser = watchUser(getState);
    const local = selectMessages(getState()).get(id);
    const fail = () => {
      if (!isOver()) dispatch(markFailed(id));
    };
    const timer = setTimeout(fail, SEND_MESSAGE_TIMEOUT);
    const reply = await dispatch(sendAgainIfLate(id)).catch(explainRefusal);
    clearTimeout(timer);
    if (isOtherUser()) return;
    if (reply?.id) {
      SoundPlayer.playChatSent();
      dispatch(settleMessage(id, reply.id, local));
    } else {
      fail();
    }
    if (local?.topicId) dispatch(updateLastSendMessageTime({ topicId: local.topicId }));
  };
}

/** Shows a message at once and sends it. If that fails, it stays in the list, marked as failed. */
export function deliver(message: UnsentMessage): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const { id, conversationId } = message;
    const isOtherUser = watchUser(getState);
    const { signal, end } = beginAttempt(id);
    const isOver = () => signal.aborted || isOtherUser();
    dispatch(showUnsent(message));

    let isWaiting = true;
    while (isWaiting && !isOver()) {
      let answeredId: string | undefined;
      await takeTurn(conversationId, signal, async () => {
        if (isOver()) return;
        answeredId = findUnsentTarget(getState(), id)?.id;
        if (!answeredId) await dispatch(send(id, isOver));
      });
      // a reply to a photo that is still uploading must not hold up other messages
      const other = attempts.get(answeredId ?? '');
      if (other) await waitFor(other.ended, signal);
      else if (answeredId) dispatch(markFailed(id));
      isWaiting = other !== undefined;
    }
    end();
  };
}

/** Deletes the local copies of voice notes that were sent or never will be. */
export async function deleteRecordings(medias: readonly Attachment[] = []): Promise<void> {
  for (const { type, url = '' } of medias) if (type === MEDIA_TYPE_AUDIO && isOnDisk(url)) await deleteFile(url);
}

/** Removes messages that the service never received. */
export function discardUnsent(ids: readonly string[]): ThunkAction<void> {
  return (dispatch, getState) => {
    for (const id of ids) void deleteRecordings(findUnsent(getState(), id)?.medias);
    for (const id of ids) attempts.get(id)?.abort();
    dispatch(takeBackUnsent(ids));
    // replies to them become normal messages
    dispatch(updateMessages(ids.map((id) => ({ id, status: MESSAGE_STATUS_REVOKE }))));
    dispatch(deleteMessages([...ids]));
  };
}
