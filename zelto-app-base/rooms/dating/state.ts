/*
 * Keeps the one setting for how suggested people are shown, cards or public, with the action that
 * changes it and the reducer that applies it. The filter names, age limits and local room id stand
 * beside it as plain constants.
 */
import type { StoreAction } from 'zelto-app-base/store/types';

export const MODE_CARDS = 'cards';
export const MODE_PUBLIC = 'public';

export const DATING_FILTER_GENDER = 'filter-gender';
export const DATING_FILTER_AGE = 'filter-age';
export const DATING_FILTER_DISTANCE = 'filter-distance';

export const DATING_MIN_AGE = 18;
export const DATING_MAX_AGE = 40;

/** Id of a local room whose members are the people suggested by the service. */
export const FLIRTY_ROOM_ID = 'flirty-room-id';

type DatingMode = typeof MODE_CARDS | typeof MODE_PUBLIC;

/** How suggested people are displayed. */
interface DatingState {
  mode: DatingMode;
}

export const CHANGE_MODE = 'DATING_ACTIONS/CHANGE_MODE';

export interface DatingAction {
  type: typeof CHANGE_MODE;
  mode: DatingMode;
}

export const changeMode = (mode: DatingMode): DatingAction => ({ type: CHANGE_MODE, mode });

const initialState: DatingState = { mode: MODE_CARDS };

export function datingStateReducer(state = initialState, action: StoreAction): DatingState {
  // Choosing the current mode again returns the same object, so comparisons by reference see no
  // change.
  return action.type === CHANGE_MODE && action.mode !== state.mode ? { ...state, mode: action.mode } : state;
}
