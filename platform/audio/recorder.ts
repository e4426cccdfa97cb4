import { cachesFolder } from 'platform/device';
import { writeFile } from 'platform/files/disk';
import { permissions } from 'platform/permissions';
import { Listeners, type Subscription } from 'platform/subscription';

export interface RecordingSettings {
  SampleRate: number;
  Channels: number;
  AudioQuality: 'Low' | 'Medium' | 'High';
  /** Browsers record in a format of their own, whatever is asked for. */
  AudioEncoding: string;
  OutputFormat: string;
}

export interface FinishedRecording {
  status: 'OK' | 'ERROR';
  audioFileURL: string;
}

const BITS_PER_SECOND = { Low: 32_000, Medium: 64_000, High: 128_000 };
const PROGRESS_INTERVAL = 250;

const progressListeners = new Listeners<[{ currentTime: number }]>();
const finishedListeners = new Listeners<[FinishedRecording]>();
let next: { path: string; settings: RecordingSettings } | undefined;
let running: MediaRecorder | undefined;
/** Grows with every start and stop: a microphone that opens for an earlier one is closed again. */
let attempt = 0;

function close(microphone: MediaStream): void {
  for (const track of microphone.getTracks()) track.stop();
}

async function keep(path: string, note: Blob): Promise<void> {
  await writeFile(path, note);
  finishedListeners.emit({ status: 'OK', audioFileURL: `file://${path}` });
}

function record(microphone: MediaStream, path: string, quality: RecordingSettings['AudioQuality']): MediaRecorder {
  const recording = new MediaRecorder(microphone, { audioBitsPerSecond: BITS_PER_SECOND[quality] });
  recording.start();
  const parts: Blob[] = [];
  const startedAt = Date.now();
  const report = () => progressListeners.emit({ currentTime: (Date.now() - startedAt) / 1000 });
  const timer = setInterval(report, PROGRESS_INTERVAL);
  recording.ondataavailable = ({ data }) => parts.push(data);
  recording.onstop = () => {
    clearInterval(timer);
    close(microphone);
    if (running === recording) running = undefined;
    void keep(path, new Blob(parts, { type: recording.mimeType }));
  };
  return recording;
}

/** Records one voice note at a time; the microphone is open only while it runs. Every `stop` is answered by one end. */
export const recorder = {
  cachesFolder,

  authorize: async (): Promise<boolean> => (await permissions.request('MICROPHONE')) === 'granted',

  async prepare(path: string, settings: RecordingSettings): Promise<void> {
    next = { path, settings };
  },

  async start(): Promise<void> {
    if (!next) throw new Error('Nothing was prepared to record');
    const { path, settings } = next;
    const own = ++attempt;
    running?.stop();
    const audio = { sampleRate: settings.SampleRate, channelCount: settings.Channels };
    const microphone = await navigator.mediaDevices.getUserMedia({ audio });
    if (own !== attempt) return close(microphone);
    try {
      running = record(microphone, path, settings.AudioQuality);
    } catch (error) {
      close(microphone);
      throw error;
    }
  },

  async stop(): Promise<void> {
    attempt += 1;
    if (running) running.stop();
    else finishedListeners.emit({ status: 'ERROR', audioFileURL: '' });
  },

  onProgress: (listener: (progress: { currentTime: number }) => void): Subscription => progressListeners.add(listener),
  onFinished: (listener: (finished: FinishedRecording) => void): Subscription => finishedListeners.add(listener),
};
