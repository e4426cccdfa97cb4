import { nativeContext } from 'common-components/registries';
import { debounce } from 'es-toolkit';
import {
  CHAT_CAM_STATUS_STREAMING,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_TYPE_PUBLISHERS,
  CHAT_CAM_TYPE_SUBCRIBERS,
} from 'zelto-app-base/model/streams';
import type { GetState, ThunkAction } from 'zelto-app-base/store/types';
import { selectChatCamStreamMap } from './selectors';

export const INPUT_MODE_MUSIC = 'music';
/** The user speaks and listens at the same time. */
export const INPUT_MODE_VOICE = 'voice';
export const OUTPUT_MODE_MUSIC = 'music';
export const OUTPUT_MODE_VOICE = 'voice';

/** Streams often begin and end together, as when the user goes from one to another; in ms. */
const QUIET_TIME = 800;

const applyAudioRouting = debounce((getState: GetState) => {
  const types = selectChatCamStreamMap(getState())
    .valueSeq()
    .filter((stream) => stream.alive && stream.streamMode !== CHAT_CAM_STREAM_MODE_CHATCAM)
    .filter(({ status }) => status === CHAT_CAM_STATUS_STREAMING)
    .map(({ streamType }) => streamType)
    .toSet();
  const isHeard = types.has(CHAT_CAM_TYPE_PUBLISHERS);
  const isListening = types.has(CHAT_CAM_TYPE_SUBCRIBERS);
  const input = isListening ? INPUT_MODE_VOICE : INPUT_MODE_MUSIC;
  const output = isHeard ? OUTPUT_MODE_VOICE : OUTPUT_MODE_MUSIC;
  nativeContext
    .useMicAndSpeakerMode?.(isHeard ? input : undefined, isListening ? output : undefined)
    .catch(() => undefined);
}, QUIET_TIME);

/** Prepares microphone and speaker for the livestreams that are on by then. */
export function refreshAudioRouting(): ThunkAction<void> {
  return (_, getState) => applyAudioRouting(getState);
}
