import { listBalloons } from 'common-components/live/balloons';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { closeCamStream } from './lifecycle';
import { dismissLivecamModal } from './openers';
import { selectChatCamStreamMap } from './selectors';
import { isCamera } from './state';

/** Closes all streams and their windows, because the user has left the app or signed out. */
export function closeOwnCamAndOverlays(): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    // the keeper closes those that are still waiting for the service
    const open = selectChatCamStreamMap(getState()).filter((stream) => isCamera(stream) || stream.janus);
    const closing = [...open.values()].map((stream) => dispatch(closeCamStream(stream)));
    dispatch(dismissLivecamModal());
    for (const balloon of listBalloons()) balloon.dismiss();
    await Promise.all(closing);
  };
}
