import type { ViewStyle } from 'react-native';

type Keyframe = { opacity?: number; transform?: string; width?: number | string };

/**
 * Plays the animation once, as soon as an element has this style, and keeps its final state. Only for
 * `StyleSheet.create`.
 */
export function motion(keyframes: Record<string, Keyframe>, duration: number): ViewStyle {
  const animation = { animationKeyframes: keyframes, animationDuration: `${duration}ms`, animationFillMode: 'both' };
  return animation as ViewStyle;
}
