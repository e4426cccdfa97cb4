import * as files from './index';

declare global {
  /** The file functions, for the test. */
  var phoneFiles: typeof files;
}

globalThis.phoneFiles = files;
