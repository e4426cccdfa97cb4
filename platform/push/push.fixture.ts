/*
 * Makes push callable as a global in the page, without an import.
 */
import { push } from './index';

declare global {
  var phonePush: typeof push;
}

globalThis.phonePush = push;
