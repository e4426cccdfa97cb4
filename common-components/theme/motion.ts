import type { ViewStyle } from 'react-native';

type Keyframe = { opacity?: number; transform?: string; width?: number | string };

/** Moves what has this style once, as soon as it has it, and leaves it where that ends. For `StyleSheet.create` only. */
export function motion(keyframes: Record<string, Keyframe>, duration: number): ViewStyle {
  const animation = { animationKeyframes: keyframes, animationDuration: `${duration}ms`, animationFillMode: 'both' };
  return animation as ViewStyle;
}
