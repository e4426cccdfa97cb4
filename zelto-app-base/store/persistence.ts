import { omit } from 'es-toolkit';
import { type PersistConfig, persist, type Persistor } from 'platform/storage';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { keepSession, type KeptSession, loadKeptSession } from 'zelto-app-base/session/keptSession';
import { personOf, selectPerson } from 'zelto-app-base/session/selectors';
import type { SettingState } from 'zelto-app-base/settings/state';
import { RESTORE } from './reducer';
import { type SliceName, slices } from './slices';
import { store } from './store';
import type { AppStore, Slice } from './types';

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

/** Drops what an older version stored in another form; "categoryState" and its like belong to no slice any more. */
const drop = (...names: string[]) => (stored: Record<string, unknown>) => omit(stored, names);

const POSTS = ['categoryState', 'postInfoState', 'threadState', 'commentInfoState'];

/** Each step mends what was stored by the versions below its number. */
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

/** How long restoring may take, in milliseconds, and the session's part of it. */
const TIMEOUT = 10_000;
const SESSION_TIMEOUT = 5000;

const table: Record<string, Slice | undefined> = slices;

/** Leaves of a slice what belongs to the phone: another person uses it now than the one whom the slice is about. */
function dropPerson(name: string, value: object): object {
  const left = table[name]!.reducer(value, resetGlobal());
  const { language } = value as Partial<SettingState>;
  return name === 'settingState' ? { ...left, language } : left;
}

/** Restores the stored slices into the store, calls `done` however that ended, and from then on stores every change. */
export function startPersistence(store: AppStore, done: () => void): Persistor {
  let session: KeptSession | undefined;
  const ready = loadKeptSession(SESSION_TIMEOUT).then((kept) => (session = kept));
  const config: PersistConfig = {
    name: 'primary',
    version: 15,
    slices: STORED_SLICES.filter((name) => table[name]),
    owner: () => selectPerson(store.getState()),
    ready,
    toStored: (name, value) => table[name]?.toJs?.(value as object) ?? value,
    fromStored(name, stored, owner) {
      const value = table[name]?.fromJs?.(stored as object) ?? (stored as object);
      return owner && owner !== personOf(session) ? dropPerson(name, value) : value;
    },
    migrations,
    throttle: 3000,
    timeout: TIMEOUT,
    restore: (restored) => store.dispatch({ type: RESTORE, restored }),
  };
  return persist(store, config, async () => {
    await ready;
    keepSession(store, session);
    done();
  });
}

let persistor: Persistor | undefined;
let restoring: Promise<void> | undefined;

/** Restores the app's own store, once in a run of the scripts, however often the app launches. */
export function restoreStore(): Promise<void> {
  restoring ??= new Promise((resolve) => {
    persistor = startPersistence(store, resolve);
  });
  return restoring;
}

/** Stores at once what has changed. */
export function flushReduxStore(): void {
  void persistor?.flush();
}
