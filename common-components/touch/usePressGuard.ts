import { useRef } from 'react';
import { currentTime } from 'platform/clock';
import { elapsedSince } from 'zelto-app-base/model/dates';

/**
 * Returns a function that tells whether a press counts: not if it follows the last accepted one by less than `interval`
 * ms. A caller can pass a longer interval for a single press.
 */
export function usePressGuard(interval: number): (ownInterval?: number) => boolean {
  const lastPressTime = useRef(-Infinity);
  return (ownInterval = interval) => {
    if (elapsedSince(lastPressTime.current) < ownInterval) return false;
    lastPressTime.current = currentTime();
    return true;
  };
}
