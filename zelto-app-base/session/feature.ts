import { feature } from 'zelto-app-base/shell/features';

/** Its scripts must not keep the first post waiting, nor those of a sign-in. */
export const loadAccountLists = feature(() => import('./accountLists'))('loadAccountLists');
