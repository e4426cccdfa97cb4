import { isOnDisk, readFile } from 'platform/files/disk';
import { findSound, notePlayed } from './effects';

/** The `base` for players of the app's own sounds. All others have a complete URL. */
export const APP_SOUNDS = 'app-sounds';

/** A sound that can be paused. All times are in seconds. */
export interface Player {
  getDuration(): number;
  /**
   * Plays from the current position, or as soon as the sound is loaded. `ended` is called with whether it reached its
   * end, and `interrupted` if the phone pauses it, for example for a call.
   */
  play(ended?: (finished: boolean) => void, interrupted?: () => void): void;
  pause(): void;
  /** Pauses and goes back to the start. */
  stop(): void;
  release(): void;
  setVolume(volume: number): void;
  getCurrentTime(report: (seconds: number) => void): void;
}

/** Browsers can't read our stored files by path, so these get an object URL, which has to be revoked. */
async function findSource(address: string, base: string | undefined): Promise<string> {
  if (base !== undefined) return findSound(address) ?? address;
  if (!isOnDisk(address)) return address;
  const file = await readFile(address);
  if (!file) throw new Error(`There is no file ${address}`);
  return URL.createObjectURL(file);
}

const once = (target: EventTarget, event: string, signal: AbortSignal) =>
  new Promise((resolve) => target.addEventListener(event, resolve, { once: true, signal }));

/** Loads a sound. `loaded` is called once, unless the player is released before. */
export function createPlayer(address: string, base: string | undefined, loaded: (error?: Error) => void): Player {
  const audio = new Audio();
  // phones only play sounds that started loading during a touch, and the URL may be known only later
  audio.load();
  const life = new AbortController();
  const { signal } = life;
  let source: string | undefined;
  let isLoaded = false;
  let isPlaying = false;
  let onEnd: ((finished: boolean) => void) | undefined;
  let onInterruption: (() => void) | undefined;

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
      // recorded notes don't contain their length; the browser knows it after seeking to the end
      audio.currentTime = Number.MAX_SAFE_INTEGER;
      await once(audio, 'seeked', signal);
      audio.currentTime = 0;
      await once(audio, 'seeked', signal);
    });
    audio.src = source;
    await Promise.race([failed, measured]);
    audio.addEventListener('ended', () => end(true), { signal });
    audio.addEventListener('error', () => end(false), { signal });
    // sent late, when it may already play again
    audio.addEventListener('pause', () => isPlaying && audio.paused && !audio.ended && onInterruption?.(), { signal });
  }

  function releaseSource(): void {
    if (source?.startsWith('blob:')) URL.revokeObjectURL(source);
  }

  function start(): void {
    audio.play().catch((error: DOMException) => {
      // a pause before the sound starts isn't a failure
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
    play(ended, interrupted) {
      notePlayed(address);
      onEnd = ended;
      onInterruption = interrupted;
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
