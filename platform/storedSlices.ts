import { sortBy } from 'es-toolkit';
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
function replaceSlices(database: UseStore, changes: SliceChanges): Promise<IDBTransaction> {
  return database('readwrite', (slices) => {
    for (const [slice, change] of Object.entries(changes)) slices.put(change, slice);
    slices.transaction.commit();
    return slices.transaction;
  });
}

/** Ends once the database has them. */
export async function storeSlices(database: UseStore, changes: SliceChanges): Promise<void> {
  if (Object.values(changes).some(({ base }) => base !== undefined)) {
    const { mergeSlices } = await import('./mergedSlices');
    await mergeSlices(database, changes);
  } else {
    await promisifyRequest(await replaceSlices(database, changes));
  }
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
  await storeSlices(database, Object.fromEntries(left));
  forgetLastWords(name, slices);
}
