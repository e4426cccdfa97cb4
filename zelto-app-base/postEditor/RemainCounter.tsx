/*
 * Displays the difference between a limit and a length as a small number that changes its style
 * near the limit and again beyond it.
 */
import { StyleSheet, Text } from 'react-native';
import { TEMPERATURE_80, TEMPERATURE_90, TEXT_BLACK_SECONDARY } from 'common-components/theme/colors';
import { FLATTEN_STYLES, FONT_WEIGHT_300_STYLE, FONT_WEIGHT_BOLD_STYLE } from 'common-components/theme/styles';

interface RemainCounterProps {
  maxLength: number;
  currentLength: number;
}

/**
 * Inclusive: 11 left looks normal, 10 left is a warning.
 */
const WARNING_LENGTH = 10;

/** Shows how many characters are left; negative if the text is too long. */
export function RemainCounter({ maxLength, currentLength }: RemainCounterProps) {
  // With a limit of 100, a length of 100 gives 0, still a warning, and 103 gives -3, which is over
  // the limit.
  const remaining = maxLength - currentLength;
  const warning = remaining < 0 ? styles.overLimit : styles.warning;
  return <Text style={[styles.text, remaining <= WARNING_LENGTH && warning]}>{remaining}</Text>;
}

const styles = StyleSheet.create({
  text: { ...FLATTEN_STYLES.captionText, ...FONT_WEIGHT_300_STYLE, color: TEXT_BLACK_SECONDARY, textAlign: 'center' },
  warning: { ...FONT_WEIGHT_BOLD_STYLE, color: TEMPERATURE_80 },
  overLimit: { ...FONT_WEIGHT_BOLD_STYLE, color: TEMPERATURE_90 },
});
