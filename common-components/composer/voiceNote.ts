import { createPlayer } from 'platform/audio';
import { MEDIA_TYPE_AUDIO, TIME_SEC } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import type { RecordedVoice } from './pushToTalk';

/** Some phones open no sound before the next touch, in ms. */
const LONGEST_WAIT = 2 * TIME_SEC;

/** How long the file plays, in ms. Nothing when it can't be played. */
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

/** A recording as it is sent, or nothing when it can't be played. */
export async function toVoiceNote(voice: RecordedVoice): Promise<Attachment | undefined> {
  const playableDuration = await measure(voice);
  if (!playableDuration) return undefined;
  return { id: String(Date.now()), url: voice.url, type: MEDIA_TYPE_AUDIO, playableDuration: Math.round(playableDuration) };
}
