import { BOTTOM_GAP, BOTTOM_SAFE_SPACE_HEIGHT, NAVIGATION_BAR_HEIGHT } from 'common-components/theme/dimensions';
import type { Size } from 'platform/device';
import type { SnapPoint } from 'platform/draggable';

/** Marks the places beside and below the screen: a player that goes there is put away. */
export const DISMISS = 'dismissReactions';

/** Flush left, half-way between the bars. */
export const FIRST_PLACE = 9;

/** Of a line to write in, which stands above the tabs on many screens: its buttons have to stay within reach. */
const COMPOSER_HEIGHT = 53;
const LOWER_BARS_HEIGHT = BOTTOM_GAP - BOTTOM_SAFE_SPACE_HEIGHT + COMPOSER_HEIGHT;

/**
 * Where the upper edge of a floating window can rest: at the very top, below the top bar, half-way between the bars, and
 * above the lower ones. It stays inside as long as there is room at all.
 */
export function getRestingRows(area: Size, height: number): number[] {
  const free = area.height - LOWER_BARS_HEIGHT - height - NAVIGATION_BAR_HEIGHT;
  const rows = [0, NAVIGATION_BAR_HEIGHT, ...[free / 2, free].map((gap) => NAVIGATION_BAR_HEIGHT + Math.max(0, gap))];
  return rows.map((y) => Math.min(y, Math.max(0, area.height - height)));
}

/**
 * Where a floating player of a size can settle: four rows along both edges, with places to put it away around them. They
 * are numbered from left to right, row by row.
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
