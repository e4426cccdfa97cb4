import { sortBy } from 'es-toolkit';
import { promisifyRequest, type UseStore } from 'idb-keyval';

/**
 * Each slice contains the version that wrote it. So if an old and a new version of the app are open at the same time,
 * neither misreads the other's slices.
 */
export interface StoredSlice {
  version: number;
  owner?: string | null;
  json: string;
}

export interface SliceChange extends StoredSlice {
  /** The previous value of the slice, if the page doesn't know what other pages have stored since. */
  base?: string;
}

export type SliceChanges = Record<string, SliceChange>;

/** Returns the transaction after the browser has all it needs to complete it, even if the page is frozen. */
function replaceSlices(database: UseStore, changes: SliceChanges): Promise<IDBTransaction> {
  return database('readwrite', (slices) => {
    for (const [slice, change] of Object.entries(changes)) slices.put(change, slice);
    slices.transaction.commit();
    return slices.transaction;
  });
}

/** Resolves after the slices are in the database. */
export async function storeSlices(database: UseStore, changes: SliceChanges): Promise<void> {
  if (Object.values(changes).some(({ base }) => base !== undefined)) {
    const { mergeSlices } = await import('./mergedSlices');
    await mergeSlices(database, changes);
  } else {
    await promisifyRequest(await replaceSlices(database, changes));
  }
}

const lastWordsKey = (name: string, slice: string) => `${name}:${slice}`;

/** The last words of this page. Those of other pages must stay until a page has read them. */
const ownWords = new Map<string, string>();

/**
 * Stores changes for which an ending page has no time to use its database, since iPhones drop writes that start then.
 * There is little space, so the shortest changes, such as drafts, are stored first.
 */
export function leaveLastWords(name: string, changes: SliceChanges): void {
  for (const [slice, change] of sortBy(Object.entries(changes), [([, { json }]) => json.length])) {
    const key = lastWordsKey(name, slice);
    const text = JSON.stringify(change);
    localStorage.setItem(key, text);
    ownWords.set(key, text);
  }
}

/** Does nothing if another page has left newer ones. */
function removeWords(key: string, text: string): void {
  if (localStorage.getItem(key) === text) localStorage.removeItem(key);
}

/** For a page that continues after all and has stored these slices since. */
export function forgetLastWords(name: string, slices: readonly string[]): void {
  for (const key of slices.map((slice) => lastWordsKey(name, slice))) {
    const text = ownWords.get(key);
    if (text !== undefined) removeWords(key, text);
    ownWords.delete(key);
  }
}

/** Moves changes that an ended page has left into the database. */
export async function takeLastWords(database: UseStore, name: string, slices: readonly string[]): Promise<void> {
  const left = slices.flatMap((slice): [string, string][] => {
    const text = localStorage.getItem(lastWordsKey(name, slice));
    return text ? [[slice, text]] : [];
  });
  if (!left.length) return;
  await storeSlices(database, Object.fromEntries(left.map(([slice, text]) => [slice, JSON.parse(text) as SliceChange])));
  for (const [slice, text] of left) removeWords(lastWordsKey(name, slice), text);
}
