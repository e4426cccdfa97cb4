/*
 * Draws a strip that asks the user to turn on what notifications need. The platform decides once,
 * when the module loads, which component is exported: on Android one that watches the auto-start
 * check, elsewhere one that watches the notification permission. Both read the store themselves
 * and draw nothing when there is nothing to turn on, so a screen can place the banner without a
 * condition.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { openAutoStartList } from 'common-components/device/nativeDevice';
import { useOperation } from 'common-components/registries';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { selectNotificationPermission } from 'zelto-app-base/permissions/selectors';
import { PERMISSION_AUTHORIZED, PERMISSION_UNAVAILABLE, PERMISSION_UNDETERMINED } from 'zelto-app-base/permissions/state';
import type { RootState } from 'zelto-app-base/store/types';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';
import { SettingStrip } from './SettingStrip';

interface PermissionBannerProps {
  /** Says what the user misses without notifications. */
  text: string;
  textColor?: string;
  style?: StyleProp<ViewStyle>;
}

/**
 * Shows its own sentence about auto-start, not the `text` that the caller passes.
 */
function AutoStartBanner({ textColor, style }: PermissionBannerProps) {
  // Only an explicit false counts, so nothing appears while the value is undefined.
  const isForbidden = useSelector((state: RootState) => state.permissionState.autoStartChecked === false);
  if (!isForbidden) return null;
  const { allowAppAutoStart } = commonSentences;
  return (
    <SettingStrip
      text={allowAppAutoStart}
      label={commonLabels.turnOn}
      color={textColor}
      style={style}
      onPress={openAutoStartList}
    />
  );
}

function NotificationBanner({ text, textColor, style }: PermissionBannerProps) {
  const status = useSelector(selectNotificationPermission);
  const requestPermission = useOperation('requestNotificationPermission');
  const openSetting = useOperation('openSetting');
  // a browser without notifications has no setting for them either
  if (status === PERMISSION_AUTHORIZED || status === PERMISSION_UNAVAILABLE) return null;
  // While the permission is undetermined the app can ask for it directly. With any other status
  // that gets this far, the press leads to the settings.
  const turnOn = () => void (status === PERMISSION_UNDETERMINED ? requestPermission() : openSetting());
  return <SettingStrip text={text} label={commonLabels.turnOn} color={textColor} style={style} onPress={turnOn} />;
}

/** Banner above the messages about a phone setting that blocks notifications while the app is closed. */
export const PermissionBanner = DeviceInfo.isAndroid ? AutoStartBanner : NotificationBanner;
