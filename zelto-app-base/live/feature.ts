/*
 * Loads the live stream code through a dynamic import, wrapped as a feature.
 */
import { feature } from 'zelto-app-base/shell/features';

export const liveStreams = feature(() => import('./offered'));
