import { pick } from 'es-toolkit';
import { createStore, getMany, type UseStore } from 'idb-keyval';
import type { Store } from 'redux';
import { isFull } from './files/contents';
import { clearHalfOfCaches } from './files/disk';
import { announceStoring, knowsWhatIsStored, mayStore, startInFront } from './frontPage';
import {
  forgetLastWords,
  leaveLastWords,
  type SliceChange,
  type SliceChanges,
  type StoredSlice,
  storeSlices,
  takeLastWords,
} from './storedSlices';
import { attempt } from './subscription';

export interface PersistConfig {
  name: string;
  version: number;
  slices: readonly string[];
  /** The user to whom the slices belong. Stored with each slice. */
  owner(): string | null;
  toStored(slice: string, value: unknown): unknown;
  /** Called after `ready` has settled. Older versions stored no owner. */
  fromStored(slice: string, stored: unknown, owner?: string | null): unknown;
  ready: Promise<unknown>;
  /** Each step converts data that was stored by versions below its number. */
  migrations: Record<number, (stored: Record<string, unknown>) => Record<string, unknown>>;
  /** Removes slices that may keep the app from starting. */
  recover?(stored: Record<string, unknown>): Record<string, unknown>;
  /** Minimum time between two writes, in ms. */
  throttle: number;
  /** How long restoring can take, in ms. */
  timeout: number;
  /** Puts the restored slices into the store. */
  restore(slices: Record<string, unknown>): void;
}

export interface Persistor {
  /** Writes all changed slices immediately, and resolves afterwards. */
  flush(): Promise<void>;
}

type Values = Record<string, unknown>;

/** Converts each slice separately, so that an error in one doesn't prevent the others from being stored or restored. */
function convertEach(slices: readonly string[], convert: (slice: string) => unknown): Values {
  const values: Values = {};
  for (const slice of slices) {
    try {
      const value = convert(slice);
      if (value !== undefined) values[slice] = value;
    } catch (error) {
      console.error(`${slice} can't be converted`, error);
    }
  }
  return values;
}

function migrate(stored: Record<string, StoredSlice | undefined>, config: PersistConfig): Values {
  const versions = new Map(Object.entries(stored).map(([slice, record]) => [slice, record?.version]));
  let values = convertEach(Object.keys(stored), (slice) => stored[slice] && JSON.parse(stored[slice].json));
  for (const step of Object.keys(config.migrations).map(Number)) {
    if (step > config.version) continue;
    const entries = Object.entries(values);
    const isOlder = ([slice]: [string, unknown]) => (versions.get(slice) ?? -1) < step;
    const older = entries.filter(isOlder);
    if (!older.length) continue;
    const current = entries.filter((entry) => !isOlder(entry));
    values = { ...Object.fromEntries(current), ...config.migrations[step]!(Object.fromEntries(older)) };
  }
  return values;
}

async function readSlices(database: UseStore, config: PersistConfig): Promise<Values> {
  await takeLastWords(database, config.name, config.slices).catch(() => undefined);
  const records = await getMany<StoredSlice | undefined>([...config.slices], database);
  const stored = Object.fromEntries(config.slices.map((slice, index) => [slice, records[index]]));
  const migrated = migrate(stored, config);
  const values = config.recover?.(migrated) ?? migrated;
  await config.ready;
  return convertEach(Object.keys(values), (slice) => config.fromStored(slice, values[slice], stored[slice]?.owner));
}

const persistors: Persistor[] = [];

/** Writes all changes of all stores immediately, since iPhones drop writes that start while a page ends. */
export async function storeChanges(): Promise<void> {
  await Promise.all(persistors.map((persistor) => persistor.flush()));
}

/** Restores the stored slices, calls `done` even if that failed, and from then on stores all changes. */
export function persist(
  store: Pick<Store, 'getState' | 'subscribe'>,
  config: PersistConfig,
  done: () => void,
): Persistor {
  const database = createStore(config.name, 'slices');
  const getValues = () => store.getState() as Values;
  /** The values last sent to the database. A slice with another value has to be written. */
  let kept = getValues();
  /** The values that were definitely stored. */
  let safe = kept;
  let isRestored = false;
  /** Otherwise the database failed, and must not lose what this page doesn't know. */
  let isRead = false;
  let isEnding = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let writing: Promise<void> = Promise.resolve();

  const findChanged = (values: Values, stored = kept) => config.slices.filter((slice) => values[slice] !== stored[slice]);

  function describeChanges(slices: readonly string[], values: Values, before: Values): SliceChanges {
    const mark = { version: config.version, owner: config.owner() };
    const toText = (slice: string, value: unknown) => JSON.stringify(config.toStored(slice, value));
    const isWhole = isRead && knowsWhatIsStored();
    return convertEach(slices, (slice): SliceChange => {
      const change = { ...mark, json: toText(slice, values[slice]) };
      return isWhole || !before[slice] ? change : { ...change, base: toText(slice, before[slice]) };
    }) as SliceChanges;
  }

  async function send(changes: SliceChanges): Promise<void> {
    if (!knowsWhatIsStored()) {
      announceStoring();
      await takeLastWords(database, config.name, config.slices);
    }
    await storeSlices(database, changes);
  }

  async function write(slices: readonly string[], values: Values): Promise<void> {
    const sending = send(describeChanges(slices, values, kept));
    kept = values;
    try {
      await sending;
      safe = { ...safe, ...pick(values, slices) };
      if (!isEnding) forgetLastWords(config.name, slices);
    } catch (error) {
      if (isFull(error)) await clearHalfOfCaches();
      // the next change writes them again
      kept = { ...kept, ...pick(safe, slices) };
    }
  }

  function flush(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    const values = getValues();
    const changed = isRestored && mayStore() ? findChanged(values) : [];
    if (changed.length) writing = write(changed, values);
    return writing;
  }

  function leave(): void {
    const values = getValues();
    const left = isRestored && mayStore() ? findChanged(values, safe) : [];
    try {
      leaveLastWords(config.name, describeChanges(left, values, safe));
      safe = { ...safe, ...pick(values, left) };
    } catch {
      // there is no space
      void flush();
    }
  }

  function followStore(): void {
    if (isEnding) return leave();
    if (timer !== undefined || !findChanged(getValues()).length) return;
    // a hidden page may be ended at any moment
    timer = setTimeout(flush, document.visibilityState === 'hidden' ? 0 : config.throttle);
  }

  function endRestoring(restored?: Values): void {
    if (isRestored) return;
    isRestored = true;
    clearTimeout(timeout);
    if (restored) {
      isRead = true;
      const changed = findChanged(getValues());
      attempt(() => config.restore(restored));
      kept = { ...getValues(), ...Object.fromEntries(changed.map((slice) => [slice, undefined])) };
      safe = kept;
    }
    store.subscribe(followStore);
    followStore();
    done();
  }

  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'hidden') void flush();
  });
  window.addEventListener('blur', () => void flush());
  window.addEventListener('pagehide', () => {
    isEnding = true;
    leave();
  });
  window.addEventListener('pageshow', () => (isEnding = false));
  startInFront();
  const timeout = setTimeout(endRestoring, config.timeout);
  readSlices(database, config).then(endRestoring, () => endRestoring());
  const persistor = { flush };
  persistors.push(persistor);
  return persistor;
}
