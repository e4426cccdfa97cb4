import { delay, isEmptyObject, mapKeys, mapValues, pick, pickBy } from 'es-toolkit';
import type { Store } from 'redux';
import { makeRoom } from './files/disk';
import { openRecords, type RecordChanges, type Records } from './records';
import { attempt } from './subscription';

type Values = Record<string, unknown>;

export interface PersistConfig {
  name: string;
  slices: readonly string[];
  /** Without slashes. If the owner of a slice changes, the records of the new one are restored. */
  ownerOf(slice: string): string;
  /** The owner whose records move to the next one. */
  guest: string;
  /** Returns the fields that differ from a new slice. Each is a record of its own, and written only if it has changed. */
  toStored(slice: string, value: unknown): Values;
  fromStored(slice: string, fields: Values): unknown;
  /** Minimum time between two writes, in ms. */
  throttle: number;
  /** How long restoring can take, in ms. */
  timeout: number;
  /** Puts the restored slices into the store. */
  restore(slices: Values): void;
  /** When to read the database. Immediately by default. */
  ready?: Promise<unknown>;
}

export interface Persistor {
  /** Writes all changes immediately, and resolves afterwards. */
  flush(): Promise<void>;
  /** Resolves when the stored slices are restored. If the database fails at the start, this is later than `done`. */
  restored: Promise<void>;
}

