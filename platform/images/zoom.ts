import type { Size } from 'platform/device';

export interface Point {
  x: number;
  y: number;
}

/** Scale relative to the centre of the box, and offset of the picture. */
export interface Zoom extends Point {
  scale: number;
}

export const UNZOOMED: Zoom = { scale: 1, x: 0, y: 0 };

const limit = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value));

/** Changes the scale and moves the point at `from` to `to`. Both are relative to the centre of the box. */
export function zoomTo(zoom: Zoom, scale: number, from: Point, to: Point = from): Zoom {
  const growth = scale / zoom.scale;
  return { scale, x: to.x - (from.x - zoom.x) * growth, y: to.y - (from.y - zoom.y) * growth };
}

/** The size at which the whole picture fits into the box. */
export function fitInto(box: Size, picture: Size): Size {
  const scale = Math.min(box.width / picture.width, box.height / picture.height);
  return { width: picture.width * scale, height: picture.height * scale };
}

/** Keeps the edges of the picture outside its box, and centres a picture that doesn't fill it. */
export function keepInside({ scale, x, y }: Zoom, box: Size, picture = box): Zoom {
  const slackX = Math.max(0, (scale * picture.width - box.width) / 2);
  const slackY = Math.max(0, (scale * picture.height - box.height) / 2);
  return { scale, x: limit(x, -slackX, slackX), y: limit(y, -slackY, slackY) };
}
