import type { SystemSoundModule as SoundModule } from 'native/SystemSoundModule';
import { whenIdle } from 'platform/idle';
import { phoneTest } from 'platform/phoneTest';

declare global {
  interface PhoneTest {
    audio?: {
      /** All sounds that were played, in order: names of effects and URLs of players. */
      played: string[];
    };
  }
}

/** The file name without folder and extension, since a browser may play another format than the requested one. */
const baseName = (file: string) => file.replace(/^.*\//, '').replace(/\.[^.]*$/, '');

let addresses = new Map<string, string>();

/** Sets the app's own sound files: their paths and the URLs from the bundler. */
export function setSoundFolder(files: Record<string, string>): void {
  addresses = new Map(Object.entries(files).map(([file, address]) => [baseName(file), address]));
}

/** The URL of one of the app's own sound files. The extension doesn't matter. */
export function findSound(fileName: string): string | undefined {
  return addresses.get(baseName(fileName));
}

export function notePlayed(sound: string): void {
  if (phoneTest) (phoneTest.audio ??= { played: [] }).played.push(sound);
}

const sounds = new Map<string, AudioBuffer>();
let fileNames: readonly string[] = [];
let context: AudioContext | undefined;

/** If a sound can't be loaded, tries again when the phone is online. */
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

function prepareSounds(): AudioContext {
  const prepared = new AudioContext();
  for (const fileName of fileNames) whenIdle(() => void load(fileName, prepared), Infinity);
  return prepared;
}

/** Browsers allow sound only after the first touch, and some open it only while handling a touch. */
function openSound(): void {
  context ??= prepareSounds();
  if (context.state !== 'running') void context.resume().catch(() => undefined);
}

export const SystemSoundModule: SoundModule | undefined = {
  setup(names) {
    if (!('AudioContext' in globalThis)) return;
    fileNames = names;
    // creating the context would delay the first tap
    whenIdle(() => void (context ??= prepareSounds()), Infinity);
    for (const event of ['pointerup', 'click', 'keydown']) {
      window.addEventListener(event, openSound, { capture: true, passive: true });
    }
  },
  playSound({ fileName }) {
    notePlayed(fileName);
    const sound = sounds.get(fileName);
    // in a suspended context, the sound would play much later, when the context resumes
    if (context?.state !== 'running' || !sound) return;
    const source = new AudioBufferSourceNode(context, { buffer: sound });
    source.connect(context.destination);
    source.start();
  },
};
