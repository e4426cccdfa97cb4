import { mapValues } from 'es-toolkit';
import { RESET_GLOBAL } from 'zelto-app-base/model/globalActions';
import { slices } from './slices';
import { takeBack } from './takeBack';
import type { RootState, Slice, StoreAction } from './types';

export const RESTORE = 'STORE/RESTORE';

export interface RestoreAction {
  type: typeof RESTORE;
  /** Stored fields, by slice name. */
  restored: Record<string, unknown>;
}

/** The slices that have been added so far. */
export const present = new Map<string, Slice>();
for (const [name, slice] of Object.entries<Partial<Slice>>(slices)) if (slice.reducer) present.set(name, slice as Slice);

/** Undefined if the slice has not been added yet. */
export const findSlice = (name: string): Slice | undefined => present.get(name);

/** Undoes the change between two states, for example because the service has refused it. */
export const TAKE_BACK = 'STORE/TAKE_BACK';

export interface TakeBackAction {
  type: typeof TAKE_BACK;
  before: RootState;
  after: RootState;
}

interface Owned {
  ownerId?: string;
}

/** Resets the slice when another user signs in, not when the session of its owner ends. */
function reduceOwned({ reducer }: Slice, state: Owned | undefined, action: StoreAction, userId?: string): object {
  const ownerId = userId ?? state?.ownerId;
  const isOthers = state?.ownerId !== undefined && state.ownerId !== ownerId;
  const next: Owned = reducer(isOthers ? undefined : state, action);
  return next.ownerId === ownerId ? next : { ...next, ownerId };
}

export function reduceSlice(slice: Slice, state: object | undefined, action: StoreAction, userId?: string): object {
  if (slice.belongsTo === 'person') return reduceOwned(slice, state, action, userId);
  return slice.reducer(slice.belongsTo === 'session' && action.type === RESET_GLOBAL ? undefined : state, action);
}

function reduceSlices(state: RootState, action: StoreAction): RootState {
  const next: RootState & Record<string, object | undefined> = { ...state };
  // `authenState` is reduced before the slices that need the user id
  for (const [name, slice] of present) next[name] = reduceSlice(slice, next[name], action, next.authenState?.userId);
  return Object.keys(next).some((name) => next[name] !== state[name as keyof RootState]) ? next : state;
}

/** Fields that are missing in the stored data keep their value. */
function restore(state: RootState, restored: RestoreAction['restored']): RootState {
  const layOver = (fields: unknown, name: string) => Object.assign({}, state[name as keyof RootState], fields);
  return { ...state, ...(mapValues(restored, layOver) as Partial<RootState>) };
}

export function reduceState(state: RootState | undefined, action: StoreAction): RootState {
  if (state && action.type === RESTORE) return restore(state, action.restored);
  if (state && action.type === TAKE_BACK) return takeBack(action.before, action.after, state);
  return reduceSlices(state ?? ({} as RootState), action);
}
