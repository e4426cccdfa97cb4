import { setPageLanguage } from 'platform/device';
import * as appTables from './app';
import * as commonTables from './common';

/** Switches every table. What is drawn already keeps its texts until it is drawn again. */
export function setLanguage(code: string): void {
  for (const table of [...Object.values(appTables), ...Object.values(commonTables)]) table.setLanguage(code);
  setPageLanguage(code);
}
