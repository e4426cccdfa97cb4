export const RESET_GLOBAL = 'GLOBAL_ACTIONS/RESET_GLOBAL';
export const TRIM_PERSISTED_DATA = 'GLOBAL_ACTIONS/TRIM_PERSISTED_DATA';

/** Actions that any slice may handle. */
export type GlobalAction = { type: typeof RESET_GLOBAL } | { type: typeof TRIM_PERSISTED_DATA };

/** Returns to the initial state, because the service no longer accepts the user's token. */
export function resetGlobal(): GlobalAction {
  return { type: RESET_GLOBAL };
}

/** Removes outdated data from the store. Dispatched at each start. */
export function trimPersistedData(): GlobalAction {
  return { type: TRIM_PERSISTED_DATA };
}
