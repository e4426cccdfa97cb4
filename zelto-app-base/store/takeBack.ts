import { isPlainObject, union } from 'es-toolkit';
import { isMap, isSet, type Map, type Set } from 'immutable';

type Fields = Record<string, unknown>;

const areAll = <Kind>(isKind: (value: unknown) => boolean, values: unknown[]): values is Kind[] => values.every(isKind);

const idOf = (item: unknown) => (item as { id?: string } | null)?.id ?? item;

/** Puts the old items back in their order, and keeps those that were added since. */
function takeBackItems([before, after, now]: unknown[][]): unknown[] {
  const known = new globalThis.Set([...before!, ...after!].map(idOf));
  return [...now!.filter((item) => !known.has(idOf(item))), ...before!];
}

/**
 * Undoes the change that led from the state `before` to the state `after`. Whatever has changed again since stays as it
 * is `now`. Takes little time, because unchanged parts of the states are the same objects.
 */
export function takeBack<Value>(before: Value, after: Value, now: Value): Value {
  if (before === after) return now;
  if (now === after) return before;
  const states: unknown[] = [before, after, now];
  if (areAll<Map<string, unknown>>(isMap, states)) {
    const [old, changed, current] = states as [Map<string, unknown>, Map<string, unknown>, Map<string, unknown>];
    return current.withMutations((merged) => {
      for (const key of union([...old.keys()], [...changed.keys()])) {
        const value = takeBack(old.get(key), changed.get(key), current.get(key));
        if (value === undefined) merged.delete(key);
        else if (value !== current.get(key)) merged.set(key, value);
      }
    }) as Value;
  }
  if (areAll<Set<unknown>>(isSet, states)) {
    const [old, changed, current] = states as [Set<unknown>, Set<unknown>, Set<unknown>];
    return current.subtract(changed.subtract(old)).union(old.subtract(changed)) as Value;
  }
  if (areAll<unknown[]>(Array.isArray, states)) return takeBackItems(states) as Value;
  if (!areAll<Fields>(isPlainObject, states)) return now;
  const [old, changed, current] = states as [Fields, Fields, Fields];
  const fields = union(Object.keys(old), Object.keys(changed)).map((name) => [
    name,
    takeBack(old[name], changed[name], current[name]),
  ]);
  return { ...current, ...Object.fromEntries(fields) } as Value;
}
