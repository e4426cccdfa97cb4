import { currentTime } from 'platform/clock';
import type { AirInfo } from 'zelto-app-base/service-client/airQuality';
import type { StoreAction } from 'zelto-app-base/store/types';

/** The air quality at the phone's position. Like the position, it survives signing out. */
interface AirVisualState {
  /** The last reading. It is not stored, because it is outdated after a restart. */
  airInfo?: Required<AirInfo>;
  /** When the user last scrolled past the air quality card, in ms. */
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
      return { ...state, lastSeenTime: currentTime() };
    default:
      return state;
  }
}

export const toJs = ({ lastSeenTime }: AirVisualState) => ({ lastSeenTime });

export const fromJs = ({ lastSeenTime = 0 }: Partial<AirVisualState>): AirVisualState => ({ lastSeenTime });
