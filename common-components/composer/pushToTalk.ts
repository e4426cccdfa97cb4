import { runOperation } from 'common-components/registries';
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { recorder, type VoiceRecording } from 'platform/audio/recorder';
import { alert } from 'platform/dialogs';
import { trigger } from 'platform/haptics';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { sentences } from 'zelto-app-base/strings/app';
import { commonAlertStrings, commonLabels } from 'zelto-app-base/strings/common';

export interface RecordedVoice {
  /** Path of the file. */
  url: string;
  /** In ms. */
  duration: number;
}

/** Callbacks for a voice note. After the start, exactly one of the other two is called. */
export interface VoiceCallbacks {
  onStartRecordVoice?(): void;
  onCancelRecordVoice?(): void;
  onRecordVoice?(voice: RecordedVoice): void;
}

interface PushToTalkEvents extends VoiceCallbacks {
  /** Whether any started note has not been passed on yet. */
  onUse(isUsed: boolean): void;
  /** Duration so far, in ms. */
  onProgress(duration: number): void;
  /** Whether recording is in progress. */
  onRecording(isRecording: boolean): void;
}

/** Holding for less time counts as a tap, in ms. */
const START_DELAY = 500;
/** A shorter recording is dropped. */
const LEAST_DURATION = 2 * TIME_SEC;

const SETTINGS = { SampleRate: 22050, Channels: 1, AudioQuality: 'Low' } as const;

type Capture =
  | { status: 'asking' }
  | { status: 'starting'; recording: VoiceRecording; timer: ReturnType<typeof setTimeout> }
  | { status: 'recording'; recording: VoiceRecording; startTime: number };

/** Each note has its own file, because one may still be in use when the next is recorded. */
const nameFile = (id = 'voice') => `${recorder.folder}/${id}-${Date.now()}.aac`;

/** Records voice notes while a finger is held down, one at a time. */
export class PushToTalk {
  #capture: Capture | undefined;
  #events: PushToTalkEvents | undefined;
  #unfinished = 0;

  /** Replaces the previous listener. */
  listen(events: PushToTalkEvents): void {
    this.#events = events;
  }

  /** Called when the finger touches the button. `id` becomes part of the file name. */
  async press(id?: string): Promise<void> {
    if (this.#capture) return this.cancel();
    const asking: Capture = { status: 'asking' };
    this.#capture = asking;
    const isOver = () => this.#capture !== asking;
    const isAllowed = await recorder.authorize();
    if (isOver()) return;
    if (!isAllowed) return this.#forget();
    // the microphone would record these too
    SoundPlayer.pauseVoice();
    runOperation('setActivePlayer', null);
    trigger('notificationSuccess', { enableVibrateFallback: true, ignoreAndroidSystemSettings: false });
    SoundPlayer.playPttStart();
    const recording = await recorder.prepare(nameFile(id), SETTINGS, () => this.cancel()).catch(() => undefined);
    if (isOver()) return recording?.discard();
    if (!recording) return this.#forget();
    this.#capture = { status: 'starting', recording, timer: setTimeout(() => this.#begin(recording), START_DELAY) };
    this.#unfinished += 1;
    this.#events?.onUse(true);
    this.#events?.onStartRecordVoice?.();
  }

  #finish(voice?: RecordedVoice) {
    if (voice) this.#events?.onRecordVoice?.(voice);
    else this.#events?.onCancelRecordVoice?.();
    this.#unfinished -= 1;
    if (!this.#unfinished) this.#events?.onUse(false);
  }

  #forget() {
    this.#capture = undefined;
  }

  #begin(recording: VoiceRecording) {
    this.#capture = { status: 'recording', recording, startTime: Date.now() };
    this.#events?.onRecording(true);
    try {
      recording.start((seconds) => this.#events?.onProgress(seconds * 1000));
    } catch {
      this.cancel();
    }
  }

  /** Called when the finger is lifted. Saves the recording unless it is too short. */
  async release(): Promise<void> {
    const capture = this.#capture;
    if (capture?.status !== 'recording') return this.#end();
    const duration = Date.now() - capture.startTime;
    if (duration <= LEAST_DURATION) {
      alert({ ...commonAlertStrings.recordPtt, buttons: [{ text: commonLabels.close }] });
      return this.#end();
    }
    this.#forget();
    this.#events?.onRecording(false);
    const url = await capture.recording.stop().catch(() => undefined);
    if (url) SoundPlayer.playPttStop();
    else alert({ title: commonLabels.inform, message: sentences.notDone, buttons: [{ text: commonLabels.close }] });
    this.#finish(url ? { url, duration } : undefined);
  }

  /** Drops the current recording. */
  cancel(): void {
    if (this.#capture?.status === 'recording') SoundPlayer.playPttCancel();
    this.#end();
  }

  /** Ends without a note. Calls back only if recording had started. */
  #end() {
    const capture = this.#capture;
    this.#forget();
    if (!capture || capture.status === 'asking') return;
    if (capture.status === 'starting') clearTimeout(capture.timer);
    else this.#events?.onRecording(false);
    capture.recording.discard();
    this.#finish();
  }
}
