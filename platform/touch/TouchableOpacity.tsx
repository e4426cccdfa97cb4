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
import { cancelPress, TOUCHABLE } from './touchable';
import { TouchMargin } from './TouchMargin';
import { useButtonRole } from './useButtonRole';

export interface TouchableOpacityProps extends AccessibilityProps {
  activeOpacity?: number;
  disabled?: boolean;
  /** How far outside the view a touch still counts, as one value or per side. */
  hitSlop?: number | Insets | null;
  delayLongPress?: number;
  /** Set this to false if the content already offers the same action to keyboards. */
  focusable?: boolean;
  /** For toggle buttons: whether it is on. */
  'aria-pressed'?: boolean;
  onPress?(event: GestureResponderEvent): void;
  onLongPress?(event: GestureResponderEvent): void;
  onPressIn?(event: GestureResponderEvent): void;
  onPressOut?(event: GestureResponderEvent): void;
  onLayout?(event: LayoutChangeEvent): void;
  /** Without effect in browsers. Callers set these for other phones. */
  touchSoundDisabled?: boolean;
  shouldRasterizeIOS?: boolean;
  renderToHardwareTextureAndroid?: boolean;
  pointerEvents?: 'box-none' | 'none' | 'box-only' | 'auto';
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children?: ReactNode;
  ref?: Ref<View>;
}

/** A button whose content becomes transparent while pressed. If it contains only a picture, it needs a label. */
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
    cancelPress();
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
  // disables the menu for links and pictures on iPhones
  touchable: { WebkitTouchCallout: 'none' },
});
