import { feature } from 'zelto-app-base/shell/features';

/** Loaded on demand, so that it delays neither the first post nor signing in. */
export const loadAccountLists = feature(() => import('./accountLists'))('loadAccountLists');
