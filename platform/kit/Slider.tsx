/*
 * A slider for touch, mouse and keyboard that holds no value of its own. Pointer and key events
 * become a share of the range from 0 to 1, which `move` limits and reports through `onChange`. The
 * thumb moves only when the parent passes the new `value` back. Both kinds of input call `onGrab`,
 * `onChange` and `onRelease` in this order.
 */
import { useRef, type KeyboardEvent, type PointerEvent } from 'react';
import { StyleSheet, View, type Insets, type StyleProp, type ViewStyle } from 'react-native';

export interface SliderProps {
  minimumValue?: number;
  maximumValue: number;
  value: number;
  /** Called when a finger touches the slider, moves it and leaves it. */
  onGrab?(): void;
  onChange?(value: number): void;
  onRelease?(): void;
  height?: number;
  thumbSize?: number;
  trackHeight?: number;
  thumbColor: string;
  trackColor: string;
  /** Colour of the track before the thumb. By default the thumb's colour. */
  progressColor?: string;
  /** How far outside the slider a touch still counts. */
  hitSlop?: Insets;
  /** Duration of the animation to a new value, in ms, for sliders that move by themselves. */
  glideTime?: number;
  accessibilityLabel?: string;
  /** The value for screen readers, if the number alone isn't clear. */
  accessibilityValueText?: string;
  style?: StyleProp<ViewStyle>;
}

/**
 * Steps as shares of the whole range, so one press changes a slider from 0 to 100 by 5.
 */
const KEY_STEPS: Record<string, number> = { ArrowLeft: -0.05, ArrowDown: -0.05, ArrowRight: 0.05, ArrowUp: 0.05 };

/**
 * Negative offsets let an absolutely placed child reach beyond the slider: an inset of 8 becomes
 * -8. Touches on that child bubble up to the slider's handlers.
 */
const outsets = ({ top = 0, bottom = 0, left = 0, right = 0 }: Insets) => ({
  top: -top,
  bottom: -bottom,
  left: -left,
  right: -right,
});

export function Slider(props: SliderProps) {
  const { minimumValue = 0, maximumValue, value, onGrab, onChange, onRelease } = props;
  const { height = 24, thumbSize = 16, trackHeight = 3, thumbColor, trackColor, progressColor = thumbColor } = props;
  const { hitSlop, glideTime = 0 } = props;
  // A ref, because the next pointer event must see the change at once, without waiting for a
  // render.
  const grabbed = useRef(false);
  const range = maximumValue - minimumValue;
  // An empty range would divide by zero, so it puts the thumb at the start. A value outside the
  // range stops at the nearer end.
  const share = range > 0 ? Math.min(1, Math.max(0, (value - minimumValue) / range)) : 0;

  function move(to: number) {
    onChange?.(minimumValue + Math.min(1, Math.max(0, to)) * range);
  }
  // The thumb's centre travels from half a thumb inside the left edge to half a thumb inside the
  // right one. With width 216 and thumb 16, a touch 108 from the left gives (108 - 8) / 200 = 0.5.
  // A touch at 4 gives -0.02, which `move` raises to 0.
  function follow({ currentTarget, clientX }: PointerEvent) {
    const { left, width } = currentTarget.getBoundingClientRect();
    move((clientX - left - thumbSize / 2) / (width - thumbSize));
  }
  function release() {
    if (!grabbed.current) return;
    grabbed.current = false;
    onRelease?.();
  }
  const handlers = {
    onPointerDown(event: PointerEvent) {
      // A second finger doesn't start another grab, so `onGrab` isn't called twice.
      if (grabbed.current) return;
      grabbed.current = true;
      // Keeps the moves coming here when the finger leaves the slider, so a drag can go on past
      // its ends.
      event.currentTarget.setPointerCapture(event.pointerId);
      onGrab?.();
      // Moves the thumb to the finger at once, so a tap without a drag sets a value too.
      follow(event);
    },
    onPointerMove(event: PointerEvent) {
      if (grabbed.current) follow(event);
    },
    onPointerUp: release,
    onPointerCancel: release,
    onKeyDown(event: KeyboardEvent) {
      const step = KEY_STEPS[event.key];
      if (!step) return;
      // the page would scroll too
      event.preventDefault();
      onGrab?.();
      move(share + step);
      onRelease?.();
    },
    // prevents touchable elements around the slider from being pressed
    onStartShouldSetResponder: () => true,
    onClick: (event: Event) => event.stopPropagation(),
  } as object;

  // Both are centred by hand in the height: with the defaults, the track starts at 10.5 and the
  // thumb at 4.
  const track = { top: (height - trackHeight) / 2, height: trackHeight, borderRadius: trackHeight / 2 };
  const thumb = { top: (height - thumbSize) / 2, width: thumbSize, height: thumbSize, borderRadius: thumbSize / 2 };
  const glide = { transition: `transform ${glideTime}ms linear` };
  return (
    <View
      role="slider"
      tabIndex={0}
      aria-label={props.accessibilityLabel}
      aria-valuemin={minimumValue}
      aria-valuemax={maximumValue}
      aria-valuenow={value}
      aria-valuetext={props.accessibilityValueText}
      {...handlers}
      style={[styles.slider, { height, paddingRight: thumbSize }, props.style]}
    >
      {hitSlop ? <View style={[styles.margin, outsets(hitSlop)]} /> : null}
      <View style={[styles.track, track, { backgroundColor: trackColor }]}>
        <View style={[styles.progress, glide, { backgroundColor: progressColor, transform: [{ scaleX: share }] }]} />
      </View>
      <View style={styles.rail}>
        <View style={[StyleSheet.absoluteFill, glide, { transform: [{ translateX: `${share * 100}%` }] }]}>
          <View style={[styles.thumb, thumb, { backgroundColor: thumbColor }]} />
        </View>
      </View>
    </View>
  );
}

/**
 * Without `touchAction: 'none'` the browser could take a drag for scrolling and cancel the
 * pointer. The rail is narrower than the slider by the right padding of one thumb, so moving by
 * 100 % of it ends with the thumb at the right edge.
 */
const styles = StyleSheet.create({
  slider: { touchAction: 'none', cursor: 'pointer', userSelect: 'none' },
  margin: { position: 'absolute' },
  track: { position: 'absolute', left: 0, right: 0, overflow: 'hidden' },
  progress: { flex: 1, transformOrigin: 'left' },
  rail: { flex: 1 },
  thumb: { position: 'absolute' },
});
