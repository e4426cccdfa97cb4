import { createPlayer } from 'platform/audio';
import { MEDIA_TYPE_AUDIO, TIME_SEC } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import type { RecordedVoice } from './pushToTalk';

/** How long to wait for the file to load, in ms. Some phones load no sound before the next touch. */
const LONGEST_WAIT = 2 * TIME_SEC;

/** Duration of the file in ms, or of the recording if the file doesn't load. */
function measure({ url, duration }: RecordedVoice): Promise<number> {
  return new Promise((resolve) => {
    const end = (measured = 0) => {
      clearTimeout(timer);
      player.release();
      resolve(measured || duration);
    };
    const timer = setTimeout(end, LONGEST_WAIT);
    const player = createPlayer(url, undefined, (error) => end(error ? 0 : player.getDuration() * 1000));
  });
}

/** Converts a recording into an attachment. */
export async function toVoiceNote(voice: RecordedVoice): Promise<Attachment> {
  const playableDuration = Math.round(await measure(voice));
  return { id: String(Date.now()), url: voice.url, type: MEDIA_TYPE_AUDIO, playableDuration };
}
