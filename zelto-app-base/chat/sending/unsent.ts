import { randomText } from 'platform/randomText';
import { FORM_UNSENT_MESSAGES, getForm } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import type { Attachment, ChatMessageSource } from 'zelto-app-base/model/records';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import type { RootState, ThunkAction } from 'zelto-app-base/store/types';

/** Where a message goes, and from where. */
export interface ChatMessagePlace {
  conversationId: string;
  topicId?: string | null;
  /** The message that it answers. */
  targetMessageId?: string | null;
  /** The message whose thread of replies it belongs to. */
  repliedThreadId?: string | null;
  /** Where the chat was opened from. */
  source?: ChatMessageSource | null;
}

/** What the user has composed, as the service is to get it. It stays with the form until the service has it. */
export interface UnsentMessage extends ChatMessagePlace {
  id: string;
  text?: string | null;
  attachments?: readonly Attachment[] | null;
  /** Files that have to be uploaded before, in place of attachments. */
  medias?: readonly Attachment[];
  createdTimeMs: number;
  /** Whether it waits for the user to try again. */
  hasFailed?: boolean;
}

const LOCAL_PREFIX = 'message-';

/** The service knows a message that comes again by this id: no two may share it, not even from two devices. */
export const newLocalMessageId = () => `${LOCAL_PREFIX}${Date.now()}-${randomText()}`;

/** Whether the service doesn't know the message under this id. */
export const isLocalMessageId = (id: string) => id.startsWith(LOCAL_PREFIX);

const NONE: readonly UnsentMessage[] = [];

/** In the order in which they were written. */
export const selectUnsentMessages = (state: RootState) =>
  (getForm(FORM_UNSENT_MESSAGES, null, state).messages as readonly UnsentMessage[] | undefined) ?? NONE;

export const findUnsent = (state: RootState, id: string) => selectUnsentMessages(state).find((message) => message.id === id);

/** The message that this one answers, while it waits itself. */
export function findUnsentTarget(state: RootState, id: string): UnsentMessage | undefined {
  const { targetMessageId, repliedThreadId } = findUnsent(state, id) ?? {};
  return findUnsent(state, targetMessageId ?? '') ?? findUnsent(state, repliedThreadId ?? '');
}

export const findUnsentAnswers = (state: RootState, id: string) =>
  selectUnsentMessages(state).filter(({ targetMessageId, repliedThreadId }) => [targetMessageId, repliedThreadId].includes(id));

/** The others that failed with a message: what it answers, what answers it, and so on. */
export function findFailedWith(state: RootState, id: string): UnsentMessage[] {
  const ids = new Set([id]);
  // it grows as it is read
  for (const known of ids) {
    const linked = [findUnsentTarget(state, known), ...findUnsentAnswers(state, known)];
    for (const message of linked) if (message?.hasFailed) ids.add(message.id);
  }
  ids.delete(id);
  return selectUnsentMessages(state).filter((message) => ids.has(message.id));
}

function changeUnsent(change: (messages: readonly UnsentMessage[]) => readonly UnsentMessage[]): ThunkAction<void> {
  return (dispatch, getState) => {
    dispatch(changeValue(FORM_UNSENT_MESSAGES, 'messages', change(selectUnsentMessages(getState()))));
    // the page may end at any time
    flushReduxStore();
  };
}

/** Keeps a message for as long as the service doesn't have it, in place of what was kept under its id. */
export const keepUnsent = (message: UnsentMessage) =>
  changeUnsent((messages) => [...messages.filter(({ id }) => id !== message.id), message]);

export function markUnsentFailed(id: string): ThunkAction<void> {
  return changeUnsent((messages) => messages.map((each) => (each.id === id ? { ...each, hasFailed: true } : each)));
}

/** By their ids here: what the user has taken back, though the service may have got it, or get it yet. */
export const selectTakenBack = (state: RootState): readonly string[] =>
  (getForm(FORM_UNSENT_MESSAGES, null, state).takenBack as readonly string[] | undefined) ?? [];

const MOST_TAKEN_BACK = 50;

export const changeTakenBack = (ids: readonly string[]) =>
  changeValue(FORM_UNSENT_MESSAGES, 'takenBack', ids.slice(-MOST_TAKEN_BACK));

/** The user doesn't want to send these any more. Those that answer them become ordinary messages. */
export function takeBackUnsent(ids: readonly string[]): ThunkAction<void> {
  return (dispatch, getState) => {
    dispatch(changeTakenBack([...selectTakenBack(getState()), ...ids]));
    const leave = (id: string | null | undefined) => (id && ids.includes(id) ? null : id);
    const leaveForgotten = (message: UnsentMessage): UnsentMessage => ({
      ...message,
      targetMessageId: leave(message.targetMessageId),
      repliedThreadId: leave(message.repliedThreadId),
    });
    dispatch(changeUnsent((messages) => messages.filter(({ id }) => !ids.includes(id)).map(leaveForgotten)));
  };
}

/**
 * The service has these messages, as it tells by the ids that they had here: they no longer wait, and those that answer them
 * name them as the service does.
 */
export function settleUnsent(messages: readonly { id: string; cid?: string | null }[]): ThunkAction<void> {
  return (dispatch, getState) => {
    const ids = new Map(messages.flatMap(({ id, cid }) => (cid ? [[cid, id]] : [])));
    const isSettled = ({ id }: UnsentMessage) => ids.has(id);
    if (!selectUnsentMessages(getState()).some(isSettled)) return;
    const rename = (id?: string | null) => ids.get(id ?? '') ?? id;
    const renameAll = (message: UnsentMessage): UnsentMessage => ({
      ...message,
      targetMessageId: rename(message.targetMessageId),
      repliedThreadId: rename(message.repliedThreadId),
    });
    dispatch(changeUnsent((unsent) => unsent.filter((message) => !isSettled(message)).map(renameAll)));
  };
}
