/*
 * Makes `measure` global, so that a browser test can call it.
 */
import { measure } from './layout';

declare global {
  var layout: { measure: typeof measure };
}
globalThis.layout = { measure };
