import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { nextFrame } from './layout';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('the next frame runs something once, with a timer in a page that draws none', () => {
  const run = vi.fn();
  nextFrame(run);
  vi.advanceTimersToNextFrame();
  vi.advanceTimersByTime(1000);
  expect(run).toHaveBeenCalledOnce();

  vi.stubGlobal('requestAnimationFrame', () => 0);
  nextFrame(run);
  vi.advanceTimersByTime(1000);
  expect(run).toHaveBeenCalledTimes(2);

  nextFrame(run).remove();
  vi.advanceTimersByTime(1000);
  expect(run).toHaveBeenCalledTimes(2);
  vi.unstubAllGlobals();
});
