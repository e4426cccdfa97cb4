import { isEqual, isPlainObject, sortBy, union } from 'es-toolkit';
import { promisifyRequest, type UseStore } from 'idb-keyval';

/**
 * Each slice carries the version that wrote it: a page that still runs older scripts beside a newer one then can't pass
 * off its slices, or the newer ones, as something else.
 */
export interface StoredSlice {
  version: number;
  owner?: string | null;
  json: string;
}

export interface SliceChange extends StoredSlice {
  /** What the slice was before, from a page that doesn't know what others have stored since. */
  base?: string;
}

export type SliceChanges = Record<string, SliceChange>;

/** Gives the transaction once the browser has everything it needs to finish it, even for a page that is frozen. */
export function replaceSlices(database: UseStore, changes: SliceChanges): Promise<IDBTransaction> {
  return database('readwrite', (slices) => {
    for (const [slice, change] of Object.entries(changes)) slices.put(change, slice);
    slices.transaction.commit();
    return slices.transaction;
  });
}

type Fields = Record<string, unknown>;

/** Lists of records and of ids are merged by id. */
function keyList(list: unknown): Fields | undefined {
  if (!Array.isArray(list)) return undefined;
  const ids = list.map((item: unknown) => (item as { id?: unknown } | null)?.id ?? item);
  if (!ids.every((id) => typeof id === 'string')) return undefined;
  // a key that is a number would change its place
  return Object.fromEntries(list.map((item: unknown, place) => [`id ${ids[place]}`, item]));
}

function mergeFields(base: Fields, mine: Fields, stored: Fields): Fields {
  const keys = union(Object.keys(stored), Object.keys(mine));
  const merged = keys.map((key) => [key, mergeChanges(base[key], mine[key], stored[key])] as const);
  return Object.fromEntries(merged.filter(([, value]) => value !== undefined));
}

/** Lays over what is stored only what a page has changed since `base`. */
export function mergeChanges(base: unknown, mine: unknown, stored: unknown): unknown {
  if (isEqual(mine, base)) return stored;
  if (isPlainObject(base) && isPlainObject(mine) && isPlainObject(stored)) return mergeFields(base, mine, stored);
  const [baseList, myList, storedList] = [keyList(base), keyList(mine), keyList(stored)];
  return baseList && myList && storedList ? Object.values(mergeFields(baseList, myList, storedList)) : mine;
}

function mergeSlice({ base, ...mine }: SliceChange, stored?: StoredSlice): StoredSlice {
  if (base === undefined || !stored) return mine;
  // another person uses the app by now, or newer scripts do
  if (stored.version !== mine.version || stored.owner !== mine.owner) return stored;
  const merged = mergeChanges(JSON.parse(base), JSON.parse(mine.json), JSON.parse(stored.json));
  return { ...mine, json: JSON.stringify(merged) };
}

export async function mergeSlices(database: UseStore, changes: SliceChanges): Promise<void> {
  await database('readwrite', async (slices) => {
    for (const [slice, change] of Object.entries(changes)) {
      const stored = await promisifyRequest<StoredSlice | undefined>(slices.get(slice));
      slices.put(mergeSlice(change, stored), slice);
    }
    await promisifyRequest(slices.transaction);
  });
}

const lastWordsKey = (name: string, slice: string) => `${name}:${slice}`;

/**
 * Keeps what a page has no time to write to its database before it ends: iPhones drop what it begins to write then. There is
 * little room, so the shortest go first, as drafts are.
 */
export function leaveLastWords(name: string, changes: SliceChanges): void {
  for (const [slice, change] of sortBy(Object.entries(changes), [([, { json }]) => json.length])) {
    localStorage.setItem(lastWordsKey(name, slice), JSON.stringify(change));
  }
}

export function forgetLastWords(name: string, slices: readonly string[]): void {
  try {
    for (const slice of slices) localStorage.removeItem(lastWordsKey(name, slice));
  } catch {
    // a blocked storage has none
  }
}

/** Puts into the database what the page before had no time to write there. */
export async function takeLastWords(database: UseStore, name: string, slices: readonly string[]): Promise<void> {
  const left = slices.flatMap((slice): [string, SliceChange][] => {
    const text = localStorage.getItem(lastWordsKey(name, slice));
    return text ? [[slice, JSON.parse(text) as SliceChange]] : [];
  });
  if (!left.length) return;
  await mergeSlices(database, Object.fromEntries(left));
  forgetLastWords(name, slices);
}
