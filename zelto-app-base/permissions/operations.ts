import * as nativeDevice from 'common-components/device/nativeDevice';
import { delay, findKey } from 'es-toolkit';
import { type NotificationAnswer, type PermissionResult, permissions } from 'platform/permissions';
import { getLocation } from 'zelto-app-base/airQuality/operations';
import { loadCameraRoll } from 'zelto-app-base/cameraRoll/operations';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { phoneBook } from 'zelto-app-base/people/phoneBook/feature';
import { regFirebaseCloudMessaging } from 'zelto-app-base/push/token';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { selectNotificationPermission } from './selectors';
import {
  changePermissions,
  PERMISSION_AUTHORIZED,
  PERMISSION_DENIED,
  PERMISSION_UNAVAILABLE,
  PERMISSION_UNDETERMINED,
  type PermissionKind,
  type PermissionStatus,
  type PermissionType,
  PermissionTypes,
} from './state';

/** The phone's "denied" means that the app can still ask; "blocked" means that it can't. */
const STATUSES: Record<PermissionResult, PermissionStatus> = {
  unavailable: PERMISSION_UNAVAILABLE,
  denied: PERMISSION_UNDETERMINED,
  blocked: PERMISSION_DENIED,
  granted: PERMISSION_AUTHORIZED,
};

/** Notifications that may not appear anywhere count as denied. */
function notificationStatus({ status, settings }: NotificationAnswer): PermissionStatus {
  const { alert, badge, lockScreen, notificationCenter } = settings;
  const isSilenced = status === 'granted' && !(alert || badge || lockScreen || notificationCenter);
  return isSilenced ? PERMISSION_DENIED : STATUSES[status];
}

async function checkStatus(type: PermissionType): Promise<PermissionStatus> {
  return type === PermissionTypes.notification
    ? notificationStatus(await permissions.checkNotifications())
    : STATUSES[await permissions.check(type)];
}

async function requestStatus(type: PermissionType): Promise<PermissionStatus> {
  return type === PermissionTypes.notification
    ? notificationStatus(await permissions.requestNotifications(['alert', 'badge', 'sound']))
    : STATUSES[await permissions.request(type)];
}

type PermissionStatuses = Record<PermissionKind, PermissionStatus>;

/**
 * Reads all permissions, because the user may have changed them in the phone's settings. A failed check counts as
 * undecided.
 */
export function updatePermissions(): Operation<PermissionStatuses> {
  return async (dispatch) => {
    const checks = Object.entries(PermissionTypes).map(async ([kind, type]) => [
      kind,
      await checkStatus(type).catch(() => PERMISSION_UNDETERMINED),
    ]);
    const statuses: PermissionStatuses = Object.fromEntries(await Promise.all(checks));
    dispatch(changePermissions(statuses));
    return statuses;
  };
}

/** What to start when a permission is granted. */
const onGranted: { [Kind in PermissionKind]?: () => ThunkAction } = {
  notification: regFirebaseCloudMessaging,
  location: getLocation,
  photo: loadCameraRoll,
  contacts: () => phoneBook('syncContacts')(false),
};

/** Time for the phone's dialog to close, in ms. */
const DIALOG_CLOSING_TIME = 300;

/** Asks the user for a permission. Resolves to the answer, or to undefined if the phone can't ask. */
export function requestPermission(type: PermissionType): Operation<PermissionStatus> {
  return async (dispatch) => {
    const kind = findKey(PermissionTypes, (other) => other === type) as PermissionKind;
    const status = await requestStatus(type).catch(() => undefined);
    dispatch(changePermissions({ [kind]: status ?? PERMISSION_DENIED }));
    if (!status) return undefined;
    await delay(DIALOG_CLOSING_TIME);
    const begin = status === PERMISSION_AUTHORIZED && onGranted[kind];
    if (begin) dispatch(begin());
    return status;
  };
}

export const requestNotificationPermission = () => requestPermission(PermissionTypes.notification);
export const requestPhotoPermission = () => requestPermission(PermissionTypes.photo);

/** The notification prompt that is currently open. */
let openQuestion: Promise<unknown> | undefined;

// misspelt, but others rely on this name
export function requestNotificationPermissionIfNeccessary(): Operation {
  return async (dispatch, getState) => {
    if (selectNotificationPermission(getState()) !== PERMISSION_UNDETERMINED) return;
    openQuestion ??= dispatch(requestNotificationPermission()).finally(() => (openQuestion = undefined));
    await openQuestion;
  };
}

/** Checks whether the app may start automatically. Once it may, the check is skipped. */
export function checkAndroidAutoStart(): Operation {
  return async (dispatch, getState) => {
    if (!DeviceInfo.isAndroid || getState().permissionState.autoStartChecked) return;
    const autoStartChecked = await nativeDevice.isAutoStartChecked().catch(() => undefined);
    if (autoStartChecked !== undefined) dispatch(changePermissions({ autoStartChecked }));
  };
}

/** Opens the app's page in the phone's settings, unless the user has already changed a permission there. */
export function openPermissionSettings(): Operation {
  return async (dispatch, getState) => {
    const before = getState().permissionState;
    await dispatch(updatePermissions());
    const now = getState().permissionState;
    const kinds = Object.keys(PermissionTypes) as PermissionKind[];
    if (kinds.some((kind) => before[kind] === PERMISSION_DENIED && now[kind] !== PERMISSION_DENIED)) return;
    if (DeviceInfo.isAndroid) nativeDevice.openPermissionSettings();
    else await permissions.openSettings().catch(() => undefined);
  };
}
