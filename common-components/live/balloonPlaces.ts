import { getRestingRows } from 'common-components/media/floatingPlaces';
import type { Size } from 'platform/device';
import type { SnapPoint } from 'platform/draggable';
import { DeviceInfo } from 'zelto-app-base/model/device';

const { screenWidth, screenRatio } = DeviceInfo;

const WIDTH = screenWidth / 3;
const MINIMIZED_WIDTH = 0.1 * screenWidth;
const LANDSCAPE_WIDTH = 0.6 * screenWidth;

/** Marks the places off the screen: a balloon that goes there is put away. */
export const DISMISS = 'dismissPlayer';

/** Below the top bar. */
export const UPPER_RIGHT = 3;
const MIDDLE_RIGHT = 5;
const UPPER_LEFT = 2;
/** Above the lower bars. */
const LOWER_RIGHT = 7;

export function getFirstPlace(initialPosition: string, isOwn: boolean): number {
  if (initialPosition === 'top') return UPPER_RIGHT;
  if (initialPosition === 'bottom') return LOWER_RIGHT;
  return isOwn ? MIDDLE_RIGHT : UPPER_LEFT;
}

/** `ratio` is the picture's width by height, 0 while it isn't known. One taller than the screen shows a part of it. */
export function getBalloonSize(area: Size, ratio: number, minimized: boolean): Size {
  const shape = ratio || screenRatio;
  const uprightWidth = minimized ? MINIMIZED_WIDTH : WIDTH;
  const width = shape > 1 ? LANDSCAPE_WIDTH : uprightWidth;
  return { width, height: Math.min(width / shape, area.height) };
}

/** Where a balloon can settle: in four rows along both edges, and off the screen if it may be thrown away. */
export function getBalloonPlaces(area: Size, { width, height }: Size, canBeThrownAway: boolean): SnapPoint[] {
  const rows = getRestingRows(area, height);
  const edges = [0, area.width - width];
  const inside = rows.flatMap((y) => edges.map((x) => ({ x, y })));
  if (!canBeThrownAway) return inside;
  const beside = [-3 * width, area.width + 2 * width];
  // half-way there its upper edge is at the end of the screen: only a throw gets it further
  const below = 2 * area.height - rows.at(-1)!;
  return [
    ...inside,
    ...rows.flatMap((y) => beside.map((x) => ({ x, y, id: DISMISS }))),
    ...[...edges, ...beside].map((x) => ({ x, y: below, id: DISMISS })),
  ];
}
