import { alert } from 'platform/dialogs';

/** Time to read one sentence, in ms. */
const READING_TIME = 2000;

/** Confirms an action that changes nothing visible on screen. Disappears by itself or when touched. */
export function confirmBriefly(message: string): void {
  setTimeout(alert({ message, buttons: [], cancelable: true }), READING_TIME);
}
