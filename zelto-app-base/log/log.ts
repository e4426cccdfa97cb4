import { isLogEnable } from 'zelto-app-base/model/testFlags';
import { store } from 'zelto-app-base/store/store';
import { ADD_LOG } from './state';

/** Adds a line of these values to the log, while logging is on. Never throws: nothing may fail for its log. */
export function addZeltoLog(...texts: unknown[]): void {
  if (!isLogEnable()) return;
  try {
    store.dispatch({ type: ADD_LOG, texts });
  } catch {
    // The line is lost.
  }
}
