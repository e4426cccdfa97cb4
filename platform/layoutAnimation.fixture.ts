/*
 * Makes `animate` global, so that a browser test can call it.
 */
import { animate } from './layoutAnimation';

declare global {
  var animateLayout: typeof animate;
}
globalThis.animateLayout = animate;
