import { informOfFailure } from 'zelto-app-base/alerts/alerts';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { sentences } from 'zelto-app-base/strings/app';

/** Tells the user when something that they have chosen doesn't hold. */
export function reportFailure(change: ThunkAction<Promise<boolean>>): ThunkAction<Promise<boolean>> {
  return async (dispatch) => {
    const isDone = await dispatch(change);
    if (!isDone) informOfFailure(sentences.notDone);
    return isDone;
  };
}
