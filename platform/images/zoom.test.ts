/*
 * Checks the zoom arithmetic with exact numbers, first the moving of a point and then the limits
 * of the offset.
 */
import { expect, test } from 'vitest';
import { fitInto, keepInside, UNZOOMED, zoomTo } from './zoom';

test('keeps the same point below the fingers while zooming', () => {
  const zoomed = zoomTo(UNZOOMED, 2, { x: 50, y: -20 });
  // the point 50 right of the centre is now drawn at 2 × 50 + x
  expect(zoomed).toEqual({ scale: 2, x: -50, y: 20 });
  // The scale stays, so growth is 1 and the picture just follows the fingers: x = 60 - (50 + 50) =
  // -40.
  expect(zoomTo(zoomed, 2, { x: 50, y: -20 }, { x: 60, y: 0 })).toEqual({ scale: 2, x: -40, y: 40 });
});

test('a zoomed picture always fills as much of its box as possible', () => {
  const box = { width: 200, height: 100 };
  // The slack is (2 × 200 - 200) / 2 = 100 across and 50 down.
  expect(keepInside({ scale: 2, x: 500, y: -500 }, box)).toEqual({ scale: 2, x: 100, y: -50 });
  expect(keepInside({ scale: 1, x: 30, y: 30 }, box)).toEqual({ scale: 1, x: 0, y: 0 });
  // initially 200 wide and 50 high
  const wide = fitInto(box, { width: 800, height: 200 });
  // At scale 2 the height is just 100, so there is no vertical slack.
  expect(keepInside({ scale: 2, x: 500, y: 500 }, box, wide)).toEqual({ scale: 2, x: 100, y: 0 });
  expect(keepInside({ scale: 4, x: 500, y: -500 }, box, wide)).toEqual({ scale: 4, x: 300, y: -50 });
});
