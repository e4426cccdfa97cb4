import { useCallback } from 'react';
import { phoneTest } from 'platform/phoneTest';
import { isMotionReduced } from 'platform/system';

declare global {
  interface PhoneTest {
    /** False shows and closes screens without moving them. */
    animations?: boolean;
  }
}

export type MoveKind = 'screen' | 'modal' | 'fade';

interface Move {
  /** Where a screen comes from and goes to, and where it stands while another one covers it. */
  away: Keyframe;
  behind?: Keyframe;
  duration: number;
  easing: string;
}

/** Every element as it stands, also when a finger has moved it. */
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

/** What moves, by the key of its screen or modal. */
const elements = new Map<number, HTMLElement>();

export const elementOf = (key: number): HTMLElement | undefined => elements.get(key);

/** What darkens the screens beside a sheet comes and goes with it. */
export const shadeKey = (key: number): number => -key;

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

/** Puts what is moving where it is going. */
export function cutMove(): void {
  for (const animation of running) animation.finish();
}

const isStill = () =>
  phoneTest?.animations === false || document.visibilityState === 'hidden' || isMotionReduced();

const nothing = () => undefined;

/**
 * Moves a screen in or out over those that it covers, which are in sight meanwhile. Resolves at the end of the way to a
 * function that lets go of all of them: to be called once they are drawn as they are to stay.
 */
export async function move(kind: MoveKind, direction: 'in' | 'out', top: number, below: readonly number[]) {
  const element = elements.get(top);
  if (!element || isStill()) return nothing;
  const { away, behind, duration, easing } = MOVES[kind];
  const start = (moved: HTMLElement, frames: Keyframe[]) =>
    moved.animate(direction === 'in' ? frames : frames.toReversed(), { duration, easing, fill: 'both' });

  const animations = [start(element, [away, AT_REST])];
  const shade = elements.get(shadeKey(top));
  if (shade) animations.push(start(shade, [{ opacity: 0 }, { opacity: 1 }]));
  for (const key of below) {
    const covered = elements.get(key);
    const visible = { visibility: 'visible' };
    if (covered) animations.push(start(covered, [visible, { ...behind, ...visible }]));
  }
  running = animations;
  // a page that is put away meanwhile gets no more frames
  const limit = setTimeout(cutMove, duration + 100);
  await Promise.allSettled(animations.map((animation) => animation.finished));
  clearTimeout(limit);
  running = [];
  return () => animations.forEach((animation) => animation.cancel());
}
