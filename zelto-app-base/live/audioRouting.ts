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
/** For speaking and listening at the same time. */
export const INPUT_MODE_VOICE = 'voice';
export const OUTPUT_MODE_MUSIC = 'music';
export const OUTPUT_MODE_VOICE = 'voice';

/**
 * Waits for other changes first, because streams often start and end together, for example when the user switches
 * between them; in ms.
 */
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
  nativeContext.useMicAndSpeakerMode?.(isHeard ? input : undefined, isListening ? output : undefined).catch(() => undefined);
}, QUIET_TIME);

/** Sets up microphone and speaker for the active livestreams, after a short delay. */
export function refreshAudioRouting(): ThunkAction<void> {
  return (_, getState) => applyAudioRouting(getState);
}
