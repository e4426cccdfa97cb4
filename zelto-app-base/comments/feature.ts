/*
 * Loads the comment functions through a dynamic import instead of a static one.
 */
import { feature } from 'zelto-app-base/shell/features';

export const comments = feature(() => import('./offered'));
