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
let context: AudioContext | undefined;

/** Decoding needs no permission to sound, and so runs before the first touch. */
async function prepare(fileName: string): Promise<void> {
  const address = findSound(fileName);
  if (!address) return;
  const file = await fetch(address);
  sounds.set(fileName, await new OfflineAudioContext(1, 1, 44_100).decodeAudioData(await file.arrayBuffer()));
}

/** Browsers stay silent until the first touch, and some phones open sound only while a touch is handled. */
function openSound(): void {
  context ??= new AudioContext();
  if (context.state !== 'running') void context.resume().catch(() => undefined);
}

function listenForTouch(): void {
  for (const event of ['pointerup', 'click', 'keydown']) {
    window.addEventListener(event, openSound, { capture: true, passive: true });
  }
}

export const SystemSoundModule: SoundModule | undefined = {
  setup(fileNames) {
    if (!('AudioContext' in globalThis)) return;
    listenForTouch();
    for (const fileName of fileNames) void prepare(fileName).catch(() => undefined);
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
