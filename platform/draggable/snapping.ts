export interface Point {
  x: number;
  y: number;
}

export interface SnapPoint extends Point {
  id?: string;
}

/** Positions of a finger over time, in points and ms. */
export type Trail = readonly (Point & { time: number })[];

/** The period over which the release speed is measured, in ms. After a pause, the speed is zero. */
const MEASURED_TIME = 80;
/** How long the release speed continues to act when choosing the resting point, in ms. */
const CARRIED_TIME = 180;

/** In points per ms. */
export function velocityAt(trail: Trail, time: number): Point {
  const last = trail.at(-1);
  const earlier = trail.slice(0, -1);
  // a busy phone reports few positions, so the previous one counts however old it is
  const first = earlier.find((place) => time - place.time <= MEASURED_TIME) ?? earlier.at(-1);
  const duration = first && last ? last.time - first.time : 0;
  if (!first || !last || duration <= 0 || time - last.time > MEASURED_TIME) return { x: 0, y: 0 };
  return { x: (last.x - first.x) / duration, y: (last.y - first.y) / duration };
}

/** Index of the resting point for an element that is released at `from`. */
export function findSnapIndex(points: readonly SnapPoint[], from: Point, velocity: Point): number {
  const x = from.x + velocity.x * CARRIED_TIME;
  const y = from.y + velocity.y * CARRIED_TIME;
  const distances = points.map((point) => Math.hypot(point.x - x, point.y - y));
  return distances.indexOf(Math.min(...distances));
}
