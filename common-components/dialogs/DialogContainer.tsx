/*
 * Puts a header and the children into one of three frames: the full screen, a sheet, or a card on
 * a dimmed screen. `appearance` decides first, then whether the device shows modals as cards. The
 * content is the same in all of them, and no state is kept.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { BLACK_50, BORDER, TEXT_BLACK_PRIMARY, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import {
  BORDER_RADIUS_MEDIUM,
  BOTTOM_BAR_HEIGHT,
  BOTTOM_SAFE_SPACE_HEIGHT,
  MARGIN_H,
  MARGIN_V,
  NAVIGATION_BAR_HEIGHT,
  PADDING_H,
  PADDING_V,
  STATUS_BAR_HEIGHT,
} from 'common-components/theme/dimensions';
import { FILL_FULL, FLATTEN_STYLES, FULL_FLEX, ONE_LINE_TEXT } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { commonLabels } from 'zelto-app-base/strings/common';
import { CloseButton } from './CloseButton';

interface DialogContainerProps {
  /** A card on top of the dimmed screen, or the full screen. */
  appearance?: 'default' | 'fullScreen';
  /**
   * Without a title the header keeps its height and close button, but isn't announced as a
   * heading.
   */
  title?: string;
  /** Whether a press outside the card closes it. */
  dismissOnTouchOutside?: boolean;
  /**
   * Called by the close button and by a press outside the card. The dialog stays until the caller
   * removes it.
   */
  onDismiss?(): void;
  /** Style of the card. */
  contentContainerStyle?: StyleProp<ViewStyle>;
  /** Style of the whole screen. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Frame for small modals, with a title and a close button. */
export function DialogContainer({
  appearance = 'fullScreen',
  title,
  dismissOnTouchOutside = true,
  onDismiss,
  contentContainerStyle = FULL_FLEX,
  style,
  children,
}: DialogContainerProps) {
  const content = (
    <>
      <View style={styles.header}>
        <View style={styles.headerSide} />
        <Text role={title ? 'heading' : undefined} aria-level={1} style={[styles.title, ONE_LINE_TEXT]} numberOfLines={1}>
          {title}
        </Text>
        <View style={[styles.headerSide, styles.close]}>
          <CloseButton appearanceType="icon" tintColor={TEXT_BLACK_SECONDARY} size={20} onPress={onDismiss} />
        </View>
      </View>
      {children}
    </>
  );
  // `style` is used only in this frame, while `contentContainerStyle` and `dismissOnTouchOutside`
  // are not. The frame's own style comes last, so the caller can't change its flex or alignment.
  if (appearance !== 'default') return <View style={[style, styles.fullScreen]}>{content}</View>;
  // No dimmed area is drawn around the sheet, so `dismissOnTouchOutside` has no effect here.
  if (DeviceInfo.hasModalCards) return <View style={[styles.sheet, contentContainerStyle]}>{content}</View>;
  // The touch area comes first and so lies behind the card. It is a sibling, not a parent, so
  // presses on the card don't reach it and don't close the dialog. `fromTop` stands last to keep
  // the content at the top whatever the caller's style says.
  return (
    <View style={styles.dimmedScreen}>
      {dismissOnTouchOutside ? (
        <Touchable accessibilityLabel={commonLabels.close} style={FILL_FULL} activeOpacity={1} onPress={onDismiss} />
      ) : null}
      <View style={[styles.card, contentContainerStyle, styles.fromTop]}>{content}</View>
    </View>
  );
}

/**
 * Defined outside the style sheet because two of its entries use it, and one can't refer to
 * another inside the same literal.
 */
const fullScreen: ViewStyle = { flex: 1, alignItems: 'stretch', justifyContent: 'flex-start' };

/**
 * The two header sides grow equally, which centres the title, but the right one never gets
 * narrower than 48. With 360 available, a title of 200 leaves 80 on each side. A title of 300
 * leaves 12 on the left and 48 on the right, and one of 340 is cut to 312.
 */
const styles = StyleSheet.create({
  header: {
    ...FLATTEN_STYLES.rowCenterAllContainer,
    minHeight: NAVIGATION_BAR_HEIGHT,
    paddingHorizontal: PADDING_H,
    paddingVertical: PADDING_V,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: BORDER,
  },
  // a long title can use the space at the sides
  headerSide: { flex: 1 },
  close: { minWidth: 48, alignItems: 'flex-end' },
  title: { ...FLATTEN_STYLES.h6Text, flexShrink: 1, color: TEXT_BLACK_PRIMARY, textAlign: 'center' },
  fullScreen,
  sheet: {
    ...fullScreen,
    ...FLATTEN_STYLES.shadow10,
    backgroundColor: 'white',
    borderTopLeftRadius: BORDER_RADIUS_MEDIUM,
    borderTopRightRadius: BORDER_RADIUS_MEDIUM,
  },
  dimmedScreen: { ...FLATTEN_STYLES.fullFlexStretchItemCenterContent, backgroundColor: BLACK_50 },
  card: {
    alignItems: 'stretch',
    marginHorizontal: 2 * MARGIN_H,
    marginTop: STATUS_BAR_HEIGHT + NAVIGATION_BAR_HEIGHT / 2,
    marginBottom: BOTTOM_SAFE_SPACE_HEIGHT + BOTTOM_BAR_HEIGHT + 2 * MARGIN_V,
    backgroundColor: 'white',
    borderRadius: BORDER_RADIUS_MEDIUM,
    overflow: 'hidden',
  },
  fromTop: { justifyContent: 'flex-start' },
});
