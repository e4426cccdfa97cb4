/*
 * Draws a short label on a coloured pill whose measures all derive from one `size`, so that it
 * keeps its proportions at any scale.
 */
import { StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { madeOnce } from 'platform/styles';

export interface BadgeProps {
  label: string;
  backgroundColor: string;
  labelColor?: string;
  size?: number;
  style?: StyleProp<ViewStyle>;
}

/** A pill-shaped badge, which is a circle if the label has only one character. */
export function Badge({ label, backgroundColor, labelColor = 'white', size = 18, style }: BadgeProps) {
  // At size 18 the padding is about 5 on each side, which leaves about 8 for the text. One digit
  // fits into the minimum width, and longer labels widen the pill.
  const pill = madeOnce({
    height: size,
    minWidth: size,
    borderRadius: size / 2,
    paddingHorizontal: size * 0.28,
    backgroundColor,
  });
  // The line is as high as the badge, which centres the text vertically.
  const text = madeOnce<TextStyle>({ color: labelColor, fontSize: size * 0.61, lineHeight: size });
  return (
    <View style={[styles.badge, pill, style]}>
      <Text numberOfLines={1} style={[styles.label, text]}>
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: { alignItems: 'center', justifyContent: 'center', alignSelf: 'flex-start' },
  label: { fontWeight: '600', fontVariant: ['tabular-nums'] },
});
