/*
 * Checks how the position and speed at release together choose the resting point.
 */
import { expect, it } from 'vitest';
import { findSnapIndex, velocityAt, type Trail } from './snapping';

const points = [
  { x: 0, y: 0 },
  { x: 0, y: 300 },
  { x: 0, y: 600 },
];
/** A finger that moves down by `step` every 16 ms. */
const drag = (step: number): Trail => Array.from({ length: 10 }, (_, index) => ({ x: 0, y: step * index, time: 16 * index }));

// At step 16 the finger ends at 144 with a speed of 1, so 144 + 180 = 324 is nearest to 300. A
// pause of 100 ms makes the speed zero, and 144 is nearer to 0.
it.each([
  { how: 'slowly', step: 4, rest: 10, index: 0 },
  { how: 'as quickly', step: 16, rest: 10, index: 1 },
  { how: 'as quickly, with a pause at the end', step: 16, rest: 100, index: 0 },
  { how: 'with a strong fling', step: 40, rest: 10, index: 2 },
])('settles on point $index when dragged $how', ({ step, rest, index }) => {
  const trail = drag(step);
  const last = trail.at(-1)!;
  expect(findSnapIndex(points, last, velocityAt(trail, last.time + rest))).toBe(index);
});
