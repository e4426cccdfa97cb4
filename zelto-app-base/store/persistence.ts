import { omit, pickBy } from 'es-toolkit';
import { beginStart } from 'platform/failedStarts';
import { type PersistConfig, persist, type Persistor } from 'platform/storage';
import { attempt } from 'platform/subscription';
import { resetGlobal, trimPersistedData } from 'zelto-app-base/model/globalActions';
import { createReader } from 'zelto-app-base/service-client/records';
import { keepSession, type KeptSession, loadKeptSession } from 'zelto-app-base/session/keptSession';
import { personOf, selectPerson } from 'zelto-app-base/session/selectors';
import { openSession } from 'zelto-app-base/session/state';
import type { SettingState } from 'zelto-app-base/settings/state';
import { findSlice, reduceSlice, RESTORE } from './reducer';
import { type SliceName, slices } from './slices';
import { store } from './store';
import type { AppStore, Converters } from './types';

const STORED_SLICES = Object.entries(slices).flatMap(([name, { stored }]) => (stored ? [name] : []));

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

/** Slices whose data is loaded again from the service, in addition to posts. */
const LOADED_SLICES = ['pageState', 'mediaState', 'contactState', 'giphyState', 'notificationState', 'linkInfoState', 'stickerState'];

/** After this many failed starts in a row, nothing is restored. */
const MOST_FAILURES = 5;

/** After a failed start, removes everything that the service has too. Posts that aren't published yet stay. */
function recover(stored: Record<string, unknown>, failures: number): Record<string, unknown> {
  if (failures === 0) return stored;
  if (failures >= MOST_FAILURES) return {};
  const { unpublished } = Object(stored.postInfoState);
  return { ...omit(stored, [...POSTS, ...LOADED_SLICES]), postInfoState: { unpublished } };
}

/** Longest time for restoring everything, and for restoring the session, in milliseconds. */
const TIMEOUT = 10_000;
const SESSION_TIMEOUT = 5000;

function findConverters(name: string): Converters | undefined {
  const stored = findSlice(name)?.stored;
  return typeof stored === 'object' ? stored : undefined;
}

const kindOf = (value: unknown): unknown => Object.getPrototypeOf(Object(value));

/** Whether a stored value has the type of the initial one. Any value fits a field without an initial value. */
function isLike(value: unknown, initial: unknown): boolean {
  if (value === undefined || initial === undefined || initial === null) return true;
  if (value === null || kindOf(value) !== kindOf(initial)) return false;
  const fields = kindOf(initial) === Object.prototype ? Object.entries(initial) : [];
  return fields.every(([name, field]) => isLike((value as Record<string, unknown>)[name], field));
}

/** Removes null from lists. */
const cleanLists = createReader({ lists: '' });

/** Leaves out fields of the wrong type. Throws if the slice has records that would make the start fail. */
function fromJs(name: string, stored: object): object {
  const { reducer } = findSlice(name)!;
  const clean = cleanLists(stored);
  const initial = reducer(undefined, trimPersistedData());
  const fields = findConverters(name)?.fromJs(clean) ?? clean;
  const readable = pickBy(fields, (value, field) => isLike(value, initial[field as never]));
  reducer({ ...initial, ...readable }, trimPersistedData());
  return readable;
}

/**
 * Converts a slice that was stored for another user into its state after this user has signed in. Texts by the previous
 * user are kept hidden for them, and data that belongs to the phone stays.
 */
function changePerson(name: string, value: object, owner?: string | null, session?: KeptSession): object | undefined {
  const slice = findSlice(name)!;
  if (owner && slice.belongsTo === 'person') return undefined;
  const left = owner ? reduceSlice(slice, value, resetGlobal()) : value;
  const { language } = value as Partial<SettingState>;
  const kept = name === 'settingState' ? { ...left, language } : left;
  return session && personOf(session) ? reduceSlice(slice, kept, openSession(session, false)) : kept;
}

const isPhones = (name: string) => slices[name as SliceName].belongsTo === 'phone';

/** Restores slices when they are added to the store, except those of another user. */
function restoreLater(store: AppStore, stored: Map<string, object>, owner: string | null): void {
  const subscription = store.subscribe(() => {
    const added = [...stored].filter(([name]) => name in store.getState());
    if (!added.length) return;
    for (const [name] of added) stored.delete(name);
    if (!stored.size) subscription();
    const isOwner = selectPerson(store.getState()) === owner;
    const kept = added.filter(([name]) => isOwner || isPhones(name));
    for (const [name, value] of kept) {
      attempt(() => store.dispatch({ type: RESTORE, restored: { [name]: fromJs(name, value) } }));
    }
  });
}

/** Restores the stored slices and then stores every change. `done` is called even if restoring fails. */
export function startPersistence(store: AppStore, done: () => void, failures = 0): Persistor {
  let session: KeptSession | undefined;
  const later = new Map<string, object>();
  const ready = loadKeptSession(SESSION_TIMEOUT).then((kept) => (session = kept));
  const config: PersistConfig = {
    name: 'primary',
    version: 15,
    slices: STORED_SLICES,
    owner: () => selectPerson(store.getState()),
    ready,
    toStored: (name, value) => findConverters(name)?.toJs(value as object) ?? value,
    fromStored(name, stored, owner) {
      const isOwner = (owner ?? null) === personOf(session);
      if (findSlice(name)) {
        const value = fromJs(name, stored as object);
        return isOwner ? value : changePerson(name, value, owner, session);
      }
      if (isOwner || isPhones(name)) later.set(name, stored as object);
      return undefined;
    },
    migrations,
    recover: (stored) => recover(stored, failures),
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
    persistor = startPersistence(store, resolve, beginStart());
  });
  return restoring;
}

/** Stores all changes at once. */
export function flushReduxStore(): void {
  void persistor?.flush();
}
