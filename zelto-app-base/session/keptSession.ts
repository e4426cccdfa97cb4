import { isEqual, pick, withTimeout } from 'es-toolkit';
import { secureStorage } from 'platform/secureStorage';
import { RESTORE } from 'zelto-app-base/store/reducer';
import type { AppStore } from 'zelto-app-base/store/types';
import type { AuthenState } from './state';

const KEY = 'session';

/**
 * The access token, with whom it stands for: the slice is stored later than the token, so an app that ended in between
 * would join the token with the user before.
 */
export type KeptSession = Pick<AuthenState, 'token' | 'userId' | 'anonymous'>;

const readSession = (state: AuthenState): KeptSession | undefined =>
  state.token ? pick(state, ['token', 'userId', 'anonymous']) : undefined;

async function load(): Promise<KeptSession | undefined> {
  const text = await secureStorage.get(KEY);
  return text === undefined ? undefined : (JSON.parse(text) as KeptSession);
}

/** Starts to read the session that an earlier run of the app has kept. A storage that stays silent holds nobody up. */
export const loadKeptSession = (timeout: number): Promise<KeptSession | undefined> =>
  withTimeout(load, timeout).catch(() => undefined);

/** Lays the kept session over the restored state, and from then on keeps each session that takes its place. */
export function keepSession(store: AppStore, loaded: KeptSession | undefined): void {
  let kept = loaded;
  const getSession = () => readSession(store.getState().authenState);

  function keep(): void {
    const session = getSession();
    if (isEqual(session, kept)) return;
    kept = session;
    if (session) void secureStorage.set(KEY, JSON.stringify(session));
    else void secureStorage.remove(KEY).catch(() => undefined);
  }

  // Older versions stored the token with the slice. Restoring it anew has the slice written again, without the token.
  const session = loaded ?? getSession();
  if (session) store.dispatch({ type: RESTORE, restored: { authenState: session } });
  store.subscribe(keep);
  keep();
}
