import { getAllChatCamOverlayComponentIds, livecamBalloons } from 'common-components/live/balloons';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { closeCamStream } from './lifecycle';
import { dismissChatcamBalloon, dismissLivecamModal } from './openers';

/** Ends the user's stream and closes all windows with live video. */
export function closeOwnCamAndOverlays(): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const closing = dispatch(closeCamStream());
    dispatch(dismissLivecamModal());
    const balloons = [getAllChatCamOverlayComponentIds(), livecamBalloons.getComponentIds()].flatMap((ids) => ids ?? []);
    for (const componentId of balloons) dispatch(dismissChatcamBalloon({ componentId }));
    await closing;
  };
}
