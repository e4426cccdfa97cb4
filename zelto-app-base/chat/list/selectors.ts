import type { RootState } from 'zelto-app-base/store/types';

type State = RootState | null | undefined;

export const selectConversationScreenState = (state: State) => state?.conversationScreenState ?? null;
export const selectConversationScreenIndex = (state: State) => selectConversationScreenState(state)?.index ?? 0;
export const selectConversationSelections = (state: State) => selectConversationScreenState(state)?.selections ?? null;

export const isConversationListEditing = (state: State) =>
  selectConversationScreenState(state)?.editingConversationList ?? false;

export const isIncognitoListEditing = (state: State) =>
  selectConversationScreenState(state)?.editingIncognitoList ?? false;
