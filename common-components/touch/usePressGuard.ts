import { useRef } from 'react';

/**
 * Returns a function that tells whether a press counts: not if it follows the last accepted one by less than `interval`
 * ms. A caller can pass a longer interval for a single press.
 */
export function usePressGuard(interval: number): (ownInterval?: number) => boolean {
  const lastPressTime = useRef(-Infinity);
  return (ownInterval = interval) => {
    const now = Date.now();
    const elapsed = now - lastPressTime.current;
    // negative if the clock was set back
    if (elapsed >= 0 && elapsed < ownInterval) return false;
    lastPressTime.current = now;
    return true;
  };
}
