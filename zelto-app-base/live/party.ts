/*
 * Lets someone who watches a livecam show their own camera beside it. The user is asked first,
 * then permissions are checked and the camera is published, and only once it is live does the
 * request go to the streamer. From that point on, a failed request or a closed livecam also ends
 * the camera.
 */
import { getBalloon } from 'common-components/live/balloons';
import { alert } from 'platform/dialogs';
import { appError } from 'zelto-app-base/alerts/alerts';
import { pinConversationAttachment } from 'zelto-app-base/chat/conversations/pins';
import { CHAT_CAM_STREAM_MODE_LIVECAM } from 'zelto-app-base/model/streams';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { commonAlertStrings, commonErrors, commonLabels } from 'zelto-app-base/strings/common';
import { ensureDevicePermissions } from './devicePermissions';
import { closeCamStream } from './lifecycle';
import { explainStreamError } from './model/failure';
import { preparePublishStream } from './publishing/operations';
import { getLivecamScreenInstance } from './screens/livecamScreen';
import { selectCamera } from './selectors';
import { updateChatCamStreamInfo } from './state';

interface Party {
  /** The owner of the livecam. */
  streamerId: string;
}

/** Asks the streamer to show the user's camera, which is already live. Ends the camera if that fails. */
function askToJoin({ streamerId }: Party, ownId: string): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    // if the user has closed the livecam, their camera must not stay on
    if (getLivecamScreenInstance()?.props.streamerId !== streamerId) return dispatch(closeCamStream());
    // Written before the request, so the record names the party while the reply is pending. It
    // isn't taken back on failure, because the camera is closed then.
    dispatch(updateChatCamStreamInfo({ streamerId: ownId, party: streamerId }));
    // If `lan` wants to join `minh`, the camera `lan` is pinned in the conversation `minh`.
    const pin = { conversationId: streamerId, id: ownId, order: 1 };
    if (await dispatch(pinConversationAttachment(pin))) {
      // Confirms only that the request was sent. The streamer's answer isn't awaited here.
      alert({ ...commonAlertStrings.livecamPartyRequestSent, buttons: [{ text: commonLabels.close, style: 'cancel' }] });
    } else {
      await dispatch(closeCamStream());
    }
  };
}

function joinParty(party: Party): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    // Nothing has been published yet, so there is no camera to close when permission is refused.
    if (!(await dispatch(ensureDevicePermissions()))) return;
    await dispatch(
      preparePublishStream({
        autoPublish: true,
        streamMode: CHAT_CAM_STREAM_MODE_LIVECAM,
        // This `streamerId` is the user's own camera, while `party` holds the owner of the
        // livecam. The request isn't awaited, so `joinParty` may finish before it does.
        resolve: ({ streamerId }) => void dispatch(askToJoin(party, streamerId)),
        reject(reason) {
          // Publishing may fail partway, so the camera is closed as well as the error shown.
          void dispatch(closeCamStream());
          appError(explainStreamError(reason), commonErrors.livecamError);
        },
      }),
    );
  };
}

/** Asks whether the user wants their camera shown beside a livecam. */
export function alertMergeStream(party: Party): ThunkAction<void> {
  return (dispatch, getState) => {
    const own = selectCamera(getState());
    if (own?.alive) {
      const closeAll = () => {
        // Looked up when the button is pressed, as the balloon may be gone by then or may never
        // have existed.
        getBalloon(own.streamerId)?.dismiss();
        void dispatch(closeCamStream());
      };
      alert({
        ...commonAlertStrings.closeOtherStream,
        buttons: [
          { text: commonLabels.cancel, style: 'cancel' },
          { text: commonLabels.closeAll, onPress: closeAll },
        ],
      });
      // Closing the other stream doesn't lead on to the question below. The user has to ask to
      // join again.
      return;
    }
    alert({
      ...commonAlertStrings.mergeLivecam,
      buttons: [
        { text: commonLabels.no, style: 'cancel' },
        { text: commonLabels.yes, onPress: () => void dispatch(joinParty(party)) },
      ],
    });
  };
}
