/*
 * Draws a page that explains a permission, and turns the permission on when the user touches it.
 * `PermissionGuide` gets a single handler from `useTurnOn` and attaches it to the whole page and
 * to the button. The handler chooses by the status in the store: it asks, opens the settings or
 * does nothing. iPhones show the steps and pictures, other phones the hint.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { ReminderIcon } from 'common-components/icons/ReminderIcon';
import { PRIMARY_LIGHT, TEXT_WHITE_PRIMARY, TEXT_WHITE_SECONDARY } from 'common-components/theme/colors';
import { BOTTOM_SAFE_SPACE_HEIGHT, MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { BODY1_TEXT, FLATTEN_STYLES, FULL_FLEX, H5_TEXT, SUBTITLE1_TEXT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import type { IconName } from 'platform/icons';
import { ScrollView } from 'platform/lists';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { openPermissionSettings, requestPermission } from 'zelto-app-base/permissions/operations';
import {
  PERMISSION_DENIED,
  PERMISSION_UNDETERMINED,
  type PermissionKind,
  PermissionTypes,
} from 'zelto-app-base/permissions/state';
import type { Dispatch, RootState } from 'zelto-app-base/store/types';

/** Time for the phone's settings to cover the page, in ms. */
const SETTINGS_OPENING_TIME = 500;

/**
 * Turns on the permission that the guide explains. The phone asks only once; after that the user must change its
 * settings.
 */
function useTurnOn(kind: PermissionKind, onDone: () => void): () => void {
  const dispatch = useDispatch<Dispatch>();
  // The handler below sees the status of the latest render. Once the store says denied, the next
  // touch leads to the settings.
  const status = useSelector((state: RootState) => state.permissionState[kind]);
  // A ref, so that later touches and the cleanup reach the same timer without a redraw.
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Without this, a page that is closed during the wait would call `onDone` after it is gone.
  useEffect(() => () => clearTimeout(closing.current), []);
  return () => {
    if (status === PERMISSION_UNDETERMINED) {
      // A falsy answer leaves the page open, so the user can still read the guide or close it.
      void dispatch(requestPermission(PermissionTypes[kind])).then((answer) => answer && onDone());
    }
    // `status` doesn't change during a touch, so a touch that has just asked ends here and can't
    // open the settings as well. Any status other than denied ends here too.
    if (status !== PERMISSION_DENIED) return;
    void dispatch(openPermissionSettings());
    // A further touch restarts the wait: after touches at 0 and 200 ms, the page closes once, at
    // 700 ms.
    clearTimeout(closing.current);
    closing.current = setTimeout(onDone, SETTINGS_OPENING_TIME);
  };
}

export interface GuideProps {
  /** Closes the page that contains the guide. */
  onDismissModal(): void;
}

interface PermissionGuideProps extends GuideProps {
  /**
   * Selects both the status in the store and the entry of `PermissionTypes`, so it must be a key
   * of both.
   */
  kind: PermissionKind;
  title: string;
  message: string;
  /** Shown on iPhones: the steps in the phone's settings. */
  steps: readonly { icon?: IconName<typeof ReminderIcon>; text: string }[];
  /** Shown on other phones instead of the steps. */
  hint: string;
  label: string;
  /** Shown on iPhones: pictures of the settings. */
  children?: ReactNode;
}

/** Explains how to turn on a permission. A touch anywhere on the page starts it. */
export function PermissionGuide(props: PermissionGuideProps) {
  const { kind, title, message, steps, hint, label, onDismissModal, children } = props;
  const turnOn = useTurnOn(kind, onDismissModal);
  // The outer Touchable doesn't dim and can't get the focus, which leaves the button as the
  // control to focus. A step's text is also its React key, so the texts of one guide must differ.
  return (
    <ScrollView style={FULL_FLEX} contentContainerStyle={styles.content}>
      <Touchable style={styles.guide} activeOpacity={1} hitSlop={null} focusable={false} onPress={turnOn}>
        <View style={styles.introduction}>
          <Text role="heading" aria-level={1} style={[H5_TEXT, styles.title]}>
            {title}
          </Text>
          <Text style={[BODY1_TEXT, styles.message]}>{message}</Text>
        </View>
        <View style={styles.steps}>
          {DeviceInfo.isIos ? (
            steps.map(({ icon, text }, index) => (
              <View key={text} style={styles.step}>
                <Text style={[BODY1_TEXT, styles.number]}>{`${index + 1}.`}</Text>
                <View style={styles.icon}>
                  {icon ? <ReminderIcon name={icon} size={ICON_SIZE} color={TEXT_WHITE_PRIMARY} /> : null}
                </View>
                <Text style={[BODY1_TEXT, styles.stepText]}>{text}</Text>
              </View>
            ))
          ) : (
            <Text style={[BODY1_TEXT, styles.hint]}>{hint}</Text>
          )}
        </View>
        <View style={styles.end}>
          <View style={styles.pictures}>{DeviceInfo.isIos ? children : null}</View>
          <Touchable style={styles.button} hitSlop={null} onPress={turnOn}>
            <Text style={[SUBTITLE1_TEXT, styles.label]}>{label}</Text>
          </Touchable>
        </View>
      </Touchable>
    </ScrollView>
  );
}

/**
 * Also the width of the icon column, so a step without an icon keeps its text in line with the
 * others.
 */
const ICON_SIZE = 25;

/** Large text needs more than this share of the height. */
const block: ViewStyle = { flexGrow: 1, flexShrink: 0, flexBasis: 0, minHeight: 'auto' };

/**
 * The blocks start at height 0 and share the space by `flexGrow`. The introduction and the steps
 * have 1 each, the end has 2: of 600, they get 150, 150 and 300. A block with taller content grows
 * beyond its share, and the page scrolls. Inside the end, the pictures take the free space and
 * push the button to the bottom.
 */
const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  // leaves space for the close button above
  guide: { ...block, paddingTop: DeviceInfo.hasNotch ? 90 : 65, paddingHorizontal: MARGIN_H_MEDIUM },
  introduction: { ...block, justifyContent: 'flex-end', alignItems: 'center', gap: 8 },
  title: { color: PRIMARY_LIGHT, textAlign: 'center' },
  message: { color: TEXT_WHITE_PRIMARY, textAlign: 'center' },
  steps: { ...block, justifyContent: 'space-evenly', alignSelf: 'center' },
  step: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  icon: { width: ICON_SIZE },
  number: { color: TEXT_WHITE_PRIMARY },
  stepText: { flexShrink: 1, color: TEXT_WHITE_PRIMARY },
  hint: { color: PRIMARY_LIGHT, textAlign: 'center' },
  end: { ...block, flexGrow: 2, paddingBottom: BOTTOM_SAFE_SPACE_HEIGHT },
  pictures: { ...block, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-evenly' },
  button: {
    ...FLATTEN_STYLES.centerAllContainer,
    minHeight: 50,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: TEXT_WHITE_SECONDARY,
  },
  label: { color: PRIMARY_LIGHT, textAlign: 'center' },
});
