export interface Point {
  x: number;
  y: number;
}

export interface SnapPoint extends Point {
  id?: string;
}

/** A finger's places over time, in points and ms. */
export type Trail = readonly (Point & { time: number })[];

/** How far back the speed of a release is measured: one that rested before has none. */
const MEASURED_TIME = 80;
/** How much further the speed of the release carries, in ms. */
const CARRIED_TIME = 180;

/** In points a ms. */
export function velocityAt(trail: Trail, time: number): Point {
  const last = trail.at(-1);
  const earlier = trail.slice(0, -1);
  // a phone that is busy tells of few places, so the one before the last counts however old it is
  const first = earlier.find((place) => time - place.time <= MEASURED_TIME) ?? earlier.at(-1);
  const duration = first && last ? last.time - first.time : 0;
  if (!first || !last || duration <= 0 || time - last.time > MEASURED_TIME) return { x: 0, y: 0 };
  return { x: (last.x - first.x) / duration, y: (last.y - first.y) / duration };
}

/** The index of the point that a thing let go of at a place settles on. */
export function findSnapIndex(points: readonly SnapPoint[], from: Point, velocity: Point): number {
  const x = from.x + velocity.x * CARRIED_TIME;
  const y = from.y + velocity.y * CARRIED_TIME;
  const distances = points.map((point) => Math.hypot(point.x - x, point.y - y));
  return distances.indexOf(Math.min(...distances));
}
