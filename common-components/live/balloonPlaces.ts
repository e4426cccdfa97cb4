import { COMPOSER_HEIGHT, getRestingRows } from 'common-components/media/floatingPlaces';
import { NAVIGATION_BAR_HEIGHT } from 'common-components/theme/dimensions';
import type { Size } from 'platform/device';
import type { SnapPoint } from 'platform/draggable';
import { DeviceInfo } from 'zelto-app-base/model/device';

const { screenWidth, screenRatio } = DeviceInfo;

const WIDTH = screenWidth / 3;
const MINIMIZED_WIDTH = 0.1 * screenWidth;
const LANDSCAPE_WIDTH = 0.6 * screenWidth;

/** Type of the places outside the screen. A balloon that moves there is closed. */
export const DISMISS = 'dismissPlayer';

/** Index of the place below the top bar on the right. */
export const UPPER_RIGHT = 3;
const MIDDLE_RIGHT = 5;
const UPPER_LEFT = 2;
/** Index of the place above the lower bars on the right. */
const LOWER_RIGHT = 7;

export function getFirstPlace(initialPosition: string, isOwn: boolean): number {
  if (initialPosition === 'top') return UPPER_RIGHT;
  if (initialPosition === 'bottom') return LOWER_RIGHT;
  return isOwn ? MIDDLE_RIGHT : UPPER_LEFT;
}

/** The place on the other side of the screen, for a balloon that would cover another. Places on the left are even. */
export const getOppositePlace = (place: number) => (place % 2 ? place - 1 : place + 1);

/**
 * `ratio` is the video's width divided by its height, or 0 if unknown. Upright videos are cropped if they would cover the
 * text field above the keyboard of a small phone.
 */
export function getBalloonSize(area: Size, ratio: number, minimized: boolean): Size {
  const shape = ratio || screenRatio;
  const uprightWidth = minimized ? MINIMIZED_WIDTH : WIDTH;
  const width = shape > 1 ? LANDSCAPE_WIDTH : uprightWidth;
  const space = Math.max(width, area.height - NAVIGATION_BAR_HEIGHT - COMPOSER_HEIGHT);
  return { width, height: Math.min(width / shape, space, area.height) };
}

/**
 * The places where a balloon can rest: four rows along both sides, and places outside the screen if it may be thrown
 * away.
 */
export function getBalloonPlaces(area: Size, { width, height }: Size, canBeThrownAway: boolean): SnapPoint[] {
  const rows = getRestingRows(area, height);
  const edges = [0, area.width - width];
  const inside = rows.flatMap((y) => edges.map((x) => ({ x, y })));
  if (!canBeThrownAway) return inside;
  const beside = [-3 * width, area.width + 2 * width];
  // so far down that only a throw reaches it: half-way there, the balloon's upper edge is at the bottom of the screen
  const below = 2 * area.height - rows.at(-1)!;
  return [
    ...inside,
    ...rows.flatMap((y) => beside.map((x) => ({ x, y, id: DISMISS }))),
    ...[...edges, ...beside].map((x) => ({ x, y: below, id: DISMISS })),
  ];
}
