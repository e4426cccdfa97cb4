export interface Point {
  x: number;
  y: number;
}

/** How a picture is enlarged about the middle of its box, and how far it is moved. */
export interface Zoom extends Point {
  scale: number;
}

export const UNZOOMED: Zoom = { scale: 1, x: 0, y: 0 };

const limit = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value));

/** Changes the scale so that what lay under `from` comes to lie under `to`; both are told from the middle of the box. */
export function zoomTo(zoom: Zoom, scale: number, from: Point, to: Point = from): Zoom {
  const growth = scale / zoom.scale;
  return { scale, x: to.x - (from.x - zoom.x) * growth, y: to.y - (from.y - zoom.y) * growth };
}

/** Keeps the edges of the picture out of its box. */
export function keepInside({ scale, x, y }: Zoom, box: { width: number; height: number }): Zoom {
  const slackX = Math.max(0, ((scale - 1) * box.width) / 2);
  const slackY = Math.max(0, ((scale - 1) * box.height) / 2);
  return { scale, x: limit(x, -slackX, slackX), y: limit(y, -slackY, slackY) };
}
