import * as files from './index';

declare global {
  /** The disk of the page, for its test. */
  var phoneFiles: typeof files;
}

globalThis.phoneFiles = files;
