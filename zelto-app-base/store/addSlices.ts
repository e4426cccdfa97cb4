import { present } from './reducer';
import { type SliceName, slices } from './slices';
import { store } from './store';
import type { Converters, Slice } from './types';

const ADD_SLICES = 'STORE/ADD_SLICES';

/** Has no other effect than that the store creates and restores the added slices. */
export interface AddSlicesAction {
  type: typeof ADD_SLICES;
}

/** What `addSlices` needs: the rest is in the table of slices. */
type LateSlice<Name extends SliceName> = Pick<Slice, 'reducer'> &
  ((typeof slices)[Name]['stored'] extends false ? { stored?: never } : { stored: Converters });

/**
 * Adds slices that the first screen doesn't need, and restores their stored data. Modules that create their actions must
 * import the module that adds them, so that no action is missed.
 */
export function addSlices(added: { [Name in SliceName]?: LateSlice<Name> }): void {
  for (const [name, slice] of Object.entries(added)) present.set(name, { ...slices[name as SliceName], ...slice });
  store.dispatch({ type: ADD_SLICES });
}
