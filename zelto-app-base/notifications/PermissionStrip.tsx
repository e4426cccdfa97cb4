import { StyleSheet, Text } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { openAutoStartList } from 'common-components/device/nativeDevice';
import { BADGE_COLOR } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { openPermissionSettings, requestNotificationPermission } from 'zelto-app-base/permissions/operations';
import { selectNotificationPermission } from 'zelto-app-base/permissions/selectors';
import {
  PERMISSION_AUTHORIZED,
  PERMISSION_UNAVAILABLE,
  PERMISSION_UNDETERMINED,
} from 'zelto-app-base/permissions/state';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';
import { sentences, tutorials } from 'zelto-app-base/strings/app';
import { commonLabels, commonSentences } from 'zelto-app-base/strings/common';

interface StripProps {
  text: string;
  label: string;
  onPress(): void;
}

function Strip({ text, label, onPress }: StripProps) {
  return (
    <Touchable style={styles.strip} hitSlop={0} onPress={onPress}>
      <Text style={styles.text}>{text}</Text>
      <BorderedButton text={label} textColor="white" borderColor="white" style={styles.button} onPress={onPress} />
    </Touchable>
  );
}

function AutoStartStrip() {
  const isForbidden = useSelector((state: RootState) => state.permissionState.autoStartChecked === false);
  return isForbidden ? (
    <Strip text={commonSentences.allowAppAutoStart} label={commonLabels.turnOn} onPress={openAutoStartList} />
  ) : null;
}

function NotificationStrip() {
  const dispatch = useDispatch<Dispatch>();
  const status = useSelector(selectNotificationPermission);
  // a phone that knows no notifications has no setting for them either
  if (status === PERMISSION_AUTHORIZED || status === PERMISSION_UNAVAILABLE) return null;
  const canAsk = status === PERMISSION_UNDETERMINED;
  return (
    <Strip
      text={tutorials.turnOnNotificationTutorial.message}
      label={canAsk ? sentences.turnOnNotifications : commonLabels.openSettings}
      onPress={() => dispatch(canAsk ? requestNotificationPermission() : openPermissionSettings())}
    />
  );
}

/** Warns of a phone setting that keeps notifications away. */
export const PermissionStrip = DeviceInfo.isAndroid ? AutoStartStrip : NotificationStrip;

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    columnGap: MARGIN_H_MEDIUM,
    rowGap: 8,
    paddingHorizontal: MARGIN_H_MEDIUM,
    paddingVertical: 12,
    backgroundColor: BADGE_COLOR,
  },
  text: { ...FLATTEN_STYLES.captionText, lineHeight: 17, flexGrow: 1, flexShrink: 1, flexBasis: 180, color: 'white' },
  button: { minWidth: 56 },
});
