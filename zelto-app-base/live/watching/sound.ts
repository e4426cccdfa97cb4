/*
 * Switches the audio of a stream the user is watching, by storing the choice in its record and,
 * once video runs, telling the gateway as well.
 */
import { refreshAudioRouting } from 'zelto-app-base/live/audioRouting';
import { canHearSound, selectStream } from 'zelto-app-base/live/selectors';
import 'zelto-app-base/live/slices';
import { updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { CHAT_CAM_STATUS_STREAMING, CHAT_CAM_STREAM_MODE_CHATCAM, CHAT_CAM_TYPE_SUBCRIBERS } from 'zelto-app-base/model/streams';
import type { ThunkAction } from 'zelto-app-base/store/types';

/** Turns the sound of a watched livestream on or off. The name is misspelt, but others rely on it. */
export function setSubcriptionStreamAudio(streamerId: string, enable = true): ThunkAction<void> {
  return (dispatch, getState) => {
    const stream = selectStream(getState(), streamerId);
    if (!stream || stream.streamType !== CHAT_CAM_TYPE_SUBCRIBERS) return;
    const { streamMode, status, handler } = stream;
    if (streamMode === CHAT_CAM_STREAM_MODE_CHATCAM || stream.audioEnable === enable) return;
    // Without permission to hear sound, turning it on stores false; turning it off needs no
    // permission.
    const audioEnable = enable && canHearSound(getState());
    dispatch(updateChatCamStreamInfo({ streamerId, audioEnable }));
    // Before streaming there is only the stored value, which the connection takes up later.
    if (status === CHAT_CAM_STATUS_STREAMING) {
      handler?.send({ message: { request: 'configure', audio: audioEnable, video: true } });
    }
    dispatch(refreshAudioRouting());
  };
}
