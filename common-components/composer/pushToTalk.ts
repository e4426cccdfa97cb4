import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { recorder, type VoiceRecording } from 'platform/audio/recorder';
import { alert } from 'platform/dialogs';
import { trigger } from 'platform/haptics';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { commonAlertStrings, commonLabels } from 'zelto-app-base/strings/common';

export interface RecordedVoice {
  /** Of the file. */
  url: string;
  /** In ms. */
  duration: number;
}

/** What becomes of a note. After its start it is either recorded or cancelled, once. */
export interface VoiceCallbacks {
  onStartRecordVoice?(): void;
  onCancelRecordVoice?(): void;
  onRecordVoice?(voice: RecordedVoice): void;
}

export interface PushToTalkEvents extends VoiceCallbacks {
  /** Whether there are notes that have been started and not yet handed on. */
  onUse(isUsed: boolean): void;
  /** Its length so far, in ms. */
  onProgress(duration: number): void;
  /** Whether what the finger does is recorded now. */
  onRecording(isRecording: boolean): void;
}

/** A finger that is held for less only tapped, in ms. */
const START_DELAY = 500;
/** A note has to be longer. */
const LEAST_DURATION = 2 * TIME_SEC;

const SETTINGS = { SampleRate: 22050, Channels: 1, AudioQuality: 'Low' } as const;

type Capture =
  | { status: 'asking' }
  | { status: 'starting'; recording: VoiceRecording; timer: ReturnType<typeof setTimeout> }
  | { status: 'recording'; recording: VoiceRecording; startTime: number };

/** Each note gets a file of its own: one may still be on its way when the next is recorded. */
const nameFile = (id = 'voice') => `${recorder.folder}/${id}-${Date.now()}.aac`;

/** Records voice notes for as long as a finger is held, one at a time. */
export class PushToTalk {
  #capture: Capture | undefined;
  #events: PushToTalkEvents | undefined;
  #unfinished = 0;

  /** In place of whoever listened before. */
  listen(events: PushToTalkEvents): void {
    this.#events = events;
  }

  /** The finger comes down. `id` names the file. */
  async press(id?: string): Promise<void> {
    if (this.#capture) return this.cancel();
    const asking: Capture = { status: 'asking' };
    this.#capture = asking;
    const isOver = () => this.#capture !== asking;
    const isAllowed = await recorder.authorize();
    if (isOver()) return;
    if (!isAllowed) return this.#forget();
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

  /** The finger goes up: what was recorded is a note, unless it was too short for one. */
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
    this.#finish(url ? { url, duration } : undefined);
  }

  /** Drops what is being recorded. */
  cancel(): void {
    if (this.#capture?.status === 'recording') SoundPlayer.playPttCancel();
    this.#end();
  }

  /** Ends without a note, and without a word if none was begun. */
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
