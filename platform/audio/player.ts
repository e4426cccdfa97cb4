import { isOnDisk, readFile } from 'platform/files/disk';
import { findSound, notePlayed } from './effects';

/** Base of the players of the app's own sound files; other players take their address whole. */
export const APP_SOUNDS = 'app-sounds';

/** One sound that can be paused. All times are in seconds. */
export interface Player {
  getDuration(): number;
  /** Plays on from the position, or as soon as the sound is loaded; `ended` tells whether it ran to its end. */
  play(ended?: (finished: boolean) => void): void;
  pause(): void;
  /** Pauses and goes back to the start. */
  stop(): void;
  release(): void;
  setVolume(volume: number): void;
  getCurrentTime(report: (seconds: number) => void): void;
}

/** Browsers read no file of our disk by its address: it gets one that has to be given back. */
async function findSource(address: string, base: string | undefined): Promise<string> {
  if (base !== undefined) return findSound(address) ?? address;
  if (!isOnDisk(address)) return address;
  const file = await readFile(address);
  if (!file) throw new Error(`There is no file ${address}`);
  return URL.createObjectURL(file);
}

const once = (target: EventTarget, event: string, signal: AbortSignal) =>
  new Promise((resolve) => target.addEventListener(event, resolve, { once: true, signal }));

/** Loads a sound; `loaded` is called once, unless the player was released before. */
export function createPlayer(address: string, base: string | undefined, loaded: (error?: Error) => void): Player {
  const audio = new Audio();
  // Phones play only what a touch has begun to load, and the sound itself may come long after the touch.
  audio.load();
  const life = new AbortController();
  const { signal } = life;
  let source: string | undefined;
  let isLoaded = false;
  let isPlaying = false;
  let onEnd: ((finished: boolean) => void) | undefined;

  function end(finished: boolean): void {
    const ended = onEnd;
    isPlaying = false;
    onEnd = undefined;
    ended?.(finished);
  }

  async function load(): Promise<void> {
    source = await findSource(address, base);
    if (signal.aborted) return releaseSource();
    const failed = once(audio, 'error', signal).then(() => {
      throw new Error(audio.error?.message || `${address} can't be played`);
    });
    const measured = once(audio, 'loadedmetadata', signal).then(async () => {
      if (audio.duration !== Infinity) return;
      // Recorded notes don't say how long they are; the browser knows once it has been at the end.
      audio.currentTime = Number.MAX_SAFE_INTEGER;
      await once(audio, 'seeked', signal);
      audio.currentTime = 0;
      await once(audio, 'seeked', signal);
    });
    audio.src = source;
    await Promise.race([failed, measured]);
    audio.addEventListener('ended', () => end(true), { signal });
    audio.addEventListener('error', () => end(false), { signal });
  }

  function releaseSource(): void {
    if (source?.startsWith('blob:')) URL.revokeObjectURL(source);
  }

  function start(): void {
    audio.play().catch((error: DOMException) => {
      // A pause that comes before the first sound isn't a failure.
      if (error.name !== 'AbortError') end(false);
    });
  }

  function pause(): void {
    isPlaying = false;
    audio.pause();
  }

  load().then(
    () => {
      if (signal.aborted) return;
      isLoaded = true;
      if (isPlaying) start();
      loaded();
    },
    (error: Error) => signal.aborted || loaded(error),
  );

  return {
    getDuration: () => audio.duration,
    play(ended) {
      notePlayed(address);
      onEnd = ended;
      isPlaying = true;
      if (isLoaded) start();
    },
    pause,
    stop() {
      pause();
      audio.currentTime = 0;
    },
    release() {
      life.abort();
      onEnd = undefined;
      pause();
      audio.removeAttribute('src');
      audio.load();
      releaseSource();
    },
    setVolume(volume) {
      audio.volume = volume;
    },
    getCurrentTime: (report) => report(audio.currentTime),
  };
}
