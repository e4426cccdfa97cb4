/*
 * Runs the position and air quality operations through the app's store and a service started for
 * these tests, with the browser's geolocation replaced by a mock. `getLocation` starts the air
 * quality load without waiting for it, so a test that needs the reading polls for it after the
 * operation has finished. The tests share one store, so position, reading and permission are set
 * again before each of them.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { startServiceForLan } from 'service/testing';
import { setConfigs } from 'zelto-app-base/model/configs';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { changePermissions, type PermissionStatus } from 'zelto-app-base/permissions/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { setApiConfig } from 'zelto-app-base/service-client/request';
import { RESTORE } from 'zelto-app-base/store/reducer';
import { store } from 'zelto-app-base/store/store';
import { getAirVisualInfo, getLocation } from './operations';
import { selectAirInfo, selectLocation } from './selectors';
import { airVisualStateReducer, fromJs, updateAirInfo } from './state';

const { dispatch, getState } = store;
const HANOI = { latitude: 21.02, longitude: 105.84 };
const SAIGON = { latitude: 10.77, longitude: 106.69 };

const service = await startServiceForLan();
const getPosition = vi.fn<Geolocation['getCurrentPosition']>();

/**
 * Makes the phone report this position. The timestamp is taken when this is called, not when the
 * position is asked for.
 */
function standAt(coords: object, timestamp = Date.now()): void {
  getPosition.mockImplementation((onFound) => onFound({ coords, timestamp } as GeolocationPosition));
}

beforeEach(() => {
  setConfigs({ airQualityUrl: service.url });
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition: getPosition } });
  // Resetting also drops the mock's answer, so `standAt` has to come after it.
  getPosition.mockReset();
  standAt(HANOI);
  dispatch(changePermissions({ location: 'authorized' }));
  dispatch({ type: RESTORE, restored: { locationState: { timestamp: 0 }, airVisualState: { lastSeenTime: 0 } } });
});

// A position counts as current for less than 5 minutes: at 4 it is kept, at exactly 5 it is looked
// up again. Without options `force` is true, which skips both the age and the permission check, so
// the last row asks despite a fresh position and a denied permission.
it.each<[PermissionStatus, { force?: boolean } | undefined, number | undefined, boolean]>([
  ['authorized', { force: false }, undefined, true],
  ['authorized', { force: false }, 4 * TIME_MIN, false],
  ['authorized', { force: false }, 5 * TIME_MIN, true],
  ['denied', { force: false }, undefined, false],
  ['denied', undefined, 4 * TIME_MIN, true],
])('location permission %s, options %o, position %s ms old: looks again %s', async (location, options, age, isAsked) => {
  dispatch(changePermissions({ location }));
  // The old position differs from the one that the phone reports, so finding Hanoi afterwards
  // proves that it was replaced.
  const locationState = age === undefined ? { timestamp: 0 } : { ...SAIGON, timestamp: Date.now() - age };
  dispatch({ type: RESTORE, restored: { locationState } });
  await dispatch(getLocation(options));
  expect(getPosition).toHaveBeenCalledTimes(isAsked ? 1 : 0);
  if (isAsked) expect(selectLocation(getState())).toEqual(HANOI);
});

it('loads the air quality for each new position, and again on request', async () => {
  standAt(SAIGON);
  await dispatch(getLocation());
  await vi.waitFor(() => expect(selectAirInfo(getState())).toMatchObject({ city: 'Thành phố Hồ Chí Minh', aqius: 92 }));
  // A given place wins over the stored position but doesn't replace it, so the call without a
  // place below loads Saigon again.
  await dispatch(getAirVisualInfo(HANOI));
  expect(selectAirInfo(getState())).toMatchObject({ city: 'Hà Nội' });
  await dispatch(getAirVisualInfo());
  expect(selectAirInfo(getState())).toMatchObject({ city: 'Thành phố Hồ Chí Minh' });
});

it('keeps position, air quality and session when a new position or reading fails', async () => {
  const onTokenInvalid = vi.fn();
  setApiConfig({ onTokenInvalid });
  await dispatch(getLocation());
  // The snapshot has to include the first reading. Taken earlier, it would differ from the final
  // state as soon as that load finished.
  await vi.waitFor(() => expect(selectAirInfo(getState())).not.toBeNull());
  const { locationState, airVisualState } = getState();

  // Silences the error that `getLocation` logs when no position is found.
  vi.spyOn(console, 'log').mockReturnValue();
  getPosition.mockImplementation((_, onError) => onError?.({ message: 'No signal' } as GeolocationPositionError));
  await dispatch(getLocation());
  // Zero coordinates count as missing, so neither the position nor the air quality is updated.
  standAt({ latitude: 0, longitude: 0 });
  await dispatch(getLocation());
  // The refused reading must leave the last one in place and must not be reported as an invalid
  // token.
  service.fault({ path: paths.getAirVisualInfo, status: 401 });
  await dispatch(getAirVisualInfo(SAIGON));
  expect(getState()).toMatchObject({ locationState, airVisualState });
  expect(onTokenInvalid).not.toHaveBeenCalled();
});

// An index of 0 makes a reading incomplete, and the reducer then returns the very same state
// object. `fromJs` drops the reading and keeps the time 7.
it('ignores incomplete readings, and after a restart keeps only when the card was last seen', () => {
  const state = airVisualStateReducer({ lastSeenTime: 7 }, updateAirInfo({ city: 'Huế', aqius: 40, mainus: 'p2' }));
  expect(airVisualStateReducer(state, updateAirInfo({ city: 'Huế', aqius: 0, mainus: 'p2' }))).toBe(state);
  expect(fromJs(state)).toEqual({ lastSeenTime: 7 });
});
