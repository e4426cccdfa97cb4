import { omit } from 'es-toolkit';
import { type PersistConfig, persist, type Persistor } from 'platform/storage';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { keepSession, type KeptSession, loadKeptSession } from 'zelto-app-base/session/keptSession';
import { personOf, selectPerson } from 'zelto-app-base/session/selectors';
import { openSession } from 'zelto-app-base/session/state';
import type { SettingState } from 'zelto-app-base/settings/state';
import { findSlice, RESTORE } from './reducer';
import type { SliceName } from './slices';
import { store } from './store';
import type { AppStore } from './types';

const STORED_SLICES = [
  'pageState',
  'postInfoState',
  'threadState',
  'commentInfoState',
  'authenState',
  'formState',
  'mediaState',
  'appState',
  'contactState',
  'feedEditorState',
  'giphyState',
  'notificationState',
  'linkInfoState',
  'permissionState',
  'cameraRollState',
  'emojiState',
  'tutorialState',
  'clipboardState',
  'logState',
  'locationState',
  'airVisualState',
  'settingState',
  'updaterState',
  'historyState',
  'stickerState',
  'chatCamState',
] as const satisfies readonly SliceName[];

/**
 * Removes slices that older versions stored in another format. Some names, such as "categoryState", no longer exist.
 */
const drop = (...names: string[]) => (stored: Record<string, unknown>) => omit(stored, names);

const POSTS = ['categoryState', 'postInfoState', 'threadState', 'commentInfoState'];

/** Each step converts the data of all versions below its number. */
const migrations: PersistConfig['migrations'] = {
  1: drop('authenState'),
  2: drop('authenState'),
  3: drop('authenState', ...POSTS),
  4: drop('authenState', ...POSTS),
  5: drop('authenState', ...POSTS),
  6: drop('authenState', ...POSTS, 'mediaState'),
  7: drop('mediaState'),
  8: drop('contactState'),
  9: drop(...POSTS),
  10: drop('giphyState'),
  11: drop('mediaState'),
  12: drop('notificationState', 'videoState'),
  13: drop('notificationState', 'videoState', 'categoryState'),
  14: drop('notificationState', 'videoState', 'categoryState', 'liveStreamState'),
};

/** Longest time for restoring everything, and for restoring the session, in milliseconds. */
const TIMEOUT = 10_000;
const SESSION_TIMEOUT = 5000;

/**
 * Converts a slice that was stored for another user into its state after this user has signed in. Texts by the previous
 * user are kept hidden for them, and data that belongs to the phone stays.
 */
function changePerson(name: string, value: object, owner?: string | null, session?: KeptSession): object {
  const { reducer } = findSlice(name)!;
  const left = owner ? reducer(value, resetGlobal()) : value;
  const { language } = value as Partial<SettingState>;
  const kept = name === 'settingState' ? { ...left, language } : left;
  return session && personOf(session) ? reducer(kept, openSession(session, false)) : kept;
}

/** Restores slices when they are added to the store, unless another user has signed in meanwhile. */
function restoreLater(store: AppStore, stored: Map<string, object>, owner: string | null): void {
  const subscription = store.subscribe(() => {
    const added = [...stored].filter(([name]) => name in store.getState());
    if (!added.length) return;
    for (const [name] of added) stored.delete(name);
    if (!stored.size) subscription();
    if (selectPerson(store.getState()) !== owner) return;
    const restored = Object.fromEntries(added.map(([name, value]) => [name, findSlice(name)!.fromJs!(value)]));
    store.dispatch({ type: RESTORE, restored });
  });
}

/** Restores the stored slices and then stores every change. `done` is called even if restoring fails. */
export function startPersistence(store: AppStore, done: () => void): Persistor {
  let session: KeptSession | undefined;
  const later = new Map<string, object>();
  const ready = loadKeptSession(SESSION_TIMEOUT).then((kept) => (session = kept));
  const config: PersistConfig = {
    name: 'primary',
    version: 15,
    slices: STORED_SLICES,
    owner: () => selectPerson(store.getState()),
    ready,
    toStored: (name, value) => findSlice(name)?.toJs?.(value as object) ?? value,
    fromStored(name, stored, owner) {
      const slice = findSlice(name);
      if (!slice) {
        if (owner === personOf(session)) later.set(name, stored as object);
        return undefined;
      }
      const value = slice.fromJs?.(stored as object) ?? (stored as object);
      return (owner ?? null) === personOf(session) ? value : changePerson(name, value, owner, session);
    },
    migrations,
    throttle: 3000,
    timeout: TIMEOUT,
    restore: (restored) => store.dispatch({ type: RESTORE, restored }),
  };
  return persist(store, config, async () => {
    await ready;
    keepSession(store, session);
    if (later.size) restoreLater(store, later, personOf(session));
    done();
  });
}

let persistor: Persistor | undefined;
let restoring: Promise<void> | undefined;

/** Restores the app's store only once, even if the app is launched several times. */
export function restoreStore(): Promise<void> {
  restoring ??= new Promise((resolve) => {
    persistor = startPersistence(store, resolve);
  });
  return restoring;
}

/** Stores all changes at once. */
export function flushReduxStore(): void {
  void persistor?.flush();
}
