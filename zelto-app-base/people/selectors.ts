import type { RootState } from 'zelto-app-base/store/types';

type State = RootState | null | undefined;

export const selectContactState = (state: State) => state?.contactState ?? null;
export const selectContacts = (state: State) => state?.contactState.contacts ?? null;
export const selectPhoneBook = (state: State) => state?.contactState.phoneBook ?? null;
export const selectFriendSuggestionIds = (state: State) => state?.contactState.friendSuggestionIds ?? null;
export const selectExploredFriendIds = (state: State) => state?.contactState.exploredFriendIds ?? null;
export const selectAroundFriendIds = (state: State) => state?.contactState.aroundFriendIds ?? null;
export const selectMatchedFriends = (state: State) => state?.contactState.matchedFriends ?? null;

/** Absent and null tokens mean different things, so they come as they are. */
export const selectSuggestionNextToken = (state: State) => state ? state.contactState.suggestionNextToken : null;
export const selectExploredFriendNextToken = (state: State) => state ? state.contactState.exploredFriendNextToken : null;
export const selectAroundFriendNextToken = (state: State) => state ? state.contactState.aroundFriendNextToken : null;
export const selectMatchedFriendNextToken = (state: State) => state ? state.contactState.matchFriendNextToken : null;
