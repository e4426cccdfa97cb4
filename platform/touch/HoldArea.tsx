import { useRef, type KeyboardEvent, type PointerEvent, type ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { TOUCHABLE } from './touchable';

export interface HoldAreaProps {
  /** Called when a finger touches it. */
  onHold(): void;
  /** `dx` is the horizontal distance from the start of the touch, in pixels. */
  onMove?(dx: number): void;
  /** Called when the finger is lifted, wherever it is. */
  onRelease(): void;
  /** Called when the phone uses the touch for something else. */
  onCancel(): void;
  accessibilityLabel: string;
  accessibilityHint?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

const isPressing = ({ key }: KeyboardEvent) => key === ' ' || key === 'Enter';

/** Active while a finger or key is held down. The finger can move away. */
export function HoldArea({ onHold, onMove, onRelease, onCancel, accessibilityLabel, accessibilityHint, ...view }: HoldAreaProps) {
  const held = useRef<{ by: number | string; x: number }>(undefined);

  function hold(by: number | string, x = 0) {
    if (held.current) return;
    held.current = { by, x };
    onHold();
  }
  function end(by: number | string, report: () => void) {
    if (held.current?.by !== by) return;
    held.current = undefined;
    report();
  }

  const handlers = {
    onPointerDown(event: PointerEvent) {
      if (event.button !== 0) return;
      event.currentTarget.setPointerCapture(event.pointerId);
      hold(event.pointerId, event.clientX);
    },
    onPointerMove({ pointerId, clientX }: PointerEvent) {
      if (held.current?.by === pointerId) onMove?.(clientX - held.current.x);
    },
    onPointerUp: ({ pointerId }: PointerEvent) => end(pointerId, onRelease),
    onPointerCancel: ({ pointerId }: PointerEvent) => end(pointerId, onCancel),
    onKeyDown(event: KeyboardEvent) {
      if (event.key === 'Escape') end('key', onCancel);
      if (!isPressing(event)) return;
      event.preventDefault();
      if (!event.repeat) hold('key');
    },
    onKeyUp: (event: KeyboardEvent) => isPressing(event) && end('key', onRelease),
    onBlur: () => end('key', onCancel),
  } as object;
  return (
    <View
      {...view}
      {...TOUCHABLE}
      {...handlers}
      role="button"
      tabIndex={0}
      aria-label={accessibilityLabel}
      aria-description={accessibilityHint}
      style={[holdStyle, view.style]}
    />
  );
}

const holdStyle = { touchAction: 'none', cursor: 'pointer', userSelect: 'none', WebkitTouchCallout: 'none' } as ViewStyle;
