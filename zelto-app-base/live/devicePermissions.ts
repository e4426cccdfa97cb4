import { requestDevicePermissions } from 'zelto-app-base/permissions/openers';
import {
  selectCameraPermission,
  selectLocationPermission,
  selectMicrophonePermission,
} from 'zelto-app-base/permissions/selectors';
import { PERMISSION_AUTHORIZED } from 'zelto-app-base/permissions/state';
import type { ThunkAction } from 'zelto-app-base/store/types';

const NEEDED = [selectCameraPermission, selectMicrophonePermission, selectLocationPermission];

/** Gives whether the app may use all that a live camera needs. What is missing it asks for. */
export function ensureDevicePermissions(): ThunkAction<Promise<boolean>> {
  return async (_, getState) =>
    NEEDED.every((select) => select(getState()) === PERMISSION_AUTHORIZED) || requestDevicePermissions();
}
