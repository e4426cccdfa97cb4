import { setPageLanguage } from 'platform/device';
import { switchTables } from './StringTable';

/** Switches every table. What is drawn already keeps its texts until it is drawn again. */
export function setLanguage(code: string): void {
  switchTables(code);
  setPageLanguage(code);
}
