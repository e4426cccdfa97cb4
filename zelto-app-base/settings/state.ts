/*
 * Defines the settings part of the store: its shape, its defaults, the actions that change it and
 * the reducer that applies them. Exploration changes pass through nested helpers: a new filter
 * rebuilds the filters, then exploreConnect around them, then the state. An invalid age range or a
 * missing filter list gives back the same state object.
 */
import { change } from 'zelto-app-base/model/change';
import { RESET_GLOBAL } from 'zelto-app-base/model/globalActions';
import type { StoreAction } from 'zelto-app-base/store/types';

/**
 * The type doesn't ensure a usable range; isAgeRange checks that 0 < from < to.
 */
export interface AgeRange {
  from: number;
  to: number;
}

interface ExploreFilters {
  /** Contains "female" or "male". */
  sex: string[];
  age: AgeRange;
}

export interface ExploreConnectSettings {
  enable?: boolean;
  aroundEnable?: boolean;
  /** May be missing in data from the service. */
  filters?: Partial<ExploreFilters>;
}

interface ChatSettings {
  allowStranger?: boolean;
}

/** Settings that are also stored on the service. Unknown fields are kept. */
export interface ServiceSettings {
  exploreConnect?: ExploreConnectSettings;
  chat?: ChatSettings;
}

export interface SettingState extends ServiceSettings {
  /** Chosen on the terms screen; null before that. */
  language: string | null;
  /** Revisions of the rules that the user has seen. */
  postFeedPolicyRevision: number;
  commentFeedPolicyRevision: number;
}

/**
 * `satisfies` checks the shape but leaves the filters non-optional in the inferred type, so
 * fallbacks can read `filters.age` without a check.
 */
export const DEFAULT_EXPLORED_FRIEND_SETTINGS = {
  enable: false,
  aroundEnable: false,
  filters: { sex: ['female', 'male'], age: { from: 18, to: 40 } },
} satisfies ExploreConnectSettings;

/**
 * Serves both as the initial value and as the selector's answer when chat is missing.
 */
export const DEFAULT_CHAT_SETTINGS: ChatSettings = { allowStranger: true };

export const CHANGE_SETTINGS = 'SETTING_ACTIONS/CHANGE_SETTINGS';
export const CHANGE_LANGUAGE = 'SETTING_ACTIONS/CHANGE_LANGUAGE';
export const CHANGE_POST_FEED_POLICY_REVISION = 'SETTING_ACTIONS/CHANGE_POST_FEED_POLICY_REVISION';
export const CHANGE_COMMENT_FEED_POLICY_REVISION = 'SETTING_ACTIONS/CHANGE_COMMENT_FEED_POLICY_REVISION';
export const CHANGE_EXPLORED_FRIEND_SEX_FILTER = 'SETTING_ACTIONS/CHANGE_EXPLORED_FRIEND_SEX_FILTER';
export const CHANGE_EXPLORED_FRIEND_AGE_FILTER = 'SETTING_ACTIONS/CHANGE_EXPLORED_FRIEND_AGE_FILTER';
export const CHANGE_EXPLORED_FRIEND_ENABLE = 'SETTING_ACTIONS/CHANGE_EXPLORED_FRIEND_ENABLE';
export const CHANGE_EXPLORED_AROUND_FRIEND_ENABLE = 'SETTING_ACTIONS/CHANGE_EXPLORED_AROUND_FRIEND_ENABLE';

/**
 * Some fields may be missing, and the reducer treats them differently: no `enable` means false,
 * while no `sex` means no change.
 */
export type SettingAction =
  | { type: typeof CHANGE_SETTINGS; settings?: Partial<SettingState> | null }
  | { type: typeof CHANGE_LANGUAGE; language: string | null }
  | { type: typeof CHANGE_POST_FEED_POLICY_REVISION; revision: number }
  | { type: typeof CHANGE_COMMENT_FEED_POLICY_REVISION; revision: number }
  | { type: typeof CHANGE_EXPLORED_FRIEND_SEX_FILTER; sex?: string[] }
  | ({ type: typeof CHANGE_EXPLORED_FRIEND_AGE_FILTER } & AgeRange)
  | { type: typeof CHANGE_EXPLORED_FRIEND_ENABLE; enable?: boolean }
  | { type: typeof CHANGE_EXPLORED_AROUND_FRIEND_ENABLE; enable?: boolean };

