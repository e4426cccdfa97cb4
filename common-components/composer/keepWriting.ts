import { debounce, throttle } from 'es-toolkit';
import { TIME_SEC } from 'zelto-app-base/model/domain';

const PAUSE = TIME_SEC;
/** The longest time between two calls during continuous typing. */
const LONGEST_WAIT = 5 * TIME_SEC;

/**
 * Returns a function that must be called on every change of a text. It calls `keep` when the user pauses, and at
 * intervals during continuous typing.
 */
export function keepWriting(keep: () => void) {
  const keepAfterPause = debounce(keep, PAUSE);
  const keepWhileTyping = throttle(keepAfterPause.flush, LONGEST_WAIT, { edges: ['trailing'] });
  return Object.assign(
    () => {
      keepAfterPause();
      keepWhileTyping();
    },
    { flush: keepAfterPause.flush, cancel: keepAfterPause.cancel },
  );
}
