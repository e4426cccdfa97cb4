/*
 * Holds the selected tab, the editing flag of each list and one set of selected ids that both
 * lists share. The creators build plain actions, and the reducer hands each to a small helper that
 * returns either a new state or the one it was given. That identity matters: an action that
 * changes nothing must not look like a change to subscribers. Selections are dropped when editing
 * ends or the tab changes.
 */
import { Set } from 'immutable';
import type { StoreAction } from 'zelto-app-base/store/types';

export interface ConversationScreenState {
  /** Index of the selected tab inside Messages. */
  index: number;
  /** Whether the user is selecting accepted conversations. */
  editingConversationList: boolean;
  /** Whether the user is selecting chat requests from strangers. */
  editingIncognitoList: boolean;
  /** The selected conversations, of either list. */
  selections: Set<string>;
}

export const CHANGE_CONVERSATION_SCREEN_INDEX = 'CONVERSATION_SCREEN_ACTIONS/CHANGE_CONVERSATION_SCREEN_INDEX';
export const CHANGE_CONVERSATION_LIST_EDITING = 'CONVERSATION_SCREEN_ACTIONS/CHANGE_CONVERSATION_LIST_EDITING';
export const CHANGE_INCOGNITO_LIST_EDITING = 'CONVERSATION_SCREEN_ACTIONS/CHANGE_INCOGNITO_LIST_EDITING';
export const TOGGLE_CONVERSATION_SELECTION = 'CONVERSATION_SCREEN_ACTIONS/TOGGLE_CONVERSATION_SELECTION';

export type ConversationScreenAction =
  | { type: typeof CHANGE_CONVERSATION_SCREEN_INDEX; index: number }
  | { type: typeof CHANGE_CONVERSATION_LIST_EDITING | typeof CHANGE_INCOGNITO_LIST_EDITING; editing: boolean }
  | { type: typeof TOGGLE_CONVERSATION_SELECTION; id?: string | null };

export function changeConversationScreenIndex(index: number): ConversationScreenAction {
  return { type: CHANGE_CONVERSATION_SCREEN_INDEX, index };
}

export function changeConversationListEditing(editing: boolean): ConversationScreenAction {
  return { type: CHANGE_CONVERSATION_LIST_EDITING, editing };
}

export function changeIncognitoListEditing(editing: boolean): ConversationScreenAction {
  return { type: CHANGE_INCOGNITO_LIST_EDITING, editing };
}

export function toggleConversationSelection(id?: string | null): ConversationScreenAction {
  return { type: TOGGLE_CONVERSATION_SELECTION, id };
}

/**
 * Serves as the starting state and also as the source of the reset values in `changeIndex` and
 * `changeEditing`. A field added here is therefore reset by a tab change as well.
 */
const initialState: ConversationScreenState = {
  index: 0,
  editingConversationList: false,
  editingIncognitoList: false,
  selections: Set(),
};

/** The tab bar is hidden while selecting, so changing tabs by going back also ends the selection. */
function changeIndex(state: ConversationScreenState, index: number): ConversationScreenState {
  // The order of the spreads matters: `initialState` overwrites the editing flags and the
  // selections, then `index` overwrites its 0. Moving from tab 2 to tab 1 while editing gives
  // index 1, both flags false and no selections.
  return index === state.index ? state : { ...state, ...initialState, index };
}

function changeEditing(
  state: ConversationScreenState,
  list: 'editingConversationList' | 'editingIncognitoList',
  editing: boolean,
): ConversationScreenState {
  // Without this check, ending an editing mode that isn't on would still clear the selections.
  if (editing === state[list]) return state;
  // Starting keeps whatever is selected already, and ending empties the set. The flag of the other
  // list stays as it is.
  return { ...state, [list]: editing, selections: editing ? state.selections : initialState.selections };
}

function toggle(state: ConversationScreenState, id: string): ConversationScreenState {
  const { selections } = state;
  // Immutable sets return a new set from `add` and `remove`, so the previous state keeps its own
  // selections.
  return { ...state, selections: selections.has(id) ? selections.remove(id) : selections.add(id) };
}

/**
 * The default applies to undefined only, which is what Redux passes before the first state exists.
 */
export function conversationScreenStateReducer(state = initialState, action: StoreAction): ConversationScreenState {
  switch (action.type) {
    case CHANGE_CONVERSATION_SCREEN_INDEX:
      return changeIndex(state, action.index);
    case CHANGE_CONVERSATION_LIST_EDITING:
      return changeEditing(state, 'editingConversationList', action.editing);
    case CHANGE_INCOGNITO_LIST_EDITING:
      return changeEditing(state, 'editingIncognitoList', action.editing);
    case TOGGLE_CONVERSATION_SELECTION:
      // An empty, null or undefined id selects nothing and keeps the state object.
      return action.id ? toggle(state, action.id) : state;
    default:
      // Redux sends every action to every reducer, so those of other features end up here and must
      // return the state untouched.
      return state;
  }
}
