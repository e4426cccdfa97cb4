import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

/** The colour that each style puts over the blurred background. */
const TINTS = {
  light: 'rgba(255, 255, 255, 0.3)',
  xlight: 'rgba(255, 255, 255, 0.75)',
  dark: 'rgba(16, 12, 12, 0.64)',
};

export interface BlurProps {
  blurType?: keyof typeof TINTS;
  /** From 0 to 100. */
  blurAmount?: number;
  /** Replaces the tint of the style. */
  overlayColor?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The style of an element that blurs what is behind it. iPhones before iOS 18 know only the prefixed name. */
export function blurBehind(radius: number) {
  const filter = `blur(${radius}px)`;
  return { backdropFilter: filter, WebkitBackdropFilter: filter };
}

/** Blurs the content behind it. */
export function Blur({ blurType = 'dark', blurAmount = 10, overlayColor, style, children }: BlurProps) {
  const effect = { ...blurBehind(blurAmount), backgroundColor: overlayColor ?? TINTS[blurType] };
  return <View style={[effect as ViewStyle, style]}>{children}</View>;
}
