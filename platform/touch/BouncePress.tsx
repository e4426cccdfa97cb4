import { useEffect, useRef, useState, type ReactNode, type Ref } from 'react';
import {
  StyleSheet,
  View,
  type AccessibilityProps,
  type PointerEvent,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import './contextMenu';
import { TOUCHABLE } from './TouchableOpacity';

export interface BouncePressProps<Data> extends AccessibilityProps {
  /** Handed to both handlers. */
  data?: Data;
  disabled?: boolean;
  delayLongPress?: number;
  /** How far the finger may stray from where it came down and still press. */
  deltaX?: number;
  deltaY?: number;
  onPress?(data: Data): void;
  onLongPress?(data: Data): void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children?: ReactNode;
  ref?: Ref<View>;
}

interface Touch {
  x: number;
  y: number;
  longPress?: ReturnType<typeof setTimeout>;
}

/** Content that shrinks under the finger and springs back. */
export function BouncePress<Data = undefined>({
  data,
  disabled = false,
  delayLongPress = 200,
  deltaX = 30,
  deltaY = 20,
  onPress,
  onLongPress,
  style,
  ...rest
}: BouncePressProps<Data>) {
  const [pressed, setPressed] = useState(false);
  const touch = useRef<Touch>(undefined);

  function end() {
    clearTimeout(touch.current?.longPress);
    touch.current = undefined;
    setPressed(false);
  }
  useEffect(() => () => clearTimeout(touch.current?.longPress), []);

  const handlers = {
    onPointerDown({ nativeEvent: { clientX, clientY } }: PointerEvent) {
      end();
      setPressed(true);
      touch.current = { x: clientX, y: clientY };
      if (!onLongPress) return;
      touch.current.longPress = setTimeout(() => {
        end();
        onLongPress(data as Data);
      }, delayLongPress);
    },
    onPointerMove({ nativeEvent: { clientX, clientY } }: PointerEvent) {
      const start = touch.current;
      if (start && (Math.abs(clientX - start.x) > deltaX || Math.abs(clientY - start.y) > deltaY)) end();
    },
    onPointerUp() {
      if (!touch.current) return;
      end();
      onPress?.(data as Data);
    },
    onPointerCancel: end,
    // a click that no pointer made: the keyboard or an assistive tool
    onClick(event: MouseEvent) {
      event.stopPropagation();
      if (event.detail === 0) onPress?.(data as Data);
    },
    // keeps a touchable around this one from being pressed too
    onStartShouldSetResponder: () => true,
  };

  return (
    <View
      accessibilityRole="button"
      {...rest}
      {...TOUCHABLE}
      {...(disabled ? { 'aria-disabled': true } : handlers)}
      style={[styles.surface, style, pressed && styles.pressed]}
    />
  );
}

const styles = StyleSheet.create({
  surface: {
    cursor: 'pointer',
    userSelect: 'none',
    touchAction: 'manipulation',
    transitionProperty: 'transform',
    transitionDuration: '250ms',
    transitionTimingFunction: 'cubic-bezier(0.3, 2.2, 0.5, 1)',
  } as ViewStyle,
  pressed: { transform: [{ scale: 0.88 }], transitionDuration: '80ms', transitionTimingFunction: 'ease-out' } as ViewStyle,
});
