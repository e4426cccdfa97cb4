/*
 * Lays out a sentence and a button side by side on a coloured strip, and moves the button to its
 * own line when the width is too small. It keeps no state; the caller decides what a press does.
 */
import { StyleSheet, Text, type StyleProp, type ViewStyle } from 'react-native';
import { BorderedButton } from 'common-components/buttons/BorderedButton';
import { BADGE_COLOR } from 'common-components/theme/colors';
import { MARGIN_H_MEDIUM } from 'common-components/theme/dimensions';
import { FLATTEN_STYLES } from 'common-components/theme/styles';
import { Touchable } from 'common-components/touch/Touchable';

interface SettingStripProps {
  text: string;
  /** Label of the button. */
  label: string;
  /** Colour of text and button. */
  color?: string;
  style?: StyleProp<ViewStyle>;
  /**
   * Given to both the strip and its button, so a press beside the button works too.
   */
  onPress(): void;
}

/** Full-width warning about a phone setting, with a button to open it. */
export function SettingStrip({ text, label, color = 'white', style, onPress }: SettingStripProps) {
  return (
    <Touchable style={[styles.strip, style]} hitSlop={0} onPress={onPress}>
      <Text style={[styles.text, { color }]}>{text}</Text>
      <BorderedButton text={label} textColor={color} borderColor={color} style={styles.button} onPress={onPress} />
    </Touchable>
  );
}

/**
 * The text asks for 180 and the button for at least 64. If these, the gap and the padding don't
 * fit, the button wraps and `flex-end` keeps it at the end of its line.
 */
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
  text: { ...FLATTEN_STYLES.captionText, lineHeight: 17, flexGrow: 1, flexShrink: 1, flexBasis: 180 },
  button: { minWidth: 64 },
});
