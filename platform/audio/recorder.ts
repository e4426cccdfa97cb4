import { addressOf, writeFile } from 'platform/files/disk';
import { permissions } from 'platform/permissions';
import { openMedia } from 'platform/webrtc/microphone';

interface RecordingSettings {
  SampleRate: number;
  Channels: number;
  AudioQuality: 'Low' | 'Medium' | 'High';
}

export interface VoiceRecording {
  /** `onProgress` is called repeatedly with the length of the note so far, in seconds. */
  start(onProgress: (seconds: number) => void): void;
  /** Resolves to the URL of the note. Rejects if nothing was recorded or the note can't be saved. */
  stop(): Promise<string>;
  discard(): void;
}

const BITS_PER_SECOND = { Low: 32_000, Medium: 64_000, High: 128_000 };
const PROGRESS_INTERVAL = 250;

/**
 * The first format that the browser can record is used. All phones can play the first one, and iPhones also the second.
 */
const FORMATS = ['audio/mp4;codecs=mp4a.40.2', 'audio/mp4'];

function record(microphone: MediaStream, path: string, quality: RecordingSettings['AudioQuality']): VoiceRecording {
  const mimeType = FORMATS.find((format) => MediaRecorder.isTypeSupported(format));
  const recording = new MediaRecorder(microphone, { mimeType, audioBitsPerSecond: BITS_PER_SECOND[quality] });
  const parts: Blob[] = [];
  let timer: ReturnType<typeof setInterval> | undefined;
  recording.ondataavailable = ({ data }) => parts.push(data);

  function close() {
    clearInterval(timer);
    if (recording.state !== 'inactive') recording.stop();
    for (const track of microphone.getTracks()) track.stop();
  }

  return {
    start(onProgress) {
      recording.start();
      const startTime = Date.now();
      timer = setInterval(() => onProgress((Date.now() - startTime) / 1000), PROGRESS_INTERVAL);
    },
    async stop() {
      const ended = new Promise((resolve) => recording.addEventListener('stop', resolve));
      const isRunning = recording.state !== 'inactive';
      close();
      if (isRunning) await ended;
      const note = new Blob(parts, { type: recording.mimeType });
      if (!note.size) throw new Error('Nothing was recorded');
      await writeFile(path, note);
      return addressOf(path);
    },
    discard: close,
  };
}

/** Records voice notes. The microphone is open from `prepare` until the note has ended. */
export const recorder = {
  /** Not a cache folder, which may be cleared when storage is full: an unsent note exists only here. */
  folder: '/recordings',

  authorize: async (): Promise<boolean> => (await permissions.request('MICROPHONE')) === 'granted',

  /** `onInterrupted` is called if the phone takes the microphone away, for example for a call. */
  async prepare(path: string, settings: RecordingSettings, onInterrupted: () => void): Promise<VoiceRecording> {
    const audio = { sampleRate: settings.SampleRate, channelCount: settings.Channels };
    const microphone = await openMedia({ audio });
    const [track] = microphone.getTracks();
    for (const event of ['mute', 'ended']) track?.addEventListener(event, onInterrupted, { once: true });
    try {
      return record(microphone, path, settings.AudioQuality);
    } catch (error) {
      track?.stop();
      throw error;
    }
  },
};
