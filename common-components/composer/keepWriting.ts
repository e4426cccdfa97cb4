import { debounce, throttle } from 'es-toolkit';
import { TIME_SEC } from 'zelto-app-base/model/domain';

const PAUSE = TIME_SEC;
/** The longest time between two calls while the user types without a pause. */
const LONGEST_WAIT = 5 * TIME_SEC;

/** Returns a function to be called at each change of a text. It calls `keep` when the user pauses, and now and then before. */
export function keepWriting(keep: () => void) {
  const atPause = debounce(keep, PAUSE);
  const meanwhile = throttle(atPause.flush, LONGEST_WAIT, { edges: ['trailing'] });
  return Object.assign(
    () => {
      atPause();
      meanwhile();
    },
    { flush: atPause.flush, cancel: atPause.cancel },
  );
}
