import { mapValues } from 'es-toolkit';
import { SLICE_NAMES, type SliceName, slices } from './slices';
import type { RootState, Slice, StoreAction } from './types';

export const RESTORE = 'STORE/RESTORE';

export interface RestoreAction {
  type: typeof RESTORE;
  /** Stored fields, by slice name. */
  restored: Record<string, unknown>;
}

type States = Partial<Record<string, object>>;

const table: Record<string, Slice | undefined> = slices;
const firstSlices = SLICE_NAMES.flatMap((name) => (table[name] ? [[name, table[name]] as const] : []));
const addedSlices = new Map<string, Slice>();

/** Undefined if the slice has not been added yet. */
export const findSlice = (name: string): Slice | undefined => table[name] ?? addedSlices.get(name);

/**
 * Adds slices that the first screen doesn't need. Every store has them from its next action on. Modules that create
 * their actions must import the module that adds them, so that no action is missed. Their data belongs to the current
 * user: it is kept when the session is lost, and removed when another user signs in.
 */
export function addSlices(added: { [Name in SliceName]?: Slice }): void {
  for (const [name, slice] of Object.entries(added)) addedSlices.set(name, slice);
}

interface Owned {
  ownerId?: string;
}

function reduceOwned({ reducer }: Slice, state: Owned | undefined, action: StoreAction, userId?: string): object {
  const ownerId = userId ?? state?.ownerId;
  const isOthers = state?.ownerId !== undefined && state.ownerId !== ownerId;
  const next: Owned = reducer(isOthers ? undefined : state, action);
  return next.ownerId === ownerId ? next : { ...next, ownerId };
}

function reduceSlices(state: States, action: StoreAction): States {
  const next = { ...state };
  for (const [name, { reducer }] of firstSlices) next[name] = reducer(state[name], action);
  const { userId } = (next as unknown as RootState).authenState;
  for (const [name, slice] of addedSlices) next[name] = reduceOwned(slice, state[name], action, userId);
  return Object.keys(next).some((name) => next[name] !== state[name]) ? next : state;
}

/** Fields that are missing in the stored data keep their value. */
function restore(state: RootState, restored: RestoreAction['restored']): RootState {
  const layOver = (fields: unknown, name: string) => Object.assign({}, state[name as keyof RootState], fields);
  return { ...state, ...(mapValues(restored, layOver) as Partial<RootState>) };
}

export function reduceState(state: RootState | undefined, action: StoreAction): RootState {
  if (state && action.type === RESTORE) return restore(state, action.restored);
  return reduceSlices((state ?? {}) as States, action) as unknown as RootState;
}
