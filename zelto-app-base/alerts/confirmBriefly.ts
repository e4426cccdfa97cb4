import { alert } from 'platform/dialogs';

/** How long a sentence takes to be read, in ms. */
const READING_TIME = 2000;

/** Says that something has been done where nothing on screen shows it. Goes by itself, or at a touch. */
export function confirmBriefly(message: string): void {
  setTimeout(alert({ message, buttons: [], cancelable: true }), READING_TIME);
}