/** Converts each slice separately, so that an error in one doesn't prevent the others from being stored or restored. */
function convertEach<Result>(slices: readonly string[], convert: (slice: string) => Result): Record<string, Result> {
  const values: Record<string, Result> = {};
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

/** Splits a key, "owner/slice/field", before the field, which may contain slashes too. */
function splitKey(key: string): [place: string, field: string] {
  const end = key.indexOf('/', key.indexOf('/') + 1);
  return [key.slice(0, end), key.slice(end + 1)];
}

const persistors: Persistor[] = [];

/** Writes all changes of all stores immediately, since iPhones drop writes that start while a page ends. */
export async function storeChanges(): Promise<void> {
  await Promise.all(persistors.map((persistor) => persistor.flush()));
}

/** Restores the stored slices, calls `done` even if that failed, and from then on stores all changes. */
export function persist(store: Pick<Store, 'getState' | 'subscribe'>, config: PersistConfig, done: () => void): Persistor {
  const records = openRecords(config.name);
  const getValues = () => store.getState() as Values;
  /** What this page knows to be stored: the fields of each owner's slices, as "owner/slice". */
  const stored = new Map<string, Records>();
  const owners: Record<string, string> = {};
  /** The slices as they were when they were new. */
  const initial = { ...getValues() };
  /** The slices after the last change. While the owner changes, they are still those of the previous one. */
  let values = getValues();
  /** The slices as they were at the last write. */
  let written = values;
  /** Changes that are on their way to the database. */
  const sending = new Set<RecordChanges>();
  let isOpen = false;
  let isEnding = false;
  /** Whether the last write has failed. */
  let hasFailed = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let writing: Promise<void> = Promise.resolve();

  const findStored = (slice: string): Records => stored.get(`${owners[slice]}/${slice}`) ?? {};

  /** Returns the changes that undo this. */
  function remember(changes: RecordChanges): RecordChanges {
    return mapValues(changes, (text, key) => {
      const [place, field] = splitKey(key);
      const fields = stored.get(place) ?? {};
      const before = fields[field] ?? null;
      stored.set(place, fields);
      if (text === null) delete fields[field];
      else fields[field] = text;
      return before;
    });
  }

  const toFields = (slice: string, value: unknown): Values => (value === initial[slice] ? {} : config.toStored(slice, value));

  function findSliceChanges(slice: string, fields: Values): RecordChanges {
    const known = findStored(slice);
    const texts: Records = mapValues(fields, (field) => JSON.stringify(field));
    const removed = mapValues(
      pickBy(known, (_, field) => !(field in texts)),
      () => null,
    );
    const changes = { ...removed, ...pickBy(texts, (text, field) => text !== known[field]) };
    return mapKeys(changes as RecordChanges, (_, field) => `${owners[slice]}/${slice}/${field}`);
  }

  function findChanges(): RecordChanges {
    const changed = Object.keys(owners).filter((slice) => values[slice] !== written[slice]);
    const changes = convertEach(changed, (slice) => findSliceChanges(slice, toFields(slice, values[slice])));
    return Object.assign({}, ...Object.values(changes)) as RecordChanges;
  }

  function takeChanges(): RecordChanges {
    const changes = findChanges();
    written = values;
    return changes;
  }

  async function send(changes: RecordChanges): Promise<void> {
    const before = remember(changes);
    sending.add(changes);
    try {
      await records.write(changes).finally(() => sending.delete(changes));
      hasFailed = false;
    } catch (error) {
      // they count as changes again
      remember(before);
      written = {};
      const isFirst = !hasFailed;
      hasFailed = true;
      await makeRoom(error).catch(() => undefined);
      if (isFirst) await send(takeChanges());
    }
  }

  function sendAll(changes: RecordChanges): Promise<void> {
    if (!isEmptyObject(changes)) writing = send(changes);
    return writing;
  }

  function flush(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    return sendAll(takeChanges());
  }

  /** Restores slices that are new in the store or have another owner. What this page has changed in them stays. */
  function receive(slices: readonly string[], owner: string): void {
    // the last changes by the previous owner
    void flush();
    const changes: RecordChanges = {};
    for (const slice of slices) {
      initial[slice] ??= getValues()[slice];
      if (owners[slice] === config.guest) Object.assign(changes, findSliceChanges(slice, {}));
      owners[slice] = owner;
    }
    const restored = convertEach(slices, (slice) => {
      const known = mapValues(findStored(slice), (text) => JSON.parse(text) as unknown);
      const own = toFields(slice, getValues()[slice]);
      if (!isEmptyObject(own)) Object.assign(changes, findSliceChanges(slice, { ...known, ...own }));
      return isEmptyObject(known) ? undefined : config.fromStored(slice, { ...known, ...own });
    });
    void sendAll(changes);
    if (!isEmptyObject(restored)) attempt(() => config.restore(restored));
    written = { ...written, ...pick(getValues(), [...slices]) };
  }

  function followStore(): void {
    const isNew = (slice: string) => getValues()[slice] !== undefined && owners[slice] !== config.ownerOf(slice);
    const findNew = () => config.slices.filter(isNew);
    // the phone's slices come first, since they contain the user's id
    for (let [first] = findNew(); first; [first] = findNew()) {
      const owner = config.ownerOf(first);
      receive(
        findNew().filter((slice) => config.ownerOf(slice) === owner),
        owner,
      );
    }
    values = getValues();
    if (isEnding) storeAtEnd();
    else if (timer === undefined && config.slices.some((slice) => values[slice] !== written[slice])) {
      // a hidden page may be ended at any moment
      timer = setTimeout(flush, document.visibilityState === 'hidden' ? 0 : config.throttle);
    }
  }

  function storeAtEnd(): void {
    try {
      records.storeAtEnd(Object.assign({}, ...sending, findChanges()) as RecordChanges);
    } catch {
      // there is no space
      void flush();
    }
  }

  function open(): void {
    if (isOpen) return;
    isOpen = true;
    clearTimeout(timeout);
    store.subscribe(followStore);
    followStore();
    done();
  }

  /**
   * May also succeed only after the start. Then slices in which this page has already stored something are left out. They
   * return at the next start.
   */
  async function read(): Promise<void> {
    await config.ready;
    const found = await records.read();
    const ownFields = convertEach(config.slices, (slice) => toFields(slice, values[slice]));
    const unused = new Set(Object.keys(pickBy(ownFields, isEmptyObject)));
    remember(pickBy(found, (_, key) => unused.has(key.split('/')[1]!)) as Records);
    for (const slice of unused) delete owners[slice];
    if (isOpen) followStore();
  }

  async function restore(): Promise<void> {
    const isRead = await read().then(
      () => true,
      () => false,
    );
    open();
    if (isRead) return;
    await delay(config.throttle);
    await restore();
  }

  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'hidden') void flush();
  });
  window.addEventListener('blur', () => void flush());
  window.addEventListener('pagehide', () => {
    isEnding = true;
    storeAtEnd();
  });
  window.addEventListener('pageshow', () => (isEnding = false));
  const timeout = setTimeout(open, config.timeout);
  const persistor = { flush, restored: restore() };
  persistors.push(persistor);
  return persistor;
}
