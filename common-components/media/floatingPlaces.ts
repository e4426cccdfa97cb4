import {
  BOTTOM_GAP,
  NAVIGATION_BAR_HEIGHT,
  STATUS_BAR_HEIGHT,
} from 'common-components/theme/dimensions';
import type { Size } from 'platform/device';
import type { SnapPoint } from 'platform/draggable';
import { DeviceInfo } from 'zelto-app-base/model/device';

/** Marks the places beside and below the screen: a player that goes there is put away. */
export const DISMISS = 'dismissReactions';

/** Flush left, half-way between the bars. */
export const FIRST_PLACE = 9;

/**
 * Where a floating player of a size can settle on a screen, as it is held and above its keyboard: four rows along both
 * edges, with places to put it away around them. They are numbered from left to right, row by row.
 */
export function getFloatingPlaces(screen: Size, { width, height }: Size): SnapPoint[] {
  const top = DeviceInfo.hasNotch ? STATUS_BAR_HEIGHT : 0;
  const belowBar = NAVIGATION_BAR_HEIGHT + STATUS_BAR_HEIGHT;
  const free = screen.height - BOTTOM_GAP - height - belowBar;
  const rows = [top, belowBar, belowBar + Math.max(0, free / 2), belowBar + Math.max(0, free)];
  const columns = [-2 * width, 0, screen.width - width, screen.width + width];
  return [...rows, screen.height].flatMap((y, row) =>
    columns.map((x, column) => {
      const isInside = row < rows.length && (column === 1 || column === 2);
      return isInside ? { x, y } : { x, y, id: DISMISS };
    }),
  );
}
