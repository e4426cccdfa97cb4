import { Map } from 'immutable';
import type { ChatMessage, MessageThread } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';
import type { MessageState } from './state';

type State = RootState | null | undefined;

const EMPTY: MessageState = { messages: Map<string, ChatMessage>(), threads: Map<string, MessageThread>() };

/** Empty until the chat slices are added to the store. */
export const selectMessageState = (state: State): MessageState => state?.messageState ?? EMPTY;
export const selectMessages = (state: State) => selectMessageState(state).messages;
export const selectMessageThreads = (state: State) => selectMessageState(state).threads;

/**
 * How many rows of a list to show. Rows that are older than the loaded pages, such as unsent messages, are left out
 * until their page is loaded: the list would otherwise end with them, and load nothing more.
 */
export function countLoadedRows(state: State, threadId: string | undefined): number {
  const { messageIds = [], prevToken, _upperTime = 0 } = selectMessageThreads(state).get(threadId ?? '') ?? {};
  return prevToken ? messageIds.findLastIndex(({ time }) => time >= _upperTime) + 1 : messageIds.length;
}

/** The current id of a message. A message sent from here gets a new id from the service. */
export function findCurrentId(state: State, id: string): string {
  if (selectMessages(state).has(id)) return id;
  for (const { messageIds } of selectMessageThreads(state).values()) {
    const row = messageIds.find(({ sentAs }) => sentAs === id);
    if (row) return row.id;
  }
  return id;
}
