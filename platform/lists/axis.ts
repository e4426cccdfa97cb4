/** Property names for sizes and offsets along the scroll direction. */
const VERTICAL = {
  offset: 'scrollTop',
  viewLength: 'clientHeight',
  contentLength: 'scrollHeight',
  start: 'offsetTop',
  length: 'offsetHeight',
  cssLength: 'height',
} as const;

/**
 * Needs the same keys as VERTICAL, since callers read them without knowing the direction.
 */
const HORIZONTAL = {
  offset: 'scrollLeft',
  viewLength: 'clientWidth',
  contentLength: 'scrollWidth',
  start: 'offsetLeft',
  length: 'offsetWidth',
  cssLength: 'width',
} as const;

export type Axis = typeof VERTICAL | typeof HORIZONTAL;

/**
 * Without an argument the direction is vertical, so `axisOf().offset` is `scrollTop`.
 */
export const axisOf = (horizontal = false): Axis => (horizontal ? HORIZONTAL : VERTICAL);
