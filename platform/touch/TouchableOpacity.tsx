import { useImperativeHandle, useRef, type ReactNode, type Ref } from 'react';
import {
  StyleSheet,
  TouchableOpacity as OpacityView,
  View,
  type AccessibilityProps,
  type GestureResponderEvent,
  type Insets,
  type LayoutChangeEvent,
  type Role,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { spendTouch, TOUCHABLE } from './touchable';
import { TouchMargin } from './TouchMargin';
import { useButtonRole } from './useButtonRole';

export interface TouchableOpacityProps extends AccessibilityProps {
  activeOpacity?: number;
  disabled?: boolean;
  /** How far beyond the frame a touch still counts, on every side or side by side. */
  hitSlop?: number | Insets | null;
  delayLongPress?: number;
  /** Off where its content already offers the same to keyboards. */
  focusable?: boolean;
  /** Whether what the button stands for has been chosen. */
  'aria-pressed'?: boolean;
  onPress?(event: GestureResponderEvent): void;
  onLongPress?(event: GestureResponderEvent): void;
  onPressIn?(event: GestureResponderEvent): void;
  onPressOut?(event: GestureResponderEvent): void;
  onLayout?(event: LayoutChangeEvent): void;
  /** The browser makes no sound and needs no rasterising; callers set these for phones that do. */
  touchSoundDisabled?: boolean;
  shouldRasterizeIOS?: boolean;
  renderToHardwareTextureAndroid?: boolean;
  pointerEvents?: 'box-none' | 'none' | 'box-only' | 'auto';
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children?: ReactNode;
  ref?: Ref<View>;
}

/** A button whose content turns translucent while it is pressed. One that only draws a picture needs a name. */
export function TouchableOpacity({
  accessibilityRole = 'button',
  role = accessibilityRole as Role,
  disabled = false,
  hitSlop,
  touchSoundDisabled: _sound,
  shouldRasterizeIOS: _rasterize,
  renderToHardwareTextureAndroid: _texture,
  onLongPress,
  style,
  children,
  ref,
  ...rest
}: TouchableOpacityProps) {
  const view = useRef<View>(null);
  useImperativeHandle(ref, () => view.current!, []);
  const isButton = role === 'button';
  useButtonRole(view, isButton, disabled);
  function longPress(event: GestureResponderEvent) {
    spendTouch();
    onLongPress?.(event);
  }
  return (
    <OpacityView
      {...rest}
      {...TOUCHABLE}
      ref={view}
      role={isButton ? undefined : role}
      disabled={disabled}
      onLongPress={onLongPress && longPress}
      style={[styles.touchable, style]}
    >
      {hitSlop && !disabled ? <TouchMargin margin={hitSlop} /> : null}
      {children}
    </OpacityView>
  );
}

const styles = StyleSheet.create({
  // the callout of links and pictures on iPhones
  touchable: { WebkitTouchCallout: 'none' } as ViewStyle,
});
