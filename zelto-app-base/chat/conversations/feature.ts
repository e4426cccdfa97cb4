import { feature } from 'zelto-app-base/shell/features';

/** The operations of conversations, for whoever stands in the app's first load. */
export const conversations = feature(() => import('./operations'));
