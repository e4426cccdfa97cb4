/*
 * Reads the parts of the history state. Each selector returns the stored object itself, so an
 * unchanged part stays equal by reference, or null without a state.
 */
import type { RootState } from 'zelto-app-base/store/types';

type State = RootState | null | undefined;

export const selectHistoryState = (state: State) => state?.historyState ?? null;
export const selectSearchHistory = (state: State) => state?.historyState.searchHistory ?? null;
export const selectUserPageHistory = (state: State) => state?.historyState.userPageHistory ?? null;
export const selectBookmarkedFeeds = (state: State) => state?.historyState.bookmarkedFeeds ?? null;
export const selectLinkHistory = (state: State) => state?.historyState.linkHistory ?? null;
