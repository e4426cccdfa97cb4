import type { RootState } from 'zelto-app-base/store/types';

type State = RootState | null | undefined;

// Nothing before anything of the chat is loaded.

export const selectConversations = (state: State) => state?.conversationState?.conversations ?? null;
export const selectTopics = (state: State) => state?.conversationState?.topics ?? null;
