import { useEffect, useRef, type ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { TOUCHABLE } from './touchable';

/** Maximum time between the two taps of a double tap, in ms. */
const DOUBLE_TAP_TIME = 300;

export interface TapAreaProps {
  /** Called after a single tap, when it can no longer become a double tap. */
  onTap?(): void;
  /** `at` is the position on the page. */
  onDoubleTap?(at: { x: number; y: number }): void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children?: ReactNode;
}

export function TapArea({ onTap, onDoubleTap, style, ...rest }: TapAreaProps) {
  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined);
  const latest = useRef(onTap);
  useEffect(() => {
    latest.current = onTap;
  });
  useEffect(() => () => clearTimeout(waiting.current), []);

  function tap(event: MouseEvent) {
    event.stopPropagation();
    if (!onDoubleTap) return onTap?.();
    if (waiting.current !== undefined) {
      clearTimeout(waiting.current);
      waiting.current = undefined;
      return onDoubleTap({ x: event.clientX, y: event.clientY });
    }
    waiting.current = setTimeout(() => {
      waiting.current = undefined;
      latest.current?.();
    }, DOUBLE_TAP_TIME);
  }

  return <View {...rest} {...TOUCHABLE} {...{ onClick: tap }} style={[styles.area, style]} />;
}

const styles = StyleSheet.create({
  area: { touchAction: 'manipulation', userSelect: 'none' },
});
