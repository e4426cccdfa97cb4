/*
 * Writes text to the clipboard and turns a failed write into a message to the user.
 */
import { write } from 'platform/clipboard';
import { informOfFailure } from 'zelto-app-base/alerts/alerts';
import { sentences } from 'zelto-app-base/strings/app';

export const copyText = (text: string): Promise<void> => write(text).catch(() => informOfFailure(sentences.notDone));
