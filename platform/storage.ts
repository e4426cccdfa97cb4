import { createStore, getMany, promisifyRequest, type UseStore } from 'idb-keyval';
import type { Store } from 'redux';

export interface PersistConfig {
  name: string;
  version: number;
  slices: readonly string[];
  toStored(slice: string, value: unknown): unknown;
  fromStored(slice: string, stored: unknown): unknown;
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
  /** Writes every changed slice at once; the promise tells when they are stored. */
  flush(): Promise<void>;
}

/**
 * Each slice carries the version that wrote it: a page that still runs older scripts beside a newer one then can't pass
 * off its slices, or the newer ones, as something else.
 */
interface StoredSlice {
  version: number;
  json: string;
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
  const records = await getMany<StoredSlice | undefined>([...config.slices], database);
  const stored = Object.fromEntries(config.slices.map((slice, index) => [slice, records[index]]));
  const values = migrate(stored, config);
  return convertEach(Object.keys(values), (slice) => config.fromStored(slice, values[slice]));
}

function writeSlices(database: UseStore, version: number, texts: Values): Promise<void> {
  return database('readwrite', (slices) => {
    for (const [slice, json] of Object.entries(texts)) slices.put({ version, json }, slice);
    // A hidden page may end before its requests report back; what is committed the browser still finishes.
    slices.transaction.commit();
    return promisifyRequest(slices.transaction);
  });
}

/** Restores the stored slices, calls `done` however that ended, and from then on keeps the store's changes. */
export function persist(
  store: Pick<Store, 'getState' | 'subscribe'>,
  config: PersistConfig,
  done: () => void,
): Persistor {
  const database = createStore(config.name, 'slices');
  const getValues = () => store.getState() as Values;
  /** The values that storage holds: a slice whose value is another one has to be written. */
  let kept = getValues();
  let isRestored = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let writing: Promise<void> = Promise.resolve();

  const findChanged = (values: Values) => config.slices.filter((slice) => values[slice] !== kept[slice]);

  function flush(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    const values = getValues();
    const changed = isRestored ? findChanged(values) : [];
    if (changed.length) {
      const texts = convertEach(changed, (slice) => JSON.stringify(config.toStored(slice, values[slice])));
      kept = values;
      writing = writeSlices(database, config.version, texts).catch(() => {
        // The next change writes them again.
        kept = { ...kept, ...Object.fromEntries(changed.map((slice) => [slice, undefined])) };
      });
    }
    return writing;
  }

  function followStore(): void {
    if (timer === undefined && findChanged(getValues()).length) timer = setTimeout(flush, config.throttle);
  }

  function endRestoring(restored?: Values): void {
    if (isRestored) return;
    isRestored = true;
    clearTimeout(timeout);
    const changed = findChanged(getValues());
    try {
      if (restored) config.restore(restored);
    } finally {
      kept = { ...getValues(), ...Object.fromEntries(changed.map((slice) => [slice, undefined])) };
      store.subscribe(followStore);
      followStore();
      done();
    }
  }

  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'hidden') void flush();
  });
  window.addEventListener('pagehide', () => void flush());
  const timeout = setTimeout(endRestoring, config.timeout);
  readSlices(database, config).then(endRestoring, () => endRestoring());
  return { flush };
}
