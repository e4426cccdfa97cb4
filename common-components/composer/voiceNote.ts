import { createPlayer } from 'platform/audio';
import { MEDIA_TYPE_AUDIO, TIME_SEC } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import type { RecordedVoice } from './pushToTalk';

/** How long to wait for the file to load, in ms. Some phones load no sound before the next touch. */
const LONGEST_WAIT = 2 * TIME_SEC;

/** Duration of the file in ms. Undefined if it can't be played. */
function measure({ url, duration }: RecordedVoice): Promise<number | undefined> {
  return new Promise((resolve) => {
    const end = (measured?: number) => {
      clearTimeout(timer);
      player.release();
      resolve(measured);
    };
    const timer = setTimeout(end, LONGEST_WAIT, duration);
    const player = createPlayer(url, undefined, (error) => end(error ? undefined : player.getDuration() * 1000));
  });
}

/** Converts a recording into an attachment. Returns undefined if it can't be played. */
export async function toVoiceNote(voice: RecordedVoice): Promise<Attachment | undefined> {
  const playableDuration = await measure(voice);
  if (!playableDuration) return undefined;
  return { id: String(Date.now()), url: voice.url, type: MEDIA_TYPE_AUDIO, playableDuration: Math.round(playableDuration) };
}
