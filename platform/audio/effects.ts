import type { SystemSoundModule as SoundModule } from 'native/SystemSoundModule';
import { phoneTest } from 'platform/phoneTest';

declare global {
  interface PhoneTest {
    audio?: {
      /** Everything asked to sound, in order: names of effects and addresses of players. */
      played: string[];
    };
  }
}

/** The file's name without folder and ending: a browser may play another format than the one asked for. */
const baseName = (file: string) => file.replace(/^.*\//, '').replace(/\.[^.]*$/, '');

let addresses = new Map<string, string>();

/** Tells where the app's own sound files are: a record from their paths to the addresses the bundler gave them. */
export function setSoundFolder(files: Record<string, string>): void {
  addresses = new Map(Object.entries(files).map(([file, address]) => [baseName(file), address]));
}

/** The address of one of the app's own sound files, whatever ending the name has. */
export function findSound(fileName: string): string | undefined {
  return addresses.get(baseName(fileName));
}

export function notePlayed(sound: string): void {
  if (phoneTest) (phoneTest.audio ??= { played: [] }).played.push(sound);
}

const sounds = new Map<string, AudioBuffer>();
let fileNames: readonly string[] = [];
let context: AudioContext | undefined;

/** A sound that can't be had comes with the next connection. */
async function load(fileName: string, target: AudioContext): Promise<void> {
  const address = findSound(fileName);
  if (!address) return;
  try {
    const file = await fetch(address);
    sounds.set(fileName, await target.decodeAudioData(await file.arrayBuffer()));
  } catch {
    addEventListener('online', () => void load(fileName, target), { once: true });
  }
}

/** Nothing may sound before the first touch, and some phones open sound only while a touch is handled. */
function openSound(): void {
  if (!context) {
    const opened = new AudioContext();
    context = opened;
    for (const fileName of fileNames) void load(fileName, opened);
  }
  if (context.state !== 'running') void context.resume().catch(() => undefined);
}

export const SystemSoundModule: SoundModule | undefined = {
  setup(names) {
    if (!('AudioContext' in globalThis)) return;
    fileNames = names;
    for (const event of ['pointerup', 'click', 'keydown']) {
      window.addEventListener(event, openSound, { capture: true, passive: true });
    }
  },
  playSound({ fileName }) {
    notePlayed(fileName);
    const sound = sounds.get(fileName);
    // A sound for a context that sleeps would come out much later, when it wakes.
    if (context?.state !== 'running' || !sound) return;
    const source = new AudioBufferSourceNode(context, { buffer: sound });
    source.connect(context.destination);
    source.start();
  },
};
