/*
 * Picks one of two strips when the module loads: Android looks at the auto-start flag, other
 * platforms at the notification permission. Both take their state from the Redux store, so a strip
 * disappears without further help once the stored value changes.
 */
import { useDispatch, useSelector } from 'react-redux';
import { openAutoStartList } from 'common-components/device/nativeDevice';
import { SettingStrip } from 'common-components/permissions/SettingStrip';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { openPermissionSettings, requestNotificationPermission } from 'zelto-app-base/permissions/operations';
import { selectNotificationPermission } from 'zelto-app-base/permissions/selectors';
import { PERMISSION_AUTHORIZED, PERMISSION_UNAVAILABLE, PERMISSION_UNDETERMINED } from 'zelto-app-base/permissions/state';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { sentences, tutorials } from 'zelto-app-base/strings/app';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';

function AutoStartStrip() {
  // Strictly false: a flag that is still undefined or null shows no strip.
  const isForbidden = useSelector((state: RootState) => state.permissionState.autoStartChecked === false);
  return isForbidden ? (
    <SettingStrip text={commonSentences.allowAppAutoStart} label={commonLabels.turnOn} onPress={openAutoStartList} />
  ) : null;
}

function NotificationStrip() {
  const dispatch = useDispatch<Dispatch>();
  const status = useSelector(selectNotificationPermission);
  // a browser without notifications has no setting for them either
  if (status === PERMISSION_AUTHORIZED || status === PERMISSION_UNAVAILABLE) return null;
  // While undetermined, the user can still be asked directly. Any other status that gets this far,
  // such as a refusal, leads to the settings. Label and action both depend on this flag and have
  // to agree.
  const canAsk = status === PERMISSION_UNDETERMINED;
  return (
    <SettingStrip
      text={tutorials.turnOnNotificationTutorial.message}
      label={canAsk ? sentences.turnOnNotifications : commonLabels.openSettings}
      onPress={() => dispatch(canAsk ? requestNotificationPermission() : openPermissionSettings())}
    />
  );
}

/** Warns about a phone setting that blocks notifications. */
export const PermissionStrip = DeviceInfo.isAndroid ? AutoStartStrip : NotificationStrip;
