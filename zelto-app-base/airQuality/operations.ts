import { position } from 'platform/location';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { selectLocationPermission } from 'zelto-app-base/permissions/selectors';
import { PERMISSION_AUTHORIZED } from 'zelto-app-base/permissions/state';
import * as airQuality from 'zelto-app-base/service-client/airQuality';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation } from 'zelto-app-base/store/types';
import { changeLocations } from './place/state';
import { selectLocation } from './selectors';
import { updateAirInfo } from './state';

/**
 * Loads the air quality at the given position, or at the phone's last known one. Keeps the last reading until a new one
 * arrives.
 */
export function getAirVisualInfo(place?: { latitude?: number; longitude?: number }): Operation {
  return inSession(async ({ token, dispatch, getState }) => {
    const { latitude, longitude } = place?.latitude && place.longitude ? place : (selectLocation(getState()) ?? {});
    if (!latitude || !longitude) return;
    const reading = await airQuality.getAirVisualInfo(token, { latitude, longitude });
    if (reading) dispatch(updateAirInfo(reading));
  });
}

/** How long a position counts as current. */
const PLACE_LIFETIME = 5 * TIME_MIN;

/** Updates the phone's position and the air quality there. Unless forced, it never triggers a permission prompt. */
export function getLocation({ force = true } = {}): Operation {
  return async (dispatch, getState) => {
    const { latitude, longitude, timestamp } = getState().locationState;
    const isKnown = latitude && longitude && Date.now() - timestamp < PLACE_LIFETIME;
    if (!force && (isKnown || selectLocationPermission(getState()) !== PERMISSION_AUTHORIZED)) return;
    try {
      const found = await position();
      const { coords } = found;
      if (!coords?.latitude || !coords.longitude) return;
      void dispatch(getAirVisualInfo(coords));
      dispatch(changeLocations(coords.latitude, coords.longitude, found.timestamp));
    } catch (error) {
      console.log('Get Location Error: ', error);
    }
  };
}
