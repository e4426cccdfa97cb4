import { useEffect, useRef, useState, type CSSProperties, type ReactNode } from 'react';
import { type GestureResponderEvent, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { velocityAt, type Point, type Trail } from 'platform/draggable/snapping';
import { isMotionReduced } from 'platform/system';

/** Ensures that only one row of a list is open at a time. */
export class SwipeRows {
  private open?: { id: string; close(): void };

  /** Closes the row if it is open. */
  close(id: string): void {
    if (this.open?.id === id) this.open.close();
  }

  closeAny(): void {
    this.open?.close();
  }

  /** Call this when a row starts to open. */
  enter(id: string, close: () => void): void {
    if (this.open?.id !== id) this.open?.close();
    this.open = { id, close };
  }

  leave(id: string): void {
    if (this.open?.id === id) this.open = undefined;
  }
}

interface SwipeRowProps {
  id: string;
  rows: SwipeRows;
  /** The buttons behind the row. Elements with the style `slideIn` move in with it. */
  renderActions(): ReactNode;
  actionsWidth: number;
  /** How far the finger moves for each point that the row moves. */
  friction?: number;
  /** The row stays open if it is released beyond this distance. */
  openThreshold?: number;
  /** Label of the button that opens the row without swiping. */
  openLabel: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** How far the row is open, from 0 to 1. A CSS variable, for all elements that move along. */
const OPENNESS = '--openness';
// the browser can animate it only if it is registered as a number
globalThis.CSS?.registerProperty?.({ name: OPENNESS, syntax: '<number>', inherits: true, initialValue: '0' });

const moveBy = (way: string) => ({ transform: `translateX(calc((${way}) * 1px))` });

/** Moves an element from `distance` points further right to its own position while the row opens. */
export const slideIn = (distance: number) => moveBy(`(1 - var(${OPENNESS})) * ${distance}`);

const SETTLE_TIME = 200;
/** Smaller movements count as a tap, in points. */
const LEAST_SWIPE = 8;
/** How long the release speed continues to act when deciding whether the row opens, in ms. */
const MOMENTUM_TIME = 50;

const placeOf = ({ nativeEvent: { pageX: x, pageY: y } }: GestureResponderEvent): Point => ({ x, y });

/** A row that reveals its actions when it is swiped to the left. */
export function SwipeRow({ id, rows, actionsWidth, friction = 1, openThreshold = actionsWidth / 2, ...props }: SwipeRowProps) {
  const frame = useRef<View>(null);
  const openness = useRef(0);
  const touch = useRef({ start: { x: 0, y: 0 }, from: 0, trail: [] as Trail });
  const settling = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [phase, setPhase] = useState<'closed' | 'moving' | 'open'>('closed');
  useEffect(
    () => () => {
      clearTimeout(settling.current);
      rows.leave(id);
    },
    [rows, id],
  );

  function move(to: number, time: number) {
    openness.current = to;
    const { style } = frame.current as unknown as HTMLElement;
    style.transition = time ? `${OPENNESS} ${time}ms ease-out` : 'none';
    style.setProperty(OPENNESS, String(to));
  }

  function settle(isOpen: boolean) {
    if (isOpen) rows.enter(id, () => settle(false));
    else rows.leave(id);
    const time = isMotionReduced() ? 0 : SETTLE_TIME;
    setPhase('moving');
    // the actions have to be drawn first
    requestAnimationFrame(() => frame.current && move(isOpen ? 1 : 0, time));
    clearTimeout(settling.current);
    settling.current = setTimeout(() => setPhase(isOpen ? 'open' : 'closed'), time);
  }

  function begin(event: GestureResponderEvent) {
    clearTimeout(settling.current);
    const { start } = touch.current;
    // a busy phone may report the whole swipe as a single movement
    const x = start.x + Math.sign(placeOf(event).x - start.x) * LEAST_SWIPE;
    touch.current = { start: { ...start, x }, from: openness.current, trail: [] };
    setPhase('moving');
  }

  function follow(event: GestureResponderEvent) {
    const place = placeOf(event);
    const { start, from, trail } = touch.current;
    touch.current.trail = [...trail.slice(-9), { ...place, time: event.nativeEvent.timestamp }];
    const way = (start.x - place.x) / friction / actionsWidth;
    move(Math.min(1, Math.max(0, from + way)), 0);
  }

  function release({ nativeEvent: { timestamp } }: GestureResponderEvent) {
    const momentum = (velocityAt(touch.current.trail, timestamp).x * MOMENTUM_TIME) / friction;
    settle(openness.current * actionsWidth - momentum > openThreshold);
  }

  function isSwipe(event: GestureResponderEvent): boolean {
    const { start } = touch.current;
    const { x, y } = placeOf(event);
    const isSideways = Math.abs(x - start.x) > Math.max(LEAST_SWIPE, Math.abs(y - start.y));
    return isSideways && (x < start.x || openness.current > 0);
  }

  const isOpen = phase === 'open';
  return (
    <View
      ref={frame}
      style={[styles.frame, props.style]}
      onStartShouldSetResponderCapture={(event) => {
        touch.current.start = placeOf(event);
        return false;
      }}
      onMoveShouldSetResponder={isSwipe}
      onResponderGrant={begin}
      onResponderMove={follow}
      onResponderRelease={release}
      onResponderTerminate={release}
    >
      <View style={phase === 'closed' ? undefined : [styles.moving, moveBy(`var(${OPENNESS}) * ${-actionsWidth}`)]}>
        {props.children}
        {/* a tap on the open row only closes it */}
        {isOpen ? <div style={COVER} onClick={() => settle(false)} /> : null}
      </View>
      <button type="button" aria-label={props.openLabel} aria-expanded={isOpen} style={BUTTON} onClick={() => settle(!isOpen)} />
      {phase === 'closed' ? null : <View style={[styles.actions, { width: actionsWidth }]}>{props.renderActions()}</View>}
    </View>
  );
}

const COVER: CSSProperties = { position: 'absolute', inset: 0 };
/** Invisible except for its focus ring. */
const BUTTON: CSSProperties = {
  position: 'absolute',
  top: 0,
  bottom: 0,
  right: 0,
  width: 44,
  padding: 0,
  border: 0,
  background: 'none',
  pointerEvents: 'none',
};

const styles = StyleSheet.create({
  // the browser scrolls only vertically, and a focused action must not scroll the row
  frame: { overflow: 'clip', touchAction: 'pan-y' } as unknown as ViewStyle,
  moving: { zIndex: 1 },
  actions: { position: 'absolute', top: 0, bottom: 0, right: 0, flexDirection: 'row' },
});
