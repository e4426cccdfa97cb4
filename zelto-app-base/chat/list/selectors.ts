/*
 * Reads the chat list's screen state and derives the sorted ids of the accepted and ignored
 * conversations. The screen readers fall back to 0, false or null while that state is missing. For
 * the ids, the conversations are split by list, the requested part is sorted with the help of
 * threads and messages, and the result is compared with the array returned last time. That last
 * array lives in this module, so all callers share it.
 */
import { Map } from 'immutable';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import type { ConversationInfo } from 'zelto-app-base/model/records';
import { rememberLast } from 'zelto-app-base/model/remember';
import type { RootState } from 'zelto-app-base/store/types';
import { type ListType, sortConversations, splitConversations } from './model/listing';

type State = RootState | null | undefined;

export const selectConversationScreenState = (state: State) => state?.conversationScreenState ?? null;
export const selectConversationScreenIndex = (state: State) => selectConversationScreenState(state)?.index ?? 0;
export const selectConversationSelections = (state: State) => selectConversationScreenState(state)?.selections ?? null;

export const isConversationListEditing = (state: State) => selectConversationScreenState(state)?.editingConversationList ?? false;

export const isIncognitoListEditing = (state: State) => selectConversationScreenState(state)?.editingIncognitoList ?? false;

/** Whether the user is selecting conversations in either list. */
export const isChoosing = (state: State) => isConversationListEditing(state) || isIncognitoListEditing(state);

const NO_CONVERSATIONS = Map<string, ConversationInfo>();

/**
 * One split result holds both lists, so a single remembered result serves either `type`.
 */
const splitOnce = rememberLast(splitConversations);

/** Unsorted. */
export const selectListedConversations = (state: State, type: ListType) =>
  splitOnce(selectConversations(state) ?? NO_CONVERSATIONS)[type];

/**
 * Each call makes a selector with its own remembered sort and its own `ids`. If the two lists
 * shared these, reading them in turn would replace the array each time.
 */
function idSelector(type: ListType) {
  let ids: readonly string[] = [];
  const sortOnce = rememberLast(sortConversations);
  return (state: State): readonly string[] => {
    // Threads and messages are inputs too, so a new message can run the sort again without moving
    // a row. With `ids` ['a', 'b'], a new ['a', 'b'] is dropped for the old array, while ['b',
    // 'a'] replaces it. The length check catches ['a'], which differs at no index.
    const sorted = sortOnce(selectListedConversations(state, type), selectMessageThreads(state), selectMessages(state));
    // return the old array if the order is unchanged
    if (sorted.length !== ids.length || sorted.some((id, at) => id !== ids[at])) ids = sorted;
    return ids;
  };
}

/**
 * Built once, when the module loads. A selector built on each call would start from an empty `ids`
 * and lose the stable array.
 */
const idSelectors = { accepted: idSelector('accepted'), ignored: idSelector('ignored') };

/** The ids of a list's conversations, newest first. Returns the same array until a row is added, removed or moved. */
export const selectConversationIds = (state: State, type: ListType) => idSelectors[type](state);
