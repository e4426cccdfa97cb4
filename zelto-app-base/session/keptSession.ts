import { isEqual, pick, withTimeout } from 'es-toolkit';
import { secureStorage } from 'platform/secureStorage';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { RESTORE } from 'zelto-app-base/store/reducer';
import type { AppStore } from 'zelto-app-base/store/types';
import { type AuthenState, openSession } from './state';

const KEY = 'session';

/**
 * The access token together with its user. The store is saved later than the token, so if the app was closed in
 * between, the token could otherwise be combined with the previous user.
 */
type KeptSession = Pick<AuthenState, 'token' | 'userId' | 'anonymous'>;

const readSession = (state: AuthenState): KeptSession | undefined =>
  state.token ? pick(state, ['token', 'userId', 'anonymous']) : undefined;

async function load(): Promise<KeptSession | undefined> {
  const text = await secureStorage.get(KEY);
  return text === undefined ? undefined : (JSON.parse(text) as KeptSession);
}

/**
 * Loads the session of the last run of the app. Gives up after the timeout, so that a blocked storage doesn't delay the
 * start.
 */
export const loadKeptSession = (timeout: number): Promise<KeptSession | undefined> =>
  withTimeout(load, timeout).catch(() => undefined);

/** Applies the loaded session to the restored state, and then stores every new session. */
export function keepSession(store: AppStore, loaded: KeptSession | undefined): void {
  let kept = loaded;
  const getSession = () => readSession(store.getState().authenState);

  function keep(): void {
    const session = getSession();
    if (isEqual(session, kept)) return;
    kept = session;
    const text = session && JSON.stringify(session);
    // another page may have a newer session. Only a user who signs in replaces it
    if (text && !session.anonymous) void secureStorage.set(KEY, text);
    else void secureStorage.replace(KEY, text).catch(() => undefined);
  }

  if (loaded?.userId === store.getState().authenState.userId) {
    if (loaded) store.dispatch({ type: RESTORE, restored: { authenState: loaded } });
  } else {
    // the app was closed before it had stored this change
    store.dispatch(resetGlobal());
    if (loaded) store.dispatch(openSession(loaded, loaded.anonymous !== false));
  }
  store.subscribe(keep);
  keep();
}
