import { mapValues } from 'es-toolkit';
import { RESET_GLOBAL } from 'zelto-app-base/model/globalActions';
import { LOGIN_OK } from 'zelto-app-base/session/state';
import { slices } from './slices';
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

function reduceSlices(state: RootState, action: StoreAction): RootState {
  const next: RootState & Record<string, object | undefined> = { ...state };
  const ownerId = state.appState?.ownerId;
  for (const [name, { reducer, belongsTo, stored }] of present) {
    // `appState` comes first
    const hasNewOwner = next.appState?.ownerId !== ownerId;
    const isGuest = action.type === LOGIN_OK && action.anonymous;
    // what a guest has written stays for the user who signs in; chats, which aren't stored, never change hands
    const isOthers = stored ? hasNewOwner && ownerId !== undefined : hasNewOwner || isGuest;
    const isOver = belongsTo === 'session' && action.type === RESET_GLOBAL;
    next[name] = reducer((belongsTo !== 'phone' && isOthers) || isOver ? undefined : next[name], action);
  }
  return Object.keys(next).some((name) => next[name] !== state[name as keyof RootState]) ? next : state;
}

/** Fields that are missing in the stored data keep their value. */
function restore(state: RootState, restored: RestoreAction['restored']): RootState {
  const layOver = (fields: unknown, name: string) => Object.assign({}, state[name as keyof RootState], fields);
  return { ...state, ...(mapValues(restored, layOver) as Partial<RootState>) };
}

export function reduceState(state: RootState | undefined, action: StoreAction): RootState {
  if (state && action.type === RESTORE) return restore(state, action.restored);
  return reduceSlices(state ?? ({} as RootState), action);
}
