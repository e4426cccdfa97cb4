import { informInSession } from 'zelto-app-base/alerts/alerts';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { sentences } from 'zelto-app-base/strings/app';

/** Shows an error when a chosen setting could not be saved. */
export function reportFailure(change: ThunkAction<Promise<boolean>>): ThunkAction<Promise<boolean>> {
  return async (dispatch) => {
    const isDone = await dispatch(change);
    if (!isDone) informInSession(sentences.notDone);
    return isDone;
  };
}
