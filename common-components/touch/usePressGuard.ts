import { useRef } from 'react';

/**
 * Tells whether a press counts: one that comes sooner than `interval` ms after the last that did doesn't. A press that needs
 * a longer pause says so itself.
 */
export function usePressGuard(interval: number): (ownInterval?: number) => boolean {
  const lastPressTime = useRef(-Infinity);
  return (ownInterval = interval) => {
    const now = Date.now();
    const elapsed = now - lastPressTime.current;
    // it is negative after the clock was set back
    if (elapsed >= 0 && elapsed < ownInterval) return false;
    lastPressTime.current = now;
    return true;
  };
}
