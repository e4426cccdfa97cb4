import { useEffect, useImperativeHandle, useLayoutEffect, useRef, useState, type ReactNode, type Ref } from 'react';
import {
  Animated,
  PanResponder,
  StyleSheet,
  type GestureResponderEvent,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { findSnapIndex, velocityAt, type Point, type SnapPoint, type Trail } from './snapping';

export interface DragEvent {
  state: 'start' | 'end';
  /** How far it is from where it lies without any drag. */
  offset: Point;
  /** At the end: where it is going to settle. */
  target?: SnapPoint;
}

export interface DraggableHandle {
  snapTo(to: { index: number }): void;
}

export interface DraggableProps {
  /** Where it can come to rest, from where it lies without any drag. It keeps its place in a new list. */
  snapPoints: readonly SnapPoint[];
  /** The point that it starts on. */
  initialIndex?: number;
  verticalOnly?: boolean;
  horizontalOnly?: boolean;
  dragEnabled?: boolean;
  /** Follows the vertical offset, also while it settles. */
  animatedValueY?: Animated.Value;
  onDrag?(event: DragEvent): void;
  /** It has come to rest. */
  onSnap?(point: SnapPoint): void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children?: ReactNode;
  ref?: Ref<DraggableHandle>;
}

/** A finger that strays less means a tap. */
const LEAST_DRAG = 6;
const ORIGIN: SnapPoint = { x: 0, y: 0 };
/** As good as at rest, in points and points a second. */
const REST = { restDisplacementThreshold: 0.5, restSpeedThreshold: 5 };

type Latest = { readonly current: DraggableProps };

function createDrag(latest: Latest) {
  let index = latest.current.initialIndex ?? 0;
  const pointOf = () => latest.current.snapPoints[index] ?? ORIGIN;
  const place = new Animated.ValueXY(pointOf());
  let offset: Point = pointOf();
  let target = pointOf();
  /** Where it was when the finger came down. */
  let start = offset;
  /** What the finger has moved before it meant a drag. */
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

  function letGo({ nativeEvent: { timestamp } }: GestureResponderEvent): void {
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
      // a quick throw is over after a few moves: the first one counts too
      trail = [{ ...offset, time: touchedAt }];
      latest.current.onDrag?.({ state: 'start', offset });
      moveBy(0, 0, timestamp);
    },
    onPanResponderMove: ({ nativeEvent: { timestamp } }, { dx, dy }) => moveBy(dx, dy, timestamp),
    onPanResponderRelease: letGo,
    onPanResponderTerminate: letGo,
  });

  return {
    panHandlers,
    transform: place.getTranslateTransform(),
    snapTo(to: number) {
      index = to;
      settle();
    },
    /** The points may have moved. */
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

/** Something that a finger moves, and that settles on one of some points when it is let go of. */
export function Draggable(props: DraggableProps) {
  const latest = useRef(props);
  // oxlint-disable-next-line react/refs -- read when a finger moves, not while drawing
  const [drag] = useState(() => createDrag(latest));
  useLayoutEffect(() => {
    latest.current = props;
    drag.follow();
  });
  useEffect(() => drag.end, [drag]);
  useImperativeHandle(props.ref, () => ({ snapTo: ({ index }) => drag.snapTo(index) }), [drag]);

  const touchAction = { touchAction: touchActionOf(props) } as ViewStyle;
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

const styles = StyleSheet.create({ surface: { userSelect: 'none' } as ViewStyle });
