import { change } from 'zelto-app-base/model/change';
import { DeviceInfo } from 'zelto-app-base/model/device';
import type { StoreAction } from 'zelto-app-base/store/types';

// Status values for device permissions, for permissions in conversations, and for requests for these.
export const PERMISSION_UNAVAILABLE = 'unavailable';
/** Not decided yet; the app can still ask. */
export const PERMISSION_UNDETERMINED = 'undetermined';
export const PERMISSION_RESTRICTED = 'restricted';
export const PERMISSION_AUTHORIZED = 'authorized';
/** Refused; only the system settings can change it. */
export const PERMISSION_DENIED = 'denied';
export const PERMISSION_BLOCKED = 'blocked';
export const PERMISSION_REQUESTING = 'requesting';

/** In pushes: the change applies to all rooms. */
export const PERMISSION_SCOPE_GLOBAL = 'global';

export type PermissionStatus =
  | typeof PERMISSION_UNAVAILABLE
  | typeof PERMISSION_UNDETERMINED
  | typeof PERMISSION_RESTRICTED
  | typeof PERMISSION_AUTHORIZED
  | typeof PERMISSION_DENIED
  | typeof PERMISSION_BLOCKED
  | typeof PERMISSION_REQUESTING;

/** The phone system's names of the permissions. The keys are also fields of the slice. */
export const PermissionTypes = DeviceInfo.isIos
  ? ({
      notification: 'notification',
      location: 'LOCATION_WHEN_IN_USE',
      photo: 'PHOTO_LIBRARY',
      camera: 'CAMERA',
      microphone: 'MICROPHONE',
      contacts: 'CONTACTS',
    } as const)
  : ({
      notification: 'notification',
      location: 'ACCESS_FINE_LOCATION',
      photo: 'WRITE_EXTERNAL_STORAGE',
      camera: 'CAMERA',
      microphone: 'RECORD_AUDIO',
      contacts: 'WRITE_CONTACTS',
    } as const);

export type PermissionKind = keyof typeof PermissionTypes;
export type PermissionType = (typeof PermissionTypes)[PermissionKind];

/** Permissions of the app on this phone. They belong to the phone, so they survive signing out. */
export interface PermissionState extends Record<PermissionKind, PermissionStatus> {
  /** On Android: whether the app may start automatically. Not checked again once true. */
  autoStartChecked?: boolean;
}

export const CHANGE_PERMISSIONS = 'PERMISSION_ACTIONS/CHANGE_PERMISSIONS';

export type PermissionAction = { type: typeof CHANGE_PERMISSIONS; permissions?: Partial<PermissionState> };

export function changePermissions(permissions?: Partial<PermissionState>): PermissionAction {
  return { type: CHANGE_PERMISSIONS, permissions };
}

const initialState: PermissionState = {
  contacts: PERMISSION_UNDETERMINED,
  location: PERMISSION_UNDETERMINED,
  camera: PERMISSION_UNDETERMINED,
  photo: PERMISSION_UNDETERMINED,
  notification: PERMISSION_UNDETERMINED,
  microphone: PERMISSION_UNDETERMINED,
};

export function permissionStateReducer(state = initialState, action: StoreAction): PermissionState {
  return action.type === CHANGE_PERMISSIONS ? change(state, action.permissions ?? {}) : state;
}
