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
  /** Whom the slices are about now: each is stored with this name. */
  owner(): string | null;
  toStored(slice: string, value: unknown): unknown;
  /** Is called when `ready` has settled. Older versions stored no owner. */
  fromStored(slice: string, stored: unknown, owner?: string | null): unknown;
  ready: Promise<unknown>;
  /** Each step takes what was stored by versions below its number. */
  migrations: Record<number, (stored: Record<string, unknown>) => Record<string, unknown>>;
  /** The least time between two writes, in milliseconds. */
  throttle: number;
  /** How long restoring may take, in milliseconds. */
  timeout: number;
  /** Lays the restored slices over the store. */
  restore(slices: Record<string, unknown>): void;
}

export interface Persistor {
  /** Writes every changed slice at once; the promise settles when that has ended. */
  flush(): Promise<void>;
}

type Values = Record<string, unknown>;

/** One slice that can't be converted must not keep the others from being stored or restored. */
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
  const values = migrate(stored, config);
  await config.ready;
  return convertEach(Object.keys(values), (slice) => config.fromStored(slice, values[slice], stored[slice]?.owner));
}

const persistors: Persistor[] = [];

/** Writes at once what has changed in any store: iPhones drop what a page begins to write on its way out. */
export async function storeChanges(): Promise<void> {
  await Promise.all(persistors.map((persistor) => persistor.flush()));
}

/** Restores the stored slices, calls `done` however that ended, and from then on keeps the store's changes. */
export function persist(
  store: Pick<Store, 'getState' | 'subscribe'>,
  config: PersistConfig,
  done: () => void,
): Persistor {
  const database = createStore(config.name, 'slices');
  const getValues = () => store.getState() as Values;
  /** The values that the database has been given: a slice whose value is another one has to be written. */
  let kept = getValues();
  /** Those that are known to have been stored. */
  let safe = kept;
  let isRestored = false;
  let isEnding = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let writing: Promise<void> = Promise.resolve();

  const findChanged = (values: Values, stored = kept) => config.slices.filter((slice) => values[slice] !== stored[slice]);

  function describeChanges(slices: readonly string[], values: Values, before: Values): SliceChanges {
    const mark = { version: config.version, owner: config.owner() };
    const toText = (slice: string, value: unknown) => JSON.stringify(config.toStored(slice, value));
    const isWhole = knowsWhatIsStored();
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
      // The next change writes them again.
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
      // there is no room
      void flush();
    }
  }

  function followStore(): void {
    if (isEnding) return leave();
    if (timer !== undefined || !findChanged(getValues()).length) return;
    // a page that nobody sees may end at any moment
    timer = setTimeout(flush, document.visibilityState === 'hidden' ? 0 : config.throttle);
  }

  function endRestoring(restored?: Values): void {
    if (isRestored) return;
    isRestored = true;
    clearTimeout(timeout);
    const changed = findChanged(getValues());
    if (restored) attempt(() => config.restore(restored));
    kept = { ...getValues(), ...Object.fromEntries(changed.map((slice) => [slice, undefined])) };
    safe = kept;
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
