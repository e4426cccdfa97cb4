import { isEqual, isPlainObject, union } from 'es-toolkit';
import { promisifyRequest, type UseStore } from 'idb-keyval';
import type { SliceChange, SliceChanges, StoredSlice } from './storedSlices';

type Fields = Record<string, unknown>;

/** Lists of records and lists of ids are merged by id. */
function keyList(list: unknown): Fields | undefined {
  if (!Array.isArray(list)) return undefined;
  const ids = list.map((item: unknown) => (item as { id?: unknown } | null)?.id ?? item);
  if (!ids.every((id) => typeof id === 'string')) return undefined;
  // purely numeric keys would change the order
  return Object.fromEntries(list.map((item: unknown, place) => [`id ${ids[place]}`, item]));
}

function mergeFields(base: Fields, mine: Fields, stored: Fields): Fields {
  const keys = union(Object.keys(stored), Object.keys(mine));
  const merged = keys.map((key) => [key, mergeChanges(base[key], mine[key], stored[key])] as const);
  return Object.fromEntries(merged.filter(([, value]) => value !== undefined));
}

/** Applies only the changes that a page has made since `base` to the stored value. */
export function mergeChanges(base: unknown, mine: unknown, stored: unknown): unknown {
  if (isEqual(mine, base)) return stored;
  if (isPlainObject(base) && isPlainObject(mine) && isPlainObject(stored)) return mergeFields(base, mine, stored);
  const [baseList, myList, storedList] = [keyList(base), keyList(mine), keyList(stored)];
  return baseList && myList && storedList ? Object.values(mergeFields(baseList, myList, storedList)) : mine;
}

function mergeSlice({ base, ...mine }: SliceChange, stored?: StoredSlice): StoredSlice {
  if (base === undefined || !stored) return mine;
  // another user or a newer version of the app has stored data since then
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
