import { useEffect, useImperativeHandle, useLayoutEffect, useRef, useState, type ReactNode, type Ref } from 'react';
import { Animated, PanResponder, StyleSheet, type GestureResponderEvent, type StyleProp, type ViewStyle } from 'react-native';
import { findSnapIndex, velocityAt, type Point, type SnapPoint, type Trail } from './snapping';

export interface DragEvent {
  state: 'start' | 'end';
  /** Distance from the position in the layout. */
  offset: Point;
  /** At the end of a drag: the point where it will settle. */
  target?: SnapPoint;
}

export interface DraggableHandle {
  snapTo(to: { index: number }): void;
}

export interface DraggableProps {
  /** Possible resting points, relative to the position in the layout. If the list changes, the index stays the same. */
  snapPoints: readonly SnapPoint[];
  /** Index of the initial resting point. */
  initialIndex?: number;
  verticalOnly?: boolean;
  horizontalOnly?: boolean;
  dragEnabled?: boolean;
  /** Set to the vertical offset, also while settling. */
  animatedValueY?: Animated.Value;
  onDrag?(event: DragEvent): void;
  /** Called after it has settled. */
  onSnap?(point: SnapPoint): void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children?: ReactNode;
  ref?: Ref<DraggableHandle>;
}

/** Smaller movements count as a tap, in points. */
const LEAST_DRAG = 6;
const ORIGIN: SnapPoint = { x: 0, y: 0 };
/** Slow and close enough to count as settled, in points and points per second. */
const REST = { restDisplacementThreshold: 0.5, restSpeedThreshold: 5 };

type Latest = { readonly current: DraggableProps };

function createDrag(latest: Latest) {
  let index = latest.current.initialIndex ?? 0;
  const pointOf = () => latest.current.snapPoints[index] ?? ORIGIN;
  const place = new Animated.ValueXY(pointOf());
  let offset: Point = pointOf();
  let target = pointOf();
  /** Offset at the start of the drag. */
  let start = offset;
  /** Movement of the finger before it counted as a drag. */
  let lead: Point = ORIGIN;
  let trail: Trail = [];
  let touchedAt = 0;
  let isHeld = false;
  place.addListener((moved) => {
    offset = moved;
    latest.current.animatedValueY?.setValue(moved.y);
  });

  function settle({ x, y }: Point = ORIGIN): void {
    target = pointOf();
    const velocity = { x: x * 1000, y: y * 1000 };
    const toValue = { x: target.x, y: target.y };
    Animated.spring(place, { toValue, velocity, bounciness: 4, ...REST, useNativeDriver: false }).start(({ finished }) => {
      if (finished) latest.current.onSnap?.(target);
    });
  }

  function release({ nativeEvent: { timestamp } }: GestureResponderEvent): void {
    const velocity = velocityAt(trail, timestamp);
    const { snapPoints, onDrag } = latest.current;
    isHeld = false;
    index = findSnapIndex(snapPoints, offset, velocity);
    onDrag?.({ state: 'end', offset, target: pointOf() });
    settle(velocity);
  }

  function moveBy(dx: number, dy: number, time: number): void {
    const { horizontalOnly, verticalOnly } = latest.current;
    const x = verticalOnly ? start.x : start.x + lead.x + dx;
    const y = horizontalOnly ? start.y : start.y + lead.y + dy;
    place.setValue({ x, y });
    trail = [...trail.slice(-9), { ...offset, time }];
  }

  const { panHandlers } = PanResponder.create({
    onStartShouldSetPanResponderCapture({ nativeEvent: { timestamp } }) {
      touchedAt = timestamp;
      return false;
    },
    onMoveShouldSetPanResponder(_event, { dx, dy, numberActiveTouches }) {
      const { dragEnabled = true, horizontalOnly, verticalOnly } = latest.current;
      lead = { x: dx, y: dy };
      if (!dragEnabled || numberActiveTouches !== 1) return false;
      const [along, across] = horizontalOnly ? [dx, dy] : [dy, dx];
      if (horizontalOnly || verticalOnly) return Math.abs(along) > LEAST_DRAG && Math.abs(along) > Math.abs(across);
      return Math.hypot(dx, dy) > LEAST_DRAG;
    },
    onPanResponderGrant({ nativeEvent: { timestamp } }) {
      place.stopAnimation();
      isHeld = true;
      start = offset;
      // a quick fling has only a few moves, so include the first one
      trail = [{ ...offset, time: touchedAt }];
      latest.current.onDrag?.({ state: 'start', offset });
      moveBy(0, 0, timestamp);
    },
    onPanResponderMove: ({ nativeEvent: { timestamp } }, { dx, dy }) => moveBy(dx, dy, timestamp),
    onPanResponderRelease: release,
    onPanResponderTerminate: release,
  });

  return {
    panHandlers,
    transform: place.getTranslateTransform(),
    snapTo(to: number) {
      index = to;
      settle();
    },
    /** Settles again if the current resting point has moved. */
    follow() {
      const { x, y } = pointOf();
      if (!isHeld && (x !== target.x || y !== target.y)) settle();
    },
    end: () => place.stopAnimation(),
  };
}

function touchActionOf({ dragEnabled = true, horizontalOnly, verticalOnly }: DraggableProps): string {
  if (!dragEnabled) return 'auto';
  if (verticalOnly) return 'pan-x';
  return horizontalOnly ? 'pan-y' : 'none';
}

/** An element that can be dragged and settles on one of several points when released. */
export function Draggable(props: DraggableProps) {
  const latest = useRef(props);
  // oxlint-disable-next-line react/refs -- read while dragging, not while rendering
  const [drag] = useState(() => createDrag(latest));
  useLayoutEffect(() => {
    latest.current = props;
    drag.follow();
  });
  useEffect(() => drag.end, [drag]);
  useImperativeHandle(props.ref, () => ({ snapTo: ({ index }) => drag.snapTo(index) }), [drag]);

  const touchAction = { touchAction: touchActionOf(props) };
  return (
    <Animated.View
      {...drag.panHandlers}
      testID={props.testID}
      style={[styles.surface, touchAction, props.style, { transform: drag.transform }]}
    >
      {props.children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ surface: { userSelect: 'none' } });
