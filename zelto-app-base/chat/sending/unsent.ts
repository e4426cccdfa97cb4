import { memoize, sortBy } from 'es-toolkit';
import { currentTime } from 'platform/clock';
import { randomText } from 'platform/randomText';
import { isLocalMessageId, LOCAL_PREFIX } from 'zelto-app-base/chat/messages/model/status';
import { threadsOf } from 'zelto-app-base/chat/messages/model/threads';
import { FORM_UNSENT_MESSAGES, getChatFormId, getForm } from 'zelto-app-base/forms/selectors';
import { changeValue, changeValues, type Form } from 'zelto-app-base/forms/state';
import type { Attachment, ChatMessageSource } from 'zelto-app-base/model/records';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';
import { selectChatForm } from './selectors';

/** Where a message is sent to, and where the chat was opened from. */
export interface ChatMessagePlace {
  conversationId: string;
  topicId?: string | null;
  /** The message that it replies to. */
  targetMessageId?: string | null;
  /** The message that started the reply thread. */
  repliedThreadId?: string | null;
  /** Where the chat was opened from. */
  source?: ChatMessageSource | null;
}

/** A message as the service will receive it. It is stored among the forms until the service has confirmed it. */
export interface UnsentMessage extends ChatMessagePlace {
  id: string;
  text?: string | null;
  attachments?: readonly Attachment[] | null;
  /** Files to upload before sending. They replace `attachments`. */
  medias?: readonly Attachment[];
  createdTimeMs: number;
  /** Whether sending has failed and waits for the user to try again. */
  hasFailed?: boolean;
}

/** The service uses this id to detect repeated requests, so it must be unique, even across devices. */
export const newLocalMessageId = () => `${LOCAL_PREFIX}${currentTime()}-${randomText()}`;

const readMessages = memoize(
  (form: Form): readonly UnsentMessage[] =>
    sortBy(
      Object.entries(form).flatMap(([id, message]) => (message && isLocalMessageId(id) ? (message as UnsentMessage) : [])),
      ['createdTimeMs'],
    ),
  { cache: new WeakMap() as never },
);

/** Sorted by the time of writing. Each has a field of its own, since other pages may be sending messages too. */
export const selectUnsentMessages = (state: RootState) => readMessages(getForm(FORM_UNSENT_MESSAGES, null, state));

export const findUnsent = (state: RootState, id: string) => selectUnsentMessages(state).find((message) => message.id === id);

/** The unsent message that this one replies to. */
export function findUnsentTarget(state: RootState, id: string): UnsentMessage | undefined {
  const { targetMessageId, repliedThreadId } = findUnsent(state, id) ?? {};
  return findUnsent(state, targetMessageId ?? '') ?? findUnsent(state, repliedThreadId ?? '');
}

export const findUnsentAnswers = (state: RootState, id: string) =>
  selectUnsentMessages(state).filter(({ targetMessageId, repliedThreadId }) => [targetMessageId, repliedThreadId].includes(id));

/** All other failed messages that are linked to this one by replies. */
export function findFailedWith(state: RootState, id: string): UnsentMessage[] {
  const ids = new Set([id]);
  // the set grows during the loop
  for (const known of ids) {
    const linked = [findUnsentTarget(state, known), ...findUnsentAnswers(state, known)];
    for (const message of linked) if (message?.hasFailed) ids.add(message.id);
  }
  ids.delete(id);
  return selectUnsentMessages(state).filter((message) => ids.has(message.id));
}

function changeUnsent(change: (messages: readonly UnsentMessage[]) => readonly UnsentMessage[]): ThunkAction<void> {
  return (dispatch, getState) => {
    const messages = selectUnsentMessages(getState());
    const gone = Object.fromEntries(messages.map(({ id }) => [id, undefined]));
    const left = Object.fromEntries(change(messages).map((message) => [message.id, message]));
    dispatch(changeValues(FORM_UNSENT_MESSAGES, { ...gone, ...left }));
    // store at once, because the page may be closed at any time
    flushReduxStore();
  };
}

/** Stores an unsent message, replacing any with the same id. */
export const keepUnsent = (message: UnsentMessage) =>
  changeUnsent((messages) => [...messages.filter(({ id }) => id !== message.id), message]);

export function markUnsentFailed(id: string): ThunkAction<void> {
  return changeUnsent((messages) => messages.map((each) => (each.id === id ? { ...each, hasFailed: true } : each)));
}

/**
 * Local ids of messages that the user took back. The service may have received them anyway, or may still receive them.
 */
export const selectTakenBack = (state: RootState): readonly string[] =>
  (getForm(FORM_UNSENT_MESSAGES, null, state).takenBack as readonly string[] | undefined) ?? [];

const MOST_TAKEN_BACK = 50;

export const changeTakenBack = (ids: readonly string[]) =>
  changeValue(FORM_UNSENT_MESSAGES, 'takenBack', ids.slice(-MOST_TAKEN_BACK));

/** Removes messages that the user no longer wants to send. Replies to them become normal messages. */
export function takeBackUnsent(ids: readonly string[]): ThunkAction<void> {
  return (dispatch, getState) => {
    dispatch(changeTakenBack([...selectTakenBack(getState()), ...ids]));
    const keepId = (id: string | null | undefined) => (id && ids.includes(id) ? null : id);
    const withoutRemoved = (message: UnsentMessage): UnsentMessage => ({
      ...message,
      targetMessageId: keepId(message.targetMessageId),
      repliedThreadId: keepId(message.repliedThreadId),
    });
    dispatch(changeUnsent((messages) => messages.filter(({ id }) => !ids.includes(id)).map(withoutRemoved)));
  };
}

/**
 * Removes messages from the unsent ones once the service has confirmed them. `cid` is the local id, `id` the new one;
 * replies to them are updated to the new id, also those that are still being written.
 */
export function settleUnsent(messages: readonly { id: string; cid?: string | null }[]): ThunkAction<void> {
  return (dispatch, getState) => {
    const ids = new Map(messages.flatMap(({ id, cid }) => (cid ? [[cid, id]] : [])));
    const isSettled = ({ id }: UnsentMessage) => ids.has(id);
    const settled = selectUnsentMessages(getState()).filter(isSettled);
    if (!settled.length) return;
    for (const message of settled) {
      for (const threadId of threadsOf(message)) {
        const isAnswered = selectChatForm(getState(), threadId).targetMessageId === message.id;
        if (isAnswered) dispatch(changeValue(getChatFormId(threadId), 'targetMessageId', ids.get(message.id)));
      }
    }
    const rename = (id?: string | null) => ids.get(id ?? '') ?? id;
    const renameAll = (message: UnsentMessage): UnsentMessage => ({
      ...message,
      targetMessageId: rename(message.targetMessageId),
      repliedThreadId: rename(message.repliedThreadId),
    });
    dispatch(changeUnsent((unsent) => unsent.filter((message) => !isSettled(message)).map(renameAll)));
  };
}
