/*
 * Passes `feature` a dynamic import, so `./offered` loads on demand.
 */
import { feature } from 'zelto-app-base/shell/features';

export const rooms = feature(() => import('./offered'));
