/*
 * Reads single settings from the state and puts a default in place of most missing ones, so
 * callers can ask even before there is a state. The exploration selectors build on each other,
 * with a separate default for each filter.
 */
import type { RootState } from 'zelto-app-base/store/types';
import { DEFAULT_CHAT_SETTINGS, DEFAULT_EXPLORED_FRIEND_SETTINGS } from './state';

type State = RootState | null | undefined;

const DEFAULT_FILTERS = DEFAULT_EXPLORED_FRIEND_SETTINGS.filters;

export const selectSettingState = (state: State) => state?.settingState ?? null;

/**
 * The defaults apply only without a state. Otherwise exploreConnect may be undefined, hence the
 * `?.` in the selectors below.
 */
export const selectExploredFriendSettings = (state: State) =>
  state ? state.settingState.exploreConnect : DEFAULT_EXPLORED_FRIEND_SETTINGS;

const selectFilters = (state: State) => selectExploredFriendSettings(state)?.filters;

export const selectExploredFriendAgeFilter = (state: State) => selectFilters(state)?.age ?? DEFAULT_FILTERS.age;
export const selectExploredFriendSexFilter = (state: State) => selectFilters(state)?.sex ?? DEFAULT_FILTERS.sex;
export const selectExploredFriendEnable = (state: State) => selectExploredFriendSettings(state)?.enable ?? false;
export const selectExploredAroundFriendEnable = (state: State) => selectExploredFriendSettings(state)?.aroundEnable ?? false;

export const selectPostFeedPolicyRevision = (state: State) => state?.settingState.postFeedPolicyRevision ?? 0;
export const selectCommentFeedPolicyRevision = (state: State) => state?.settingState.commentFeedPolicyRevision ?? 0;

/**
 * The default replaces a missing chat object, not a missing field: an empty object counts as
 * refusing strangers.
 */
export const selectChatSettings = (state: State) => state?.settingState.chat ?? DEFAULT_CHAT_SETTINGS;

/** Whether the user accepts messages from strangers. */
export const isAllowedStrangerChat = (state: State) => Boolean(selectChatSettings(state).allowStranger);

export const selectLanguage = (state: State) => state?.settingState.language ?? 'en';

export const selectFontSizeMultiplier = () => 1;
