import { listBalloons } from 'common-components/live/balloons';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { closeCamStream } from './lifecycle';
import { dismissLivecamModal } from './openers';
import { selectChatCamStreamMap } from './selectors';

/** Closes all streams and their windows, because the user has left the app or signed out. */
export function closeOwnCamAndOverlays(): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const closing = [...selectChatCamStreamMap(getState()).values()].map((stream) => dispatch(closeCamStream(stream)));
    dispatch(dismissLivecamModal());
    for (const balloon of listBalloons()) balloon.dismiss();
    await Promise.all(closing);
  };
}
