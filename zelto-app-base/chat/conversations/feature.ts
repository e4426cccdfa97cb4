/*
 * Hands `feature` a function that imports './offered' only when called.
 */
import { feature } from 'zelto-app-base/shell/features';

export const conversations = feature(() => import('./offered'));
