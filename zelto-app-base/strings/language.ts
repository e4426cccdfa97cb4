import { setPageLanguage } from 'platform/device';
import { addEnglish, switchTables } from './StringTable';

/** Changes the language of all tables. Text that is already on screen changes when it is drawn again. */
export function setLanguage(code: string): void {
  switchTables(code);
  setPageLanguage(code);
}

/** Loads texts that the build has removed from the tables. If that fails, the first language stays. */
export async function loadLanguage(code: string): Promise<void> {
  if (code !== 'en') return;
  const english = await import('./english').catch(() => undefined);
  if (english) addEnglish(english);
}
