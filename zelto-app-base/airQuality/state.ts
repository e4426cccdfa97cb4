import type { AirInfo } from 'zelto-app-base/service-client/airQuality';
import type { StoreAction } from 'zelto-app-base/store/types';

/** How the air is where the phone is. It outlives a session, as the place does. */
export interface AirVisualState {
  /** The last reading. It is gone after a restart, since the air has changed by then. */
  airInfo?: Required<AirInfo>;
  /** When the user last passed its card, in ms. */
  lastSeenTime: number;
}

export const UPDATE_AIR_INFO = 'AIR_VISUAL_ACTIONS/UPDATE_AIR_INFO';
export const SEEN = 'AIR_VISUAL_ACTIONS/SEEN';

export type AirVisualAction = ({ type: typeof UPDATE_AIR_INFO } & AirInfo) | { type: typeof SEEN };

export function updateAirInfo({ city, aqius, mainus }: AirInfo): AirVisualAction {
  return { type: UPDATE_AIR_INFO, city, aqius, mainus };
}

export function seenAirVisual(): AirVisualAction {
  return { type: SEEN };
}

const initialState: AirVisualState = { lastSeenTime: 0 };

export function airVisualStateReducer(state = initialState, action: StoreAction): AirVisualState {
  switch (action.type) {
    case UPDATE_AIR_INFO: {
      const { city, aqius, mainus } = action;
      return city && aqius && mainus ? { ...state, airInfo: { city, aqius, mainus } } : state;
    }
    case SEEN:
      return { ...state, lastSeenTime: Date.now() };
    default:
      return state;
  }
}

export const toJs = ({ lastSeenTime }: AirVisualState) => ({ lastSeenTime });

export const fromJs = ({ lastSeenTime = 0 }: Partial<AirVisualState>): AirVisualState => ({ lastSeenTime });
