import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

/** What each style lays over the blurred picture. */
const TINTS = {
  light: 'rgba(255, 255, 255, 0.3)',
  xlight: 'rgba(255, 255, 255, 0.75)',
  dark: 'rgba(16, 12, 12, 0.64)',
};

export interface BlurProps {
  blurType?: keyof typeof TINTS;
  /** From 0 to 100. */
  blurAmount?: number;
  /** Replaces the style's own tint. */
  overlayColor?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Blurs what lies behind it. */
export function Blur({ blurType = 'dark', blurAmount = 10, overlayColor, style, children }: BlurProps) {
  const backdropFilter = `blur(${blurAmount}px)`;
  const effect = {
    backdropFilter,
    WebkitBackdropFilter: backdropFilter,
    backgroundColor: overlayColor ?? TINTS[blurType],
  };
  return <View style={[effect as ViewStyle, style]}>{children}</View>;
}
