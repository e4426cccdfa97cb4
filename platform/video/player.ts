import { isOnDisk, readFile } from 'platform/files';
import { canReach, onConnection } from 'platform/network';
import { subscription, type Subscription } from 'platform/subscription';
import { appState, onAppState } from 'platform/system';

/** All times are in seconds. */
export interface VideoEvents {
  /** Called when the length is known. It is 0 for videos without a length. */
  onLoad?(event: { duration: number }): void;
  /** Called when the first frame is loaded. */
  onReadyForDisplay?(): void;
  /** Called for each second of the video, and when the player is released. */
  onProgress?(event: { currentTime: number; playableDuration: number }): void;
  onEnd?(): void;
  onError?(event: { error: { code: number } }): void;
  onBuffer?(event: { isBuffering: boolean }): void;
  /** Called if the browser allows sound only after a touch. The video continues without sound. */
  onSoundRefused?(): void;
  /**
   * Called if the phone has stopped the video or doesn't let it start, for example to save power. It needs a touch to
   * continue.
   */
  onHalt?(): void;
}

const ERROR_UNKNOWN = -11800;
const ERROR_UNREACHABLE = -1100;
const ERROR_UNKNOWN_FORMAT = -11828;

/** The position up to which it can play without waiting. */
function bufferedEnd({ buffered, currentTime }: HTMLVideoElement): number {
  for (let index = 0; index < buffered.length; index += 1) {
    if (buffered.start(index) <= currentTime && currentTime <= buffered.end(index)) return buffered.end(index);
  }
  return currentTime;
}

/** Without a poster, iPhones show nothing before a video plays, unless the URL contains a position. */
const FIRST_PICTURE = '#t=0.001';

/** In ms. After a seek, videos usually continue so soon that a loading state would only flash. */
const UNNOTICED_WAIT = 200;

/**
 * In ms. Browsers pause a hidden page's videos, some of them before they report that it is hidden. That isn't a halt.
 */
const TIME_TO_HIDE = 300;

/** How long to wait before loading an interrupted video again, in ms. Doubles with each failure in a row. */
const FIRST_RETRY_PAUSE = 3000;
const LONGEST_RETRY_PAUSE = 60_000;

interface Wishes {
  muted: boolean;
  paused: boolean;
  /** Whether it continues while the app isn't visible. */
  playInBackground: boolean;
}

export interface VideoPlayer {
  /** Call this once to start, and after every change. */
  follow(wishes: Wishes): void;
  seek(seconds: number): void;
  release(): void;
}

