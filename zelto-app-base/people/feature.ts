/*
 * Gives `feature` a dynamic import, so this module doesn't load the operations itself.
 */
import { feature } from 'zelto-app-base/shell/features';

export const people = feature(() => import('./operations'));
