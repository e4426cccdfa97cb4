/*
 * Lays out a picker's title between a close button on the left and an optional finishing button on
 * the right. It holds no state; closing is left to the caller.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CloseButton } from 'common-components/dialogs/CloseButton';
import { TitleText } from 'common-components/dialogs/TitleText';
import { BORDER } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM, NAVIGATION_BAR_HEIGHT } from 'common-components/theme/dimensions';
import { cssLength } from 'platform/styles';
import { DeviceInfo } from 'zelto-app-base/model/device';

interface PickerBarProps {
  title: string;
  tintColor: string;
  onClose(): void;
  /** The button that finishes the selection. */
  children?: ReactNode;
}

/** Title bar of a picker. */
export function PickerBar({ title, tintColor, onClose, children }: PickerBarProps) {
  // The right side is rendered even without children, because its width balances the close button
  // and keeps the title in the middle.
  return (
    <View style={styles.bar}>
      <View style={styles.side}>
        <CloseButton appearanceType="text" tintColor={tintColor} onPress={onClose} />
      </View>
      <TitleText text={title} color="black" style={styles.title} />
      <View style={[styles.side, styles.end]}>{children}</View>
    </View>
  );
}

/**
 * The sides shrink far more readily than the title: if the content is 72 too wide, each side gives
 * up about 36 and goes from 96 to 60, unless its label needs more. The title font is 20 at a
 * screen width of 359 and 24 from 360 on. Only iOS adds the top inset.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: NAVIGATION_BAR_HEIGHT,
    paddingTop: DeviceInfo.isIos ? cssLength('var(--top-inset, env(safe-area-inset-top, 0px))') : 0,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: BORDER,
    backgroundColor: 'white',
  },
  // on narrow phones the title gets the space that the labels don't need
  side: {
    flexShrink: 1000,
    width: 96,
    minWidth: cssLength('min-content'),
    alignItems: 'flex-start',
    paddingHorizontal: MARGIN_H_MEDIUM,
  },
  end: { alignItems: 'flex-end' },
  title: { flexGrow: 1, flexShrink: 1, fontSize: DeviceInfo.screenWidth < 360 ? 20 : 24 },
});
