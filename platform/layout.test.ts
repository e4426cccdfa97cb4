/*
 * Checks with fake timers that `nextFrame` runs its callback once, whichever of frame and timer
 * comes first.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { nextFrame } from './layout';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('runs a callback once with the next frame, or with a timer if the page draws no frames', () => {
  const run = vi.fn();
  nextFrame(run);
  vi.advanceTimersToNextFrame();
  vi.advanceTimersByTime(1000);
  expect(run).toHaveBeenCalledOnce();

  // This stub never calls back, so only the timer of at most 100 ms can run the callback.
  vi.stubGlobal('requestAnimationFrame', () => 0);
  nextFrame(run);
  vi.advanceTimersByTime(1000);
  expect(run).toHaveBeenCalledTimes(2);

  nextFrame(run).remove();
  vi.advanceTimersByTime(1000);
  expect(run).toHaveBeenCalledTimes(2);
  vi.unstubAllGlobals();
});
