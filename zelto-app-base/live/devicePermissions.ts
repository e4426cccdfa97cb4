import { requestDevicePermissions } from 'zelto-app-base/permissions/openers';
import {
  selectCameraPermission,
  selectLocationPermission,
  selectMicrophonePermission,
} from 'zelto-app-base/permissions/selectors';
import { PERMISSION_AUTHORIZED } from 'zelto-app-base/permissions/state';
import type { ThunkAction } from 'zelto-app-base/store/types';

const NEEDED = [selectCameraPermission, selectMicrophonePermission, selectLocationPermission];

/** Returns whether the app may use everything that a live camera needs. Asks for missing permissions. */
export function ensureDevicePermissions(): ThunkAction<Promise<boolean>> {
  return async (dispatch, getState) =>
    NEEDED.every((select) => select(getState()) === PERMISSION_AUTHORIZED) || dispatch(requestDevicePermissions());
}
