import { feature } from 'zelto-app-base/shell/features';

/** Reading the phone book takes the numbering plans of all countries: it is loaded when it is first needed. */
export const phoneBook = feature(() => import('./operations'));
