import type { StoreAction } from 'zelto-app-base/store/types';

/** Where the phone was last found. It belongs to the phone, and so it outlives a session. */
export interface LocationState {
  /** In degrees. */
  latitude?: number;
  longitude?: number;
  /** When it was found there first, in ms. */
  timestamp: number;
}

export const CHANGE_LOCATIONS = 'LOCATION_ACTIONS/CHANGE_LOCATIONS';

export type LocationAction = { type: typeof CHANGE_LOCATIONS } & Required<LocationState>;

export function changeLocations(latitude: number, longitude: number, timestamp: number): LocationAction {
  return { type: CHANGE_LOCATIONS, latitude, longitude, timestamp };
}

const initialState: LocationState = { timestamp: 0 };

export function locationStateReducer(state = initialState, action: StoreAction): LocationState {
  if (action.type !== CHANGE_LOCATIONS) return state;
  const { latitude, longitude, timestamp } = action;
  return latitude === state.latitude && longitude === state.longitude ? state : { latitude, longitude, timestamp };
}
