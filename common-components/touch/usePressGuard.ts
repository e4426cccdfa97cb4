import { useRef } from 'react';

/** Tells whether a press counts: one that comes sooner than `interval` ms after the last that did doesn't. */
export function usePressGuard(interval: number): () => boolean {
  const lastPressTime = useRef(-Infinity);
  return () => {
    const now = Date.now();
    const elapsed = now - lastPressTime.current;
    // it is negative after the clock was set back
    if (elapsed >= 0 && elapsed < interval) return false;
    lastPressTime.current = now;
    return true;
  };
}
