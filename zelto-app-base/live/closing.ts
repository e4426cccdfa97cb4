import { listBalloons } from 'common-components/live/balloons';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { closeCamStream } from './lifecycle';
import { dismissLivecamModal } from './openers';

/** Ends the user's stream and closes all windows with live video. */
export function closeOwnCamAndOverlays(): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const closing = dispatch(closeCamStream());
    dispatch(dismissLivecamModal());
    for (const balloon of listBalloons()) balloon.dismiss();
    await closing;
  };
}
