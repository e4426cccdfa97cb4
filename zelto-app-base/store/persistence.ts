import { difference, isEqual, memoize, pickBy } from 'es-toolkit';
import { beginStart } from 'platform/failedStarts';
import { startInFront } from 'platform/frontPage';
import { whenIdle } from 'platform/idle';
import { persist, type Persistor } from 'platform/storage';
import { trimPersistedData } from 'zelto-app-base/model/globalActions';
import { keepSession, loadKeptSession } from 'zelto-app-base/session/keptSession';
import { findSlice, RESTORE } from './reducer';
import { type SliceName, slices } from './slices';
import { store } from './store';
import type { AppStore } from './types';

type Fields = Record<string, unknown>;

const STORED_SLICES = Object.entries(slices).flatMap(([name, { stored }]) => (stored ? [name] : []));

/** May have thousands of records, and the first screen doesn't need them. */
const LATER_SLICES = ['historyState'];

const SHARED_SLICES = new Set(['postInfoState', 'mediaState', 'giphyState', 'linkInfoState', 'stickerState']);

/** Whether the slice is loaded again from the service, except entries with a field of their own. */
const isLoaded = (name: string) =>
  SHARED_SLICES.has(name) || (slices[name as SliceName].belongsTo === 'session' && name !== 'authenState');

/** After this many failed starts in a row, nothing is restored. */
const MOST_FAILURES = 5;

/** After a failed start, leaves out everything that the service has too. */
function recover(name: string, fields: Fields, failures: number): Fields {
  if (failures === 0) return fields;
  if (failures >= MOST_FAILURES) return {};
  return isLoaded(name) ? pickBy(fields, (_, field) => field.includes('/')) : fields;
}

/** Longest time for restoring everything, and for restoring the session, in milliseconds. */
const TIMEOUT = 10_000;
const SESSION_TIMEOUT = 5000;

/** How long a busy phone can delay the restoring of slices that the first screen doesn't need, in ms. */
const LONGEST_WAIT = 2000;

const kindOf = (value: unknown): unknown => Object.getPrototypeOf(Object(value));

/** Whether a stored value has the type of the initial one. Any value fits a field without an initial value. */
function isLike(value: unknown, initial: unknown): boolean {
  if (value === undefined || initial === undefined || initial === null) return true;
  if (value === null || kindOf(value) !== kindOf(initial)) return false;
  const fields = kindOf(initial) === Object.prototype ? Object.entries(initial) : [];
  return fields.every(([name, field]) => isLike((value as Fields)[name], field));
}

const createSlice = (name: string) => findSlice(name)!.reducer(undefined, trimPersistedData());

function toFields(name: string, value: object): Fields {
  const stored = findSlice(name)?.stored;
  return (typeof stored === 'object' ? stored.toJs(value) : value) as Fields;
}

const getInitialFields = memoize((name: string) => toFields(name, createSlice(name)));

/** Removes null from the lists in a stored value. Changes the value itself, which may be large. */
function cleanLists<Value extends object>(value: Value): Value {
  const fields = value as Fields;
  for (const name in fields) {
    const field = fields[name];
    if (typeof field !== 'object' || !field) continue;
    fields[name] = cleanLists(Array.isArray(field) && field.includes(null) ? field.filter((item) => item !== null) : field);
  }
  return value;
}

/** Leaves out fields of the wrong type. Throws if the slice has records that would make the start fail. */
function fromFields(name: string, fields: Fields): object {
  const { reducer, stored } = findSlice(name)!;
  // fields with their initial value aren't stored
  const clean = cleanLists({ ...getInitialFields(name), ...fields });
  const initial = createSlice(name);
  const value = typeof stored === 'object' ? stored.fromJs(clean) : clean;
  // only what differs from a new slice, since other fields may be in use if the database was read late
  const readable = pickBy(
    value as Fields,
    (field, key) => field !== initial[key as never] && isLike(field, initial[key as never]),
  );
  reducer({ ...initial, ...readable }, trimPersistedData());
  return readable;
}

/** How the keys of a user's records begin. Without an id, they are those of guests. */
const nameUser = memoize((userId = '') => `user ${encodeURIComponent(userId)}`);

/** Restores the stored slices and then stores every change. `done` is called even if restoring fails. */
export function startPersistence(store: AppStore, done: () => void, failures = 0): Persistor {
  const session = loadKeptSession(SESSION_TIMEOUT);
  const config = {
    ownerOf: (name: string) =>
      slices[name as SliceName].belongsTo === 'phone' ? 'phone' : nameUser(store.getState().appState.ownerId),
    guest: nameUser(),
    toStored(name: string, value: unknown) {
      const initial = getInitialFields(name);
      return pickBy(toFields(name, value as object), (field, key) => field !== undefined && !isEqual(field, initial[key]));
    },
    fromStored: (name: string, fields: Fields) => fromFields(name, recover(name, fields, failures)),
    throttle: 3000,
    timeout: TIMEOUT,
    restore: (restored: Fields) => store.dispatch({ type: RESTORE, restored }),
  };
  let first: Persistor;
  const ready = new Promise<void>((resolve) => {
    const finish = async () => {
      keepSession(store, await session);
      done();
      whenIdle(resolve, LONGEST_WAIT);
    };
    first = persist(store, { ...config, name: 'primary', slices: difference(STORED_SLICES, LATER_SLICES) }, () => void finish());
  });
  const later = persist(store, { ...config, name: 'later', slices: LATER_SLICES, ready }, () => undefined);
  const both = [first!, later];
  return {
    flush: async () => void (await Promise.all(both.map(({ flush }) => flush()))),
    restored: Promise.all(both.map(({ restored }) => restored)).then(() => undefined),
  };
}

let persistor: Persistor | undefined;
let restoring: Promise<void> | undefined;

/** Restores the app's store only once, even if the app is launched several times. Resolves even if the database fails. */
export function restoreStore(): Promise<void> {
  restoring ??= new Promise((resolve) => {
    startInFront();
    persistor = startPersistence(store, resolve, beginStart());
  });
  return restoring;
}

/** Resolves when the stored data is in the store. While the database fails, the app runs without it. */
export const whenStoredDataIsRead = (): Promise<void> => Promise.resolve(persistor?.restored);

/** Stores all changes at once. */
export function flushReduxStore(): void {
  void persistor?.flush();
}
