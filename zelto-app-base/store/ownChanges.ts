import { isEqual, isNumber, isPlainObject, union } from 'es-toolkit';
import { getIn, hasIn, isList, isMap, isSet, type List, removeIn, type Set, setIn } from 'immutable';
import { RESET_GLOBAL } from 'zelto-app-base/model/globalActions';
import { LOGIN_OK } from 'zelto-app-base/session/state';
import type { Dispatch, GetState, RootState, StoreAction } from './types';

// The user's changes show at once. Until the service has answered, no other action brings back what was there before, for
// example an answer that was asked for earlier. News goes on. If the service refuses a change, it is undone.

/** A value that a change has replaced. */
interface Difference {
  path: string[];
  before: unknown;
  after: unknown;
}

/** When the phone last changed a record or all contacts. Every answer with news changes it, too. */
const CHANGE_TIMES = ['updateTime', 'lastUpdateTime'];

/** Takes little time, because unchanged parts of the states are the same objects. */
function findDifferences(before: unknown, after: unknown, path: string[] = []): Difference[] {
  if (before === after || CHANGE_TIMES.includes(path.at(-1) ?? '')) return [];
  const compare = (names: string[]) =>
    names.flatMap((name) => findDifferences(getIn(before, [name], undefined), getIn(after, [name], undefined), [...path, name]));
  if (isMap(before) && isMap(after)) return compare(union([...before.keys()] as string[], [...after.keys()] as string[]));
  if (isPlainObject(before) && isPlainObject(after)) return compare(union(Object.keys(before), Object.keys(after)));
  return [{ path, before, after }];
}

/** An id, or a record or row with one. */
type Item = string | { id: string; type?: string };
type Items = Item[] | List<Item> | Set<Item>;

const hasKey = (item: unknown) => typeof item === 'string' || typeof (item as { id?: unknown } | null)?.id === 'string';
const isItems = (value: unknown): value is Items =>
  isList(value) || isSet(value) || (Array.isArray(value) && value.every(hasKey));
const keyOf = (item: Item) => (typeof item === 'string' ? item : `${item.type} ${item.id}`);

/** Whether a collection contains an item. */
function contains(items: Items): (item: Item) => boolean {
  const keys = new globalThis.Set([...items].map(keyOf));
  return (item) => keys.has(keyOf(item));
}

const collect = (items: Item[], kind: Items): Items => (Array.isArray(kind) ? items : (kind as List<Item>).clear().concat(items));

/** The value without the change. What has changed again since stays. */
function takeBack({ before, after }: Difference, now: unknown): unknown {
  if (!isItems(before) || !isItems(after) || !isItems(now)) return now === after ? before : now;
  const [isBefore, isAfter, isNow] = [contains(before), contains(after), contains(now)];
  const addedSince = [...now].filter((item) => !isBefore(item) && !isAfter(item));
  return collect([...addedSince, ...[...before].filter((item) => isNow(item) || !isAfter(item))], now);
}

/** Whether others have changed a value that the user has changed, too. Otherwise `next` is older than the user's change. */
function isNews(before: unknown, after: unknown, next: unknown): boolean {
  if (before === undefined || after === undefined) return false;
  // a count between both still lacks a part of the user's change
  if (isNumber(before) && isNumber(after) && isNumber(next))
    return next < Math.min(before, after) || next > Math.max(before, after);
  return !isEqual(next, before);
}

/** The value `next` that follows `now`, but without what the change has replaced. */
function keep({ before, after }: Difference, now: unknown, next: unknown): unknown {
  if (!isItems(before) || !isItems(after) || !isItems(now) || !isItems(next)) return isNews(before, after, next) ? next : now;
  const [isBefore, isAfter, isNow, isNext] = [contains(before), contains(after), contains(now), contains(next)];
  /** Whether the user has added or removed the item, and `next` would alter that. */
  const isReverted = (item: Item) => isBefore(item) !== isAfter(item) && isNow(item) !== isNext(item);
  const removed = [...now].filter(isReverted);
  if (!removed.length && ![...next].some(isReverted)) return next;
  return collect([...removed, ...[...next].filter((item) => !isReverted(item))], next);
}

function replace(state: RootState, path: string[], value: unknown): RootState {
  if (!hasIn(state, path.slice(0, -1))) return state;
  return (value === undefined ? removeIn(state, path) : setIn(state, path, value)) as RootState;
}

export interface OwnChange {
  differences: Difference[];
  /** Whether another action has altered it, or would have. */
  isDisputed: boolean;
}

const SHOW_CHANGE = 'STORE/SHOW_CHANGE';
const KEEP_CHANGE = 'STORE/KEEP_CHANGE';
const END_CHANGE = 'STORE/END_CHANGE';

export type OwnChangeAction =
  | { type: typeof SHOW_CHANGE; isShowing: boolean }
  | { type: typeof KEEP_CHANGE; change: OwnChange }
  | { type: typeof END_CHANGE; change: OwnChange; isUndone: boolean };

/** Shows a change of the user until `endChange`. */
export function showChange(dispatch: Dispatch, getState: GetState, show: () => unknown): OwnChange {
  const before = getState();
  dispatch({ type: SHOW_CHANGE, isShowing: true });
  try {
    show();
  } finally {
    dispatch({ type: SHOW_CHANGE, isShowing: false });
  }
  const change = { differences: findDifferences(before, getState()), isDisputed: false };
  dispatch({ type: KEEP_CHANGE, change });
  return change;
}

export const endChange = (change: OwnChange, isUndone = false): OwnChangeAction => ({ type: END_CHANGE, change, isUndone });

/** Applies a function to each value that the change has replaced. */
const updateAll = (state: RootState, { differences }: OwnChange, update: (difference: Difference, value: unknown) => unknown) =>
  differences.reduce((next, difference) => {
    const value = getIn(next, difference.path, undefined);
    const updated = update(difference, value);
    return updated === value ? next : replace(next, difference.path, updated);
  }, state);

type Reduce = (state: RootState | undefined, action: StoreAction) => RootState;

export function keepOwnChanges(reduce: Reduce): Reduce {
  const underWay = new globalThis.Set<OwnChange>();
  let isShowing = false;

  function keepAll(state: RootState, next: RootState): RootState {
    let kept = next;
    for (const change of underWay) {
      kept = updateAll(kept, change, (difference, value) => {
        const now = getIn(state, difference.path, undefined);
        if (now === value) return value;
        const keptValue = keep(difference, now, value);
        // lists change whenever others add something
        if (keptValue !== value || !isItems(value)) change.isDisputed = true;
        return keptValue;
      });
    }
    return kept;
  }

  return (state, action) => {
    if (!state) return reduce(state, action);
    switch (action.type) {
      case SHOW_CHANGE:
        isShowing = action.isShowing;
        return state;
      case KEEP_CHANGE:
        underWay.add(action.change);
        return state;
      case END_CHANGE:
        return underWay.delete(action.change) && action.isUndone ? updateAll(state, action.change, takeBack) : state;
      case RESET_GLOBAL:
      case LOGIN_OK:
        underWay.clear();
        return reduce(state, action);
      default: {
        const next = reduce(state, action);
        return isShowing || next === state ? next : keepAll(state, next);
      }
    }
  };
}
