import type { StoreAction } from 'zelto-app-base/store/types';

/** The last known position. It belongs to the phone, so it survives signing out. */
export interface LocationState {
  /** In degrees. */
  latitude?: number;
  longitude?: number;
  /** When the phone was first found at this position, in ms. */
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
