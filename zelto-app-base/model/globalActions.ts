export const RESET_GLOBAL = 'GLOBAL_ACTIONS/RESET_GLOBAL';
export const TRIM_PERSISTED_DATA = 'GLOBAL_ACTIONS/TRIM_PERSISTED_DATA';

/** The two actions that every slice may answer. */
export type GlobalAction = { type: typeof RESET_GLOBAL } | { type: typeof TRIM_PERSISTED_DATA };

/** Back to the initial state: the service no longer accepts the user's token. */
export function resetGlobal(): GlobalAction {
  return { type: RESET_GLOBAL };
}

/** Shrinks what is stored: sent at each launch. */
export function trimPersistedData(): GlobalAction {
  return { type: TRIM_PERSISTED_DATA };
}
