/*
 * Reads the phone's position and its air quality from the store, with null or 0 as the answer
 * while there is no state.
 */
import type { RootState } from 'zelto-app-base/store/types';
import type { LocationState } from './place/state';

type State = RootState | null | undefined;
type Location = Pick<LocationState, 'latitude' | 'longitude'>;

/**
 * One entry shared by all callers, so states with different positions replace each other's object.
 */
let location: Location = {};

/** Returns the same object until the position changes. */
export function selectLocation(state: State): Location | null {
  if (!state) return null;
  // Before the first position both are undefined, and the result is an object without coordinates,
  // not null.
  const { latitude, longitude } = state.locationState;
  if (latitude !== location.latitude || longitude !== location.longitude) location = { latitude, longitude };
  return location;
}

export const selectAirInfo = (state: State) => state?.airVisualState.airInfo ?? null;
export const selectAirVisualLastSeenTime = (state: State) => state?.airVisualState.lastSeenTime ?? 0;
