import { isLogEnable } from 'zelto-app-base/model/testFlags';
import { store } from 'zelto-app-base/store/store';
import { ADD_LOG } from './state';

/** Adds the values as one line to the log, if logging is on. Never throws, so that logging can't break anything. */
export function addZeltoLog(...texts: unknown[]): void {
  if (!isLogEnable()) return;
  try {
    store.dispatch({ type: ADD_LOG, texts });
  } catch {
    // ignore the line
  }
}
