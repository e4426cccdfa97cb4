/*
 * Sends artificial `devicemotion` events to `onShake` and counts the shakes it reports. A fake
 * clock moves on before each event, because the detector compares the times of movements.
 */
import { expect, it, vi } from 'vitest';
import { onShake } from './shake';

/** Moves the phone every `gap` ms with the given acceleration. */
function move(gap: number, count: number, acceleration: object): void {
  for (let moved = 0; moved < count; moved += 1) {
    vi.advanceTimersByTime(gap);
    globalThis.dispatchEvent(Object.assign(new Event('devicemotion'), acceleration));
  }
}

const force = (x: number) => ({ x, y: 0, z: 0 });

// Without a gyroscope, gravity is subtracted: 30 − 9.8 = 20.2 exceeds the 15 needed. The drop
// sends nine events within 80 ms, less than `LEAST_GAP`, so they count as one movement. Bumps 700
// ms apart never put three within 1000 ms.
it.each([
  ['shaken', 150, 3, { acceleration: force(-20) }, 1],
  ['shaken, without a gyroscope', 150, 3, { accelerationIncludingGravity: force(30) }, 1],
  ['carried', 150, 30, { acceleration: force(8) }, 0],
  ['at rest, without a gyroscope', 150, 30, { accelerationIncludingGravity: force(9.8) }, 0],
  ['dropped once', 10, 9, { acceleration: force(40) }, 0],
  ['bumped occasionally', 700, 9, { acceleration: force(20) }, 0],
])('detects the shakes of a phone that is %s', (_, gap, count, acceleration, shakes) => {
  vi.useFakeTimers();
  const listener = vi.fn();
  const { remove } = onShake(listener);
  move(gap, count, acceleration);
  expect(listener).toHaveBeenCalledTimes(shakes);
  remove();
  move(gap, 9, { acceleration: force(20) });
  expect(listener).toHaveBeenCalledTimes(shakes);
  vi.useRealTimers();
});