/**
 * Takes any subset of the settings, such as a reply from the service. Null or undefined is applied
 * as an empty change.
 */
export function changeSettings(settings?: Partial<SettingState> | null): SettingAction {
  return { type: CHANGE_SETTINGS, settings };
}

export function changeLanguage(language: string | null): SettingAction {
  return { type: CHANGE_LANGUAGE, language };
}

export function changePostFeedPolicyRevision(revision: number): SettingAction {
  return { type: CHANGE_POST_FEED_POLICY_REVISION, revision };
}

export function changeCommentFeedPolicyRevision(revision: number): SettingAction {
  return { type: CHANGE_COMMENT_FEED_POLICY_REVISION, revision };
}

/**
 * The language stays null until one is chosen, so that this can be told apart from a choice of
 * English.
 */
const initialState: SettingState = {
  exploreConnect: DEFAULT_EXPLORED_FRIEND_SETTINGS,
  chat: DEFAULT_CHAT_SETTINGS,
  language: null,
  postFeedPolicyRevision: 0,
  commentFeedPolicyRevision: 0,
};

/**
 * Merges one level deep. Fields that `changes` doesn't name stay, but a given `filters` replaces
 * the old one entirely, so callers must pass it complete.
 */
function changeExploreConnect(state: SettingState, changes: ExploreConnectSettings): SettingState {
  return change(state, { exploreConnect: { ...state.exploreConnect, ...changes } });
}

function changeFilters(state: SettingState, changes: Partial<ExploreFilters>): SettingState {
  // The service may send no filters. Starting from the defaults then fills in the other one:
  // choosing only "female" gives the ages 18 to 40 as well.
  const filters = state.exploreConnect?.filters ?? DEFAULT_EXPLORED_FRIEND_SETTINGS.filters;
  return changeExploreConnect(state, { filters: { ...filters, ...changes } });
}

/**
 * 18 to 40 passes; 0 to 20, 20 to 20 and 30 to 20 don't. Comparisons with undefined or NaN are
 * false, so those values fail too.
 */
export const isAgeRange = ({ from, to }: AgeRange) => from > 0 && to > from;

export function settingStateReducer(state = initialState, action: StoreAction): SettingState {
  switch (action.type) {
    case CHANGE_SETTINGS:
      return change(state, action.settings ?? {});
    case CHANGE_EXPLORED_FRIEND_ENABLE:
      return changeExploreConnect(state, { enable: action.enable ?? false });
    case CHANGE_EXPLORED_AROUND_FRIEND_ENABLE:
      return changeExploreConnect(state, { aroundEnable: action.enable ?? false });
    case CHANGE_EXPLORED_FRIEND_SEX_FILTER:
      // An empty list is truthy and is therefore stored as a choice of its own.
      return action.sex ? changeFilters(state, { sex: action.sex }) : state;
    case CHANGE_EXPLORED_FRIEND_AGE_FILTER:
      // Checked here as well, because an action can be dispatched without going through the
      // operation that checks it. The bounds are copied one by one to keep the action's `type` out
      // of the state.
      return isAgeRange(action) ? changeFilters(state, { age: { from: action.from, to: action.to } }) : state;
    case CHANGE_LANGUAGE:
      return change(state, { language: action.language });
    case CHANGE_POST_FEED_POLICY_REVISION:
      return change(state, { postFeedPolicyRevision: action.revision });
    case CHANGE_COMMENT_FEED_POLICY_REVISION:
      return change(state, { commentFeedPolicyRevision: action.revision });
    // the language belongs to the phone, not to the account
    case RESET_GLOBAL:
      // The revisions return to 0 too, so the rules can be offered again after a reset.
      return { ...initialState, language: state.language };
    default:
      return state;
  }
}
