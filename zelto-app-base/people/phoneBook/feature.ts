import { feature } from 'zelto-app-base/shell/features';

/** Loaded on demand, because parsing the phone book needs the number formats of all countries. */
export const phoneBook = feature(() => import('./operations'));
