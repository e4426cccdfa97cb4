import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

export interface GradientProps {
  /** From top to bottom. */
  colors: readonly [string, string, ...string[]];
  /** Position of each colour, from 0 to 1. Evenly spaced by default. */
  locations?: readonly number[];
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export function Gradient({ colors, locations, style, children }: GradientProps) {
  const stops = colors.map((color, index) => {
    const location = locations?.[index];
    return location === undefined ? color : `${color} ${location * 100}%`;
  });
  const backgroundImage = `linear-gradient(${stops.join(', ')})`;
  return <View style={[{ backgroundImage }, style]}>{children}</View>;
}
