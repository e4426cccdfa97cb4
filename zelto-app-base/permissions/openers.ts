/*
 * Wraps the permission dialog in a promise, so that a thunk's caller can await a plain yes or no.
 * The dialog itself settles it through `resolve`.
 */
import { CHATCAM_DEVICE_PERMISSION_MODAL } from 'zelto-app-base/model/screenNames';
import { SYSTEM_SHEET_MODAL_OPTIONS } from 'zelto-app-base/navigation/options';
import { showModalScreen } from 'zelto-app-base/navigation/presentation';
import type { ThunkAction } from 'zelto-app-base/store/types';
import type { DevicePermissionProps } from './ChatcamDevicePermissionModal';

const showChatcamDevicePermissionModal = (props: DevicePermissionProps) =>
  showModalScreen(CHATCAM_DEVICE_PERMISSION_MODAL, CHATCAM_DEVICE_PERMISSION_MODAL, props, SYSTEM_SHEET_MODAL_OPTIONS);

/** Asks for all permissions that a live camera needs. Resolves to whether they are granted. */
export function requestDevicePermissions(): ThunkAction<Promise<boolean>> {
  return (dispatch) =>
    new Promise((resolve) => {
      // A dialog that wasn't shown can't answer, so a falsy result settles the promise here
      // instead of leaving the caller waiting.
      if (!dispatch(showChatcamDevicePermissionModal({ resolve }))) resolve(false);
    });
}
