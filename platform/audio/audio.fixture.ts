import { readFile } from 'platform/files/disk';
import { createPlayer, setSoundFolder, SystemSoundModule } from './index';
import { recorder } from './recorder';

declare global {
  var phoneAudio: {
    createPlayer: typeof createPlayer;
    readFile: typeof readFile;
    /** Returns the address of the note, and how long it was recorded, in seconds. */
    recordNote(name: string, milliseconds: number): Promise<{ address: string; seconds: number }>;
    /** How often the phone has taken the microphone away. */
    interruptions: number;
    /** Lengths reported while recording, in seconds. */
    progress: number[];
    /** Returns how many effects have played since the page was opened. */
    playClick(): number;
  };
}

async function recordNote(name: string, milliseconds: number) {
  const settings = { SampleRate: 22050, Channels: 1, AudioQuality: 'Low' } as const;
  const interrupted = () => void globalThis.phoneAudio.interruptions++;
  const recording = await recorder.prepare(`${recorder.folder}/${name}.aac`, settings, interrupted);
  recording.start((seconds) => progress.push(seconds));
  const startTime = performance.now();
  await new Promise((resolve) => setTimeout(resolve, milliseconds));
  const seconds = (performance.now() - startTime) / 1000;
  return { address: await recording.stop(), seconds };
}

/** A tenth of a second of silence, as a WAV file. */
function createSound(): string {
  const file = new DataView(new ArrayBuffer(44 + 800));
  const writeText = (offset: number, text: string) =>
    Array.from(text).forEach((letter, index) => file.setUint8(offset + index, letter.charCodeAt(0)));
  writeText(0, 'RIFF');
  file.setUint32(4, 36 + 800, true);
  writeText(8, 'WAVEfmt ');
  file.setUint32(16, 16, true);
  file.setUint16(20, 1, true);
  file.setUint16(22, 1, true);
  file.setUint32(24, 8000, true);
  file.setUint32(28, 8000, true);
  file.setUint16(32, 1, true);
  file.setUint16(34, 8, true);
  writeText(36, 'data');
  file.setUint32(40, 800, true);
  return URL.createObjectURL(new Blob([file]));
}

let heard = 0;
const start = AudioBufferSourceNode.prototype.start;
AudioBufferSourceNode.prototype.start = function (...when) {
  heard += 1;
  start.apply(this, when);
};

setSoundFolder({ './res/button_click.mp3': createSound() });
SystemSoundModule?.setup?.(['button_click.aiff']);

const progress: number[] = [];

globalThis.phoneAudio = {
  createPlayer,
  readFile,
  recordNote,
  interruptions: 0,
  progress,
  playClick() {
    SystemSoundModule?.playSound?.({ fileName: 'button_click.aiff', isAlert: false });
    return heard;
  },
};
