import { throttle } from 'es-toolkit';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { Dispatch, ThunkAction } from 'zelto-app-base/store/types';

/**
 * Limits an operation to one run per second and store. For loading what pushes announce, because thousands of them can
 * arrive at once.
 */
export function throttleOperation(operation: ThunkAction): ThunkAction<void> {
  const runs = new WeakMap<Dispatch, () => void>();
  return (dispatch) => {
    const run = runs.get(dispatch) ?? throttle(() => void dispatch(operation), TIME_SEC);
    runs.set(dispatch, run);
    run();
  };
}
