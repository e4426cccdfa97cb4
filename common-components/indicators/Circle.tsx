/*
 * Draws a count as a pill whose height, padding and text all scale with one size, or nothing
 * without a positive count.
 */
import { StyleSheet, Text, View } from 'react-native';
import { BORDER } from 'common-components/theme/colors';
import { FLATTEN_STYLES, FONT_WEIGHT_BOLD_STYLE } from 'common-components/theme/styles';
import { shortenNumber } from 'zelto-app-base/model/numbers';

interface CircleProps {
  number?: number | null;
  size?: number;
  color?: string;
  outline?: boolean;
}

/** A number in a badge, such as 7 or 1.5K. Hidden for 0. */
export function Circle({ number, size = 20, color = 'black', outline = false }: CircleProps) {
  if (!number || number < 0) return null;
  // The minimum width leaves short text in a shape as wide as high, and the padding makes longer
  // text widen it. At size 20 the font size is 10 and the padding 4 on each side.
  const pill = { height: size, minWidth: size, paddingHorizontal: size / 5, backgroundColor: outline ? 'transparent' : color };
  return (
    <View style={[styles.pill, pill]}>
      <Text style={[FONT_WEIGHT_BOLD_STYLE, { fontSize: size / 2, color: outline ? color : 'white' }]}>
        {shortenNumber(number)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    ...FLATTEN_STYLES.centerAllContainer,
    borderRadius: 100,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: BORDER,
  },
});
