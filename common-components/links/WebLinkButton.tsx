/*
 * Draws a small icon with a fixed label, and hands the link to the caller's handler when pressed.
 */
import { memo } from 'react';
import { StyleSheet, Text, type StyleProp, type ViewStyle } from 'react-native';
import { Feather } from 'common-components/icons/iconSets';
import { PRIMARY_DARK } from 'common-components/theme/colors';
import { MARGIN_H } from 'common-components/theme/dimensions';
import { FONT_WEIGHT_400_STYLE } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';

interface WebLinkButtonProps {
  link: string;
  activeOpacity?: number;
  /**
   * Without it the button is still drawn but disabled, because there is no default action as in
   * LinkPreview.
   */
  onPress?(link: string): void;
  style?: StyleProp<ViewStyle>;
}

/** Replaces the preview of a link when pictures take its space. */
export const WebLinkButton = memo(function WebLinkButton({ link, style, ...press }: WebLinkButtonProps) {
  // The remaining props are the opacity and the handler. They are spread first, so that the values
  // set after them can't be overridden.
  return (
    <Touchable {...press} data={link} disabled={!press.onPress} style={[styles.button, style]}>
      <Feather name="link" size={14} color={PRIMARY_DARK} />
      <Text style={styles.text}>Web link</Text>
    </Touchable>
  );
});

const styles = StyleSheet.create({
  // together with the enlarged touch area wide enough for a finger
  button: { flexDirection: 'row', alignItems: 'center', gap: MARGIN_H / 2, minHeight: 28 },
  text: { ...FONT_WEIGHT_400_STYLE, fontSize: 12, color: PRIMARY_DARK },
});