/** Plays a URL in an element until it is released. */
export function playVideo(element: HTMLVideoElement, uri: string, events: { readonly current: VideoEvents }): VideoPlayer {
  const life = new AbortController();
  const { signal } = life;
  const on = (event: keyof HTMLMediaElementEventMap, run: () => void) => element.addEventListener(event, run, { signal });
  const endWithLife = (end: Subscription) => signal.addEventListener('abort', () => end());
  let wishes: Wishes = { muted: true, paused: true, playInBackground: false };
  let isLoaded = false;
  let objectUrl: string | undefined;
  let soughtNext: number | undefined;
  let reportedSecond = 0;
  let waiting: ReturnType<typeof setTimeout> | undefined;
  let retryPause = FIRST_RETRY_PAUSE;

  const isToPlay = () => !wishes.paused && !element.ended && (wishes.playInBackground || appState() !== 'background');

  function start(): void {
    element.play().catch((error: DOMException) => {
      // failures have their own event, and an earlier pause isn't a failure
      if (signal.aborted || error.name !== 'NotAllowedError' || !isToPlay()) return;
      if (element.muted) events.current.onHalt?.();
      else startMuted();
    });
  }

  function startMuted(): void {
    element.muted = true;
    events.current.onSoundRefused?.();
    start();
  }

  function startOrPause(): void {
    if (!isToPlay()) element.pause();
    else if (element.paused) start();
  }

  function reportProgress(): void {
    events.current.onProgress?.({ currentTime: element.currentTime, playableDuration: bufferedEnd(element) });
  }

  async function findErrorCode(): Promise<number> {
    const code = element.error?.code;
    if (code === MediaError.MEDIA_ERR_NETWORK || navigator.onLine === false) return ERROR_UNREACHABLE;
    if (code !== MediaError.MEDIA_ERR_SRC_NOT_SUPPORTED) return ERROR_UNKNOWN;
    // if the server can't be reached, browsers report an unknown format
    const isAvailable = !isLoaded && (isOnDisk(uri) || (await canReach(uri, signal)));
    return isAvailable ? ERROR_UNKNOWN_FORMAT : ERROR_UNREACHABLE;
  }

  /** Continues at the same position when the phone is back online. With a weak signal, it may not notice any change. */
  function repeatWithConnection(isUnreachable: boolean): void {
    const { currentTime } = element;
    const repeat = () => {
      end();
      element.load();
      element.currentTime = currentTime;
      startOrPause();
    };
    const changes = onConnection(({ connected }) => connected && repeat());
    const timer = isUnreachable ? setTimeout(repeat, retryPause) : undefined;
    retryPause = Math.min(2 * retryPause, LONGEST_RETRY_PAUSE);
    const end = subscription(() => {
      changes.remove();
      clearTimeout(timer);
    });
    endWithLife(end);
  }

  on('loadedmetadata', () => {
    if (isLoaded) return;
    isLoaded = true;
    events.current.onLoad?.({ duration: Number.isFinite(element.duration) ? element.duration : 0 });
  });
  on('loadeddata', () => {
    if (element.videoWidth) return events.current.onReadyForDisplay?.();
    // some browsers can only play the sound of this format; stop it
    element.pause();
    events.current.onError?.({ error: { code: ERROR_UNKNOWN_FORMAT } });
  });
  on('waiting', () => {
    clearTimeout(waiting);
    waiting = setTimeout(() => events.current.onBuffer?.({ isBuffering: true }), UNNOTICED_WAIT);
  });
  on('canplay', () => {
    clearTimeout(waiting);
    retryPause = FIRST_RETRY_PAUSE;
    events.current.onBuffer?.({ isBuffering: false });
  });
  on('timeupdate', () => {
    const second = Math.floor(element.currentTime);
    if (second === reportedSecond) return;
    reportedSecond = second;
    reportProgress();
  });
  on('seeked', () => {
    if (soughtNext !== undefined) element.currentTime = soughtNext;
    soughtNext = undefined;
  });
  on('pause', () => {
    if (!isToPlay()) return;
    const timer = setTimeout(() => {
      if (isToPlay() && element.paused && !element.error) events.current.onHalt?.();
    }, TIME_TO_HIDE);
    endWithLife(subscription(() => clearTimeout(timer)));
  });
  on('ended', () => events.current.onEnd?.());
  on('error', async () => {
    const code = await findErrorCode();
    if (signal.aborted) return;
    events.current.onError?.({ error: { code } });
    repeatWithConnection(code === ERROR_UNREACHABLE);
  });
  endWithLife(onAppState(startOrPause));

  function open(address: string): void {
    element.src = element.poster || address.includes('#') ? address : address + FIRST_PICTURE;
  }

  async function openFromDisk(): Promise<void> {
    const file = await readFile(uri).catch(() => undefined);
    if (signal.aborted) return;
    if (!file) return events.current.onError?.({ error: { code: ERROR_UNREACHABLE } });
    objectUrl = URL.createObjectURL(file);
    open(objectUrl);
    startOrPause();
  }

  if (isOnDisk(uri)) void openFromDisk();
  else open(uri);

  return {
    follow(next) {
      // if sound needs a touch, the browser pauses the video here, and it is restarted without sound below
      if (next.muted !== wishes.muted) element.muted = next.muted;
      wishes = next;
      if (element.src) startOrPause();
    },
    seek(seconds) {
      // a slider requests more positions than can be drawn, so finish the current seek and then use the latest position
      if (element.seeking) soughtNext = seconds;
      else element.currentTime = seconds;
    },
    release() {
      if (isLoaded && !element.ended) reportProgress();
      life.abort();
      clearTimeout(waiting);
      if (objectUrl) URL.revokeObjectURL(objectUrl);
    },
  };
}
