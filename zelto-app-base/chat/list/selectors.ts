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

export const isConversationListEditing = (state: State) =>
  selectConversationScreenState(state)?.editingConversationList ?? false;

export const isIncognitoListEditing = (state: State) =>
  selectConversationScreenState(state)?.editingIncognitoList ?? false;

/** Whether several of either list are being chosen. */
export const isChoosing = (state: State) => isConversationListEditing(state) || isIncognitoListEditing(state);

const NO_CONVERSATIONS = Map<string, ConversationInfo>();

const splitOnce = rememberLast(splitConversations);

/** In no order of its own. */
export const selectListedConversations = (state: State, type: ListType) =>
  splitOnce(selectConversations(state) ?? NO_CONVERSATIONS)[type];

function idSelector(type: ListType) {
  let ids: readonly string[] = [];
  const sortOnce = rememberLast(sortConversations);
  return (state: State): readonly string[] => {
    const sorted = sortOnce(selectListedConversations(state, type), selectMessageThreads(state), selectMessages(state));
    // a message that moves no row leaves the list as it is
    if (sorted.length !== ids.length || sorted.some((id, at) => id !== ids[at])) ids = sorted;
    return ids;
  };
}

const idSelectors = { accepted: idSelector('accepted'), ignored: idSelector('ignored') };

/** The ids of a list's conversations, the latest first: the same array for as long as they stay. */
export const selectConversationIds = (state: State, type: ListType) => idSelectors[type](state);
