import { createStore, getMany, promisifyRequest, type UseStore } from 'idb-keyval';
import type { Store } from 'redux';
import { isFull } from './files/contents';
import { clearHalfOfCaches } from './files/disk';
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

/**
 * Each slice carries the version that wrote it: a page that still runs older scripts beside a newer one then can't pass
 * off its slices, or the newer ones, as something else.
 */
interface StoredSlice {
  version: number;
  owner?: string | null;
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
  await config.ready;
  return convertEach(Object.keys(values), (slice) => config.fromStored(slice, values[slice], stored[slice]?.owner));
}

/** Gives the transaction once the browser has everything it needs to finish it, even for a page that is frozen. */
function sendSlices(database: UseStore, texts: Values, mark: Omit<StoredSlice, 'json'>): Promise<IDBTransaction> {
  return database('readwrite', (slices) => {
    for (const [slice, json] of Object.entries(texts)) slices.put({ ...mark, json }, slice);
    slices.transaction.commit();
    return slices.transaction;
  });
}

/** A page that closes takes along what the browser hasn't begun to write: without this, half of its last changes. */
function holdPage(): void {
  for (const end = performance.now() + 50; performance.now() < end; );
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
  /** The values that storage holds: a slice whose value is another one has to be written. */
  let kept = getValues();
  let isRestored = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** Settles once the browser has been handed the latest write, long before that has ended. */
  let sending: Promise<unknown> = Promise.resolve();
  let writing: Promise<void> = Promise.resolve();
  let unfinishedWrites = 0;

  const findChanged = (values: Values) => config.slices.filter((slice) => values[slice] !== kept[slice]);

  async function write(slices: readonly string[], values: Values): Promise<void> {
    const texts = convertEach(slices, (slice) => JSON.stringify(config.toStored(slice, values[slice])));
    kept = values;
    unfinishedWrites += 1;
    try {
      const sent = sendSlices(database, texts, { version: config.version, owner: config.owner() });
      sending = sent;
      await promisifyRequest(await sent);
    } catch (error) {
      if (isFull(error)) await clearHalfOfCaches();
      // The next change writes them again.
      kept = { ...kept, ...Object.fromEntries(slices.map((slice) => [slice, undefined])) };
    }
    unfinishedWrites -= 1;
  }

  function flush(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    const values = getValues();
    const changed = isRestored ? findChanged(values) : [];
    if (changed.length) writing = write(changed, values);
    return writing;
  }

  function followStore(): void {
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
    store.subscribe(followStore);
    followStore();
    done();
  }

  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'hidden') void flush();
  });
  window.addEventListener('pagehide', () => {
    void flush();
    if (unfinishedWrites) void sending.then(holdPage, () => undefined);
  });
  const timeout = setTimeout(endRestoring, config.timeout);
  readSlices(database, config).then(endRestoring, () => endRestoring());
  const persistor = { flush };
  persistors.push(persistor);
  return persistor;
}
