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

export function forgetUnsent(ids: readonly string[]): ThunkAction<void> {
  return (dispatch, getState) => {
    const isForgotten = ({ id }: UnsentMessage) => ids.includes(id);
    if (selectUnsentMessages(getState()).some(isForgotten)) {
      dispatch(changeUnsent((messages) => messages.filter((message) => !isForgotten(message))));
    }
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
