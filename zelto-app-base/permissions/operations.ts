import * as nativeDevice from 'common-components/device/nativeDevice';
import { delay, findKey } from 'es-toolkit';
import { type NotificationAnswer, type PermissionResult, permissions } from 'platform/permissions';
import { getLocation } from 'zelto-app-base/airQuality/operations';
import { loadCameraRoll } from 'zelto-app-base/cameraRoll/operations';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { phoneBook } from 'zelto-app-base/people/phoneBook/feature';
import { regFirebaseCloudMessaging } from 'zelto-app-base/push/token';
import type { ThunkAction } from 'zelto-app-base/store/types';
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

type Operation = ThunkAction<Promise<void>>;
type PermissionDone = (status: PermissionStatus) => void;

/** What the phone calls denied can still be asked for; what it calls blocked can't. */
const STATUSES: Record<PermissionResult, PermissionStatus> = {
  unavailable: PERMISSION_UNAVAILABLE,
  denied: PERMISSION_UNDETERMINED,
  blocked: PERMISSION_DENIED,
  granted: PERMISSION_AUTHORIZED,
};

/** Notifications that may appear nowhere are as good as forbidden. */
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

/** Reads from the phone what the user may have changed in its settings. A check that fails leaves that one undecided. */
export function updatePermissions(onDone?: (statuses: PermissionStatuses) => void): Operation {
  return async (dispatch) => {
    const checks = Object.entries(PermissionTypes).map(async ([kind, type]) => [
      kind,
      await checkStatus(type).catch(() => PERMISSION_UNDETERMINED),
    ]);
    const statuses: PermissionStatuses = Object.fromEntries(await Promise.all(checks));
    dispatch(changePermissions(statuses));
    onDone?.(statuses);
  };
}

/** What the app begins with once the user has allowed it. */
const beginnings: { [Kind in PermissionKind]?: () => ThunkAction } = {
  notification: regFirebaseCloudMessaging,
  location: getLocation,
  photo: loadCameraRoll,
  contacts: () => phoneBook('syncContacts')(false),
};

/** How long the phone's dialog takes to leave the screen. */
const DIALOG_CLOSING_TIME = 300;

/** Asks the user. `onDone` isn't called when the phone can't ask. */
export function requestPermission(type: PermissionType, onDone?: PermissionDone): Operation {
  return async (dispatch) => {
    const kind = findKey(PermissionTypes, (other) => other === type) as PermissionKind;
    const status = await requestStatus(type).catch(() => undefined);
    dispatch(changePermissions({ [kind]: status ?? PERMISSION_DENIED }));
    if (!status) return;
    await delay(DIALOG_CLOSING_TIME);
    const begin = status === PERMISSION_AUTHORIZED && beginnings[kind];
    if (begin) dispatch(begin());
    onDone?.(status);
  };
}

export function requestNotificationPermission(onDone?: PermissionDone): Operation {
  return requestPermission(PermissionTypes.notification, onDone);
}

export function requestPhotoPermission(onDone?: PermissionDone): Operation {
  return requestPermission(PermissionTypes.photo, onDone);
}

/** The question about notifications that the user has before them. */
let openQuestion: Promise<void> | undefined;

export function requestNotificationPermissionIfNeccessary(): Operation {
  return async (dispatch, getState) => {
    if (selectNotificationPermission(getState()) !== PERMISSION_UNDETERMINED) return;
    openQuestion ??= dispatch(requestNotificationPermission()).finally(() => (openQuestion = undefined));
    await openQuestion;
  };
}

/** Whether the phone lets the app start by itself, asked until it does. */
export function checkAndroidAutoStart(): Operation {
  return async (dispatch, getState) => {
    if (!DeviceInfo.isAndroid || getState().permissionState.autoStartChecked) return;
    const autoStartChecked = await nativeDevice.isAutoStartChecked().catch(() => undefined);
    if (autoStartChecked !== undefined) dispatch(changePermissions({ autoStartChecked }));
  };
}

/** The app's page in the phone's settings, where the user can take back a refusal, unless they have already. */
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
