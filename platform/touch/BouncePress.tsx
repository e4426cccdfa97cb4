import { useEffect, useImperativeHandle, useRef, useState, type ReactNode, type Ref } from 'react';
import {
  StyleSheet,
  View,
  type AccessibilityProps,
  type GestureResponderEvent,
  type Insets,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { cancelPress, TOUCHABLE } from './touchable';
import { TouchMargin } from './TouchMargin';
import { useButtonRole } from './useButtonRole';

export interface BouncePressProps<Data> extends AccessibilityProps {
  /** Passed to both handlers. */
  data?: Data;
  disabled?: boolean;
  /** How far outside the view a touch still counts. */
  hitSlop?: Insets;
  delayLongPress?: number;
  /** How far the finger can move and still press, in points. */
  deltaX?: number;
  deltaY?: number;
  /** For toggle buttons: whether it is on. */
  'aria-pressed'?: boolean;
  onPress?(data: Data): void;
  onLongPress?(data: Data): void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children?: ReactNode;
  ref?: Ref<View>;
}

type TouchEvent = GestureResponderEvent & { nativeEvent: { type: string } };

interface Touch {
  x: number;
  y: number;
  longPress?: ReturnType<typeof setTimeout>;
}

/** Content that shrinks while pressed and springs back. */
export function BouncePress<Data = undefined>({
  data,
  disabled = false,
  hitSlop,
  delayLongPress = 200,
  deltaX = 30,
  deltaY = 20,
  onPress,
  onLongPress,
  style,
  children,
  ref,
  ...rest
}: BouncePressProps<Data>) {
  const view = useRef<View>(null);
  useImperativeHandle(ref, () => view.current!, []);
  useButtonRole(view, false, disabled);
  const [pressed, setPressed] = useState(false);
  const touch = useRef<Touch>(undefined);

  function end() {
    clearTimeout(touch.current?.longPress);
    touch.current = undefined;
    setPressed(false);
  }
  useEffect(() => () => clearTimeout(touch.current?.longPress), []);

  const handlers = {
    // if it gets disabled during a touch, it keeps the touch, so that the end doesn't reach what a long press has
    // opened
    onStartShouldSetResponder: () => !disabled,
    // scrolling can take over the touch, but the browser's context menu can't, since it isn't shown here
    onResponderTerminationRequest: ({ nativeEvent }: TouchEvent) => nativeEvent.type !== 'contextmenu',
    onResponderGrant({ nativeEvent: { pageX, pageY } }: TouchEvent) {
      setPressed(true);
      touch.current = { x: pageX, y: pageY };
      if (!onLongPress) return;
      touch.current.longPress = setTimeout(() => {
        end();
        cancelPress();
        onLongPress(data as Data);
      }, delayLongPress);
    },
    onResponderMove({ nativeEvent: { pageX, pageY } }: TouchEvent) {
      const start = touch.current;
      if (start && (Math.abs(pageX - start.x) > deltaX || Math.abs(pageY - start.y) > deltaY)) end();
    },
    onResponderRelease(event: TouchEvent) {
      // prevents the browser's later click, which would hit elements that the press has revealed or opened
      event.preventDefault();
      if (!touch.current) return;
      end();
      if (!disabled) onPress?.(data as Data);
    },
    onResponderTerminate: end,
    onClick(event: MouseEvent) {
      if (disabled) return;
      event.stopPropagation();
      // 0 means a click by the keyboard or an assistive tool, without a pointer
      if (event.detail === 0) onPress?.(data as Data);
    },
  } as object;

  return (
    <View
      accessibilityRole="button"
      {...rest}
      {...TOUCHABLE}
      ref={view}
      {...handlers}
      aria-disabled={disabled || undefined}
      style={[styles.surface, style, pressed && styles.pressed]}
    >
      {hitSlop ? <TouchMargin margin={hitSlop} /> : null}
      {children}
    </View>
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
  },
  pressed: {
    transform: [{ scale: 0.88 }],
    transitionDuration: '80ms',
    transitionTimingFunction: 'ease-out',
  },
});
