import { BOTTOM_GAP, BOTTOM_SAFE_SPACE_HEIGHT, NAVIGATION_BAR_HEIGHT } from 'common-components/theme/dimensions';
import type { Size } from 'platform/device';
import type { SnapPoint } from 'platform/draggable';

/** Type of the places beside and below the screen. A player that moves there is closed. */
export const DISMISS = 'dismissReactions';

/** Index of the place on the left side, half-way between the bars. */
export const FIRST_PLACE = 9;

/** Height of the input bar, which is above the tabs on many screens. Its buttons must stay reachable. */
export const COMPOSER_HEIGHT = 53;
const LOWER_BARS_HEIGHT = BOTTOM_GAP - BOTTOM_SAFE_SPACE_HEIGHT + COMPOSER_HEIGHT;

/**
 * The vertical positions where a floating window can rest: at the top, below the top bar, in the middle, and above the
 * lower bars. Stays inside the screen if there is enough space.
 */
export function getRestingRows(area: Size, height: number): number[] {
  const free = area.height - LOWER_BARS_HEIGHT - height - NAVIGATION_BAR_HEIGHT;
  const rows = [0, NAVIGATION_BAR_HEIGHT, ...[free / 2, free].map((gap) => NAVIGATION_BAR_HEIGHT + Math.max(0, gap))];
  return rows.map((y) => Math.min(y, Math.max(0, area.height - height)));
}

/**
 * The places where a floating player can rest: four rows along both sides, surrounded by places that close it. Numbered
 * from left to right, row by row.
 */
export function getFloatingPlaces(area: Size, { width, height }: Size): SnapPoint[] {
  const rows = getRestingRows(area, height);
  const columns = [-2 * width, 0, area.width - width, area.width + width];
  return [...rows, area.height].flatMap((y, row) =>
    columns.map((x, column) => {
      const isInside = row < rows.length && (column === 1 || column === 2);
      return isInside ? { x, y } : { x, y, id: DISMISS };
    }),
  );
}
