import { mapValues } from 'es-toolkit';
import { combineReducers } from 'redux';
import { SLICE_NAMES, slices } from './slices';
import type { RootState, Slice, StoreAction } from './types';

export const RESTORE = 'STORE/RESTORE';

export interface RestoreAction {
  type: typeof RESTORE;
  /** By the name of their slice: fields that storage held. */
  restored: Record<string, unknown>;
}

type Reducer = (state: RootState | undefined, action: StoreAction) => RootState;

const table: Record<string, Slice | undefined> = slices;
const reducers = SLICE_NAMES.flatMap((name) => (table[name] ? [[name, table[name].reducer]] : []));
const reduceSlices = combineReducers(Object.fromEntries(reducers)) as unknown as Reducer;

/** A field that storage lacks, from an older version, keeps its value. */
function restore(state: RootState, restored: RestoreAction['restored']): RootState {
  const layOver = (fields: unknown, name: string) => Object.assign({}, state[name as keyof RootState], fields);
  return { ...state, ...(mapValues(restored, layOver) as Partial<RootState>) };
}

export function reduceState(state: RootState | undefined, action: StoreAction): RootState {
  return state && action.type === RESTORE ? restore(state, action.restored) : reduceSlices(state, action);
}
