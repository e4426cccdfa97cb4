/*
 * Draws a filled dot as wide as it is high; size and color come last in the style array and so win
 * over the caller's style.
 */
import { memo } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { BADGE_COLOR } from 'common-components/theme/colors';

interface BadgeDotProps {
  size?: number;
  color?: string;
  style?: StyleProp<ViewStyle>;
}

export const BadgeDot = memo(function BadgeDot({ size = 10, color = BADGE_COLOR, style }: BadgeDotProps) {
  return <View style={[style, { width: size, height: size, borderRadius: size, backgroundColor: color }]} />;
});
