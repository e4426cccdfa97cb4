import { setPageLanguage } from 'platform/device';
import { switchTables } from './StringTable';

/** Changes the language of all tables. Text that is already on screen changes when it is drawn again. */
export function setLanguage(code: string): void {
  switchTables(code);
  setPageLanguage(code);
}
