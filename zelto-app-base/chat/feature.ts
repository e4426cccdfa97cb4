/*
 * Hands the shell a function that imports the chat module when called.
 */
import { feature } from 'zelto-app-base/shell/features';

export const chat = feature(() => import('./offered'));
