/*
 * Fills the screen with an invitation to share the phone book and makes the whole page one touch
 * target. The permission in the store decides what a touch does: an undetermined one leads to the
 * request for access, a denied one to the phone's settings, and other values do nothing. The
 * request receives onDismissModal as an argument, while the settings path calls it from a timer.
 * That timer sits in a ref, where a second touch and unmounting can both reach it.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { ReminderIcon } from 'common-components/icons/ReminderIcon';
import { PRIMARY_LIGHT } from 'common-components/theme/colors';
import { BOTTOM_SAFE_SPACE_HEIGHT, MARGIN_H_LARGE, MARGIN_V } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { openPermissionSettings } from 'zelto-app-base/permissions/operations';
import { selectContactPermission } from 'zelto-app-base/permissions/selectors';
import { PERMISSION_DENIED, PERMISSION_UNDETERMINED } from 'zelto-app-base/permissions/state';
import { requestSyncContactPermission } from 'zelto-app-base/shell/operations';
import type { Dispatch } from 'zelto-app-base/store/types';
import { tutorials } from 'zelto-app-base/strings/app';

/** The way through the settings of an iPhone. */
function Steps() {
  // The order here is the order on the screen, since the numbers come from the index. The icon is
  // also the React key, so two steps must not share one.
  const steps = [
    { icon: 'icon-settings', text: tutorials.openSettings },
    { icon: 'icon-zelto', text: tutorials.selectZelto },
    { icon: 'icon-contacts', text: tutorials.toggleSyncContact },
  ] as const;
  return (
    <View style={styles.steps}>
      {steps.map(({ icon, text }, index) => (
        <View key={icon} style={styles.step}>
          <Text style={styles.text}>{index + 1}.</Text>
          <ReminderIcon name={icon} size={25} color="white" />
          <Text style={[styles.text, styles.stepText]}>{text}</Text>
        </View>
      ))}
    </View>
  );
}

/** How long the settings take to cover the app, in ms. */
const SETTINGS_OPENING_TIME = 500;

/** Asks for the phone book over the whole screen. What a touch does depends on what the user answered before. */
export function SyncContactTutorial({ onDismissModal }: { onDismissModal(): void }) {
  const dispatch = useDispatch<Dispatch>();
  // Subscribed to the store, so a permission that changes while the page is open changes what the
  // next touch does.
  const permission = useSelector(selectContactPermission);
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Reads the ref at unmount and so cancels the latest timer. Otherwise onDismissModal could still
  // run after the page is gone.
  useEffect(() => () => clearTimeout(closing.current), []);

  function press() {
    if (permission === PERMISSION_UNDETERMINED) {
      void dispatch(requestSyncContactPermission(onDismissModal));
    } else if (permission === PERMISSION_DENIED) {
      void dispatch(openPermissionSettings());
      // A further touch restarts the wait. Without this, touches at 0 and 200 ms would dismiss
      // twice, at 500 and at 700 ms.
      clearTimeout(closing.current);
      closing.current = setTimeout(onDismissModal, SETTINGS_OPENING_TIME);
    }
  }

  const { title, message } = tutorials.turnOnContactTutorial;
  return (
    <Touchable activeOpacity={1} hitSlop={null} style={styles.page} onPress={press}>
      <View style={styles.invitation}>
        <Text style={styles.title}>{title}</Text>
        <Text style={styles.text}>{message}</Text>
      </View>
      <View style={styles.way}>
        {DeviceInfo.isIos ? <Steps /> : <Text style={styles.hint}>{tutorials.turnOnSyncContactAndroid}</Text>}
      </View>
      <View style={styles.end}>
        <View style={styles.strip}>
          <Text style={styles.hint}>{tutorials.toggleSyncContact}</Text>
        </View>
      </View>
    </Touchable>
  );
}

const hint = { ...FLATTEN_STYLES.subtitle1Text, color: PRIMARY_LIGHT, textAlign: 'center' } as const;

/**
 * The three parts of the page grow 1 : 1 : 2 from a basis of 0, so the length of the texts hardly
 * moves them. The way through the settings thus ends near the middle of the page.
 */
const styles = StyleSheet.create({
  page: { flex: 1, paddingTop: DeviceInfo.hasNotch ? 70 : 50 },
  invitation: { flexGrow: 1, flexBasis: 0, justifyContent: 'flex-end', gap: MARGIN_V, paddingHorizontal: MARGIN_H_LARGE },
  title: { ...FLATTEN_STYLES.h5Text, color: PRIMARY_LIGHT, textAlign: 'center' },
  text: { ...FLATTEN_STYLES.body1Text, color: 'white', textAlign: 'center' },
  way: { flexGrow: 1, flexBasis: 0, justifyContent: 'center', paddingHorizontal: MARGIN_H_LARGE, paddingVertical: MARGIN_V },
  hint,
  steps: { alignSelf: 'center', gap: MARGIN_V },
  step: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_V },
  stepText: { flexShrink: 1, textAlign: 'left' },
  end: { flexGrow: 2, flexBasis: 0, justifyContent: 'flex-end', paddingBottom: BOTTOM_SAFE_SPACE_HEIGHT },
  strip: {
    minHeight: 50,
    justifyContent: 'center',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: 'white',
  },
});
