/*
 * Defers the import of the review operations until the feature calls the function given to it.
 */
import { feature } from 'zelto-app-base/shell/features';

export const reviews = feature(() => import('./operations'));
