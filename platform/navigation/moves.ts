import { useCallback } from 'react';
import { phoneTest } from 'platform/phoneTest';
import { isMotionReduced } from 'platform/system';
import { UNCOVERED } from './styles';

declare global {
  interface PhoneTest {
    /** False shows and closes screens without animations. */
    animations?: boolean;
  }
}

type MoveKind = 'screen' | 'modal' | 'fade';

interface Move {
  /** The style of a screen before it moves in and after it moves out, and its style while covered by another one. */
  away: Keyframe;
  behind?: Keyframe;
  duration: number;
  easing: string;
}

/** Uses the element's current style, for example after it was dragged. */
const AT_REST: Keyframe = {};

const MOVES: Record<MoveKind, Move> = {
  screen: {
    away: { transform: 'translateX(100%)' },
    behind: { transform: 'translateX(-25%)' },
    duration: 300,
    easing: 'cubic-bezier(0.2, 0.8, 0.2, 1)',
  },
  modal: { away: { transform: 'translateY(100%)' }, duration: 320, easing: 'cubic-bezier(0.2, 0.8, 0.2, 1)' },
  fade: { away: { opacity: 0 }, duration: 150, easing: 'ease-out' },
};

/** Elements that can move, by the key of their screen or modal. */
const elements = new Map<number, HTMLElement>();

export const elementOf = (key: number): HTMLElement | undefined => elements.get(key);

/** Key of the dark layer behind a sheet, which fades in and out with it. */
export const backdropKey = (key: number): number => -key;

export function useMovable(key: number) {
  return useCallback(
    (element: HTMLElement | null) => {
      if (element) elements.set(key, element);
      else elements.delete(key);
    },
    [key],
  );
}

let running: Animation[] = [];

/** Ends all running animations immediately. */
export function cutMove(): void {
  for (const animation of running) animation.finish();
}

const isStill = () => phoneTest?.animations === false || document.visibilityState === 'hidden' || isMotionReduced();

const nothing = () => undefined;

/** Position and time of the last touch. */
let lastTouch = { x: 0, y: 0, time: -Infinity };

addEventListener('pointerdown', ({ clientX: x, clientY: y, timeStamp: time }) => (lastTouch = { x, y, time }), true);

/** How far apart the touches of a double tap can be, in ms. */
const DOUBLE_TAP = 300;

/** Covers the position of the last touch, so that a double tap on a close button doesn't also close the next screen. */
function blockDoubleTap(): void {
  const { x, y, time } = lastTouch;
  if (performance.now() - time > 1000) return;
  const shield = document.createElement('div');
  shield.style.cssText = `position: fixed; left: ${x - 32}px; top: ${y - 32}px; width: 64px; height: 64px`;
  document.body.append(shield);
  setTimeout(() => shield.remove(), DOUBLE_TAP);
}

/**
 * Moves a screen in or out above the screens that it covers, which are visible meanwhile. Resolves at the end to a
 * function that removes the animations. Call it after the final state has been drawn.
 */
export async function move(kind: MoveKind, direction: 'in' | 'out', top: number, below: readonly number[]) {
  const isLeaving = direction === 'out';
  if (isLeaving) blockDoubleTap();
  const element = elements.get(top);
  if (!element || isStill()) return nothing;
  const { away, behind, duration, easing } = MOVES[kind];
  const start = (moved: HTMLElement, frames: Keyframe[]) =>
    moved.animate(isLeaving ? frames.toReversed() : frames, { duration, easing, fill: 'both' });

  if (isLeaving) {
    // so that the lists of the next screen can be swiped immediately
    element.inert = true;
    const next = elements.get(below.at(-1)!);
    if (next) next.inert = false;
  }
  const animations = [start(element, [away, AT_REST])];
  const shade = elements.get(backdropKey(top));
  if (shade) animations.push(start(shade, [{ opacity: 0 }, { opacity: 1 }]));
  for (const key of below) {
    const covered = elements.get(key);
    if (covered) animations.push(start(covered, [UNCOVERED, { ...behind, ...UNCOVERED }]));
  }
  running = animations;
  // if the page is hidden meanwhile, the animation gets no more frames
  const limit = setTimeout(cutMove, duration + 100);
  await Promise.allSettled(animations.map((animation) => animation.finished));
  clearTimeout(limit);
  running = [];
  return () => animations.forEach((animation) => animation.cancel());
}
