/*
 * Puts the file functions on the page's global object for tests.
 */
import * as files from './index';

declare global {
  var phoneFiles: typeof files;
}

globalThis.phoneFiles = files;
