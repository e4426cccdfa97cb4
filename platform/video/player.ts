import { isOnDisk, readFile } from 'platform/files';
import { onConnection } from 'platform/network';
import { subscription, type Subscription } from 'platform/subscription';
import { appState, onAppState } from 'platform/system';

/** All times are in seconds. */
export interface VideoEvents {
  /** The length is known; it is 0 for a video that doesn't tell. */
  onLoad?(event: { duration: number }): void;
  /** The first picture is there. */
  onReadyForDisplay?(): void;
  /** Once for each second of the video that is reached, and when the player goes. */
  onProgress?(event: { currentTime: number; playableDuration: number }): void;
  onEnd?(): void;
  onError?(event: { error: { code: number } }): void;
  onBuffer?(event: { isBuffering: boolean }): void;
  /** Sound needs a touch first: the video plays on without it. */
  onSoundRefused?(): void;
  /** The phone has stopped the video or keeps it from starting, as it does to save power. It waits for a touch. */
  onHalt?(): void;
}

const ERROR_UNKNOWN = -11800;
const ERROR_UNREACHABLE = -1100;
const ERROR_UNKNOWN_FORMAT = -11828;

function codeOf(error: MediaError | null): number {
  // an address that can't be reached at all is told as an unknown format
  if (error?.code === MediaError.MEDIA_ERR_NETWORK || navigator.onLine === false) return ERROR_UNREACHABLE;
  return error?.code === MediaError.MEDIA_ERR_SRC_NOT_SUPPORTED ? ERROR_UNKNOWN_FORMAT : ERROR_UNKNOWN;
}

/** Up to where it can play on from its position without waiting. */
function bufferedEnd({ buffered, currentTime }: HTMLVideoElement): number {
  for (let index = 0; index < buffered.length; index += 1) {
    if (buffered.start(index) <= currentTime && currentTime <= buffered.end(index)) return buffered.end(index);
  }
  return currentTime;
}

/** Without a cover iPhones show nothing before a video plays, unless they are sent to a picture of it. */
const FIRST_PICTURE = '#t=0.001';

/** After a seek a video mostly goes on sooner than anybody wants to be told that it loads; in ms. */
const UNNOTICED_WAIT = 200;

/** Browsers pause a page that is put away, some of them before the page is told: that is no halt. */
const TIME_TO_HIDE = 300;

interface Wishes {
  muted: boolean;
  paused: boolean;
  /** Whether it goes on while the app isn't seen. */
  playInBackground: boolean;
}

export interface VideoPlayer {
  /** To be called once to begin, and at every change. */
  follow(wishes: Wishes): void;
  seek(seconds: number): void;
  release(): void;
}

/** Plays one address in an element until it is released. */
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

  const isToPlay = () => !wishes.paused && !element.ended && (wishes.playInBackground || appState() !== 'background');

  function start(): void {
    element.play().catch((error: DOMException) => {
      // a failure is told by its own event, and a pause that came first is none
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

  /** Goes on from where it broke off as soon as there is a connection again. */
  function repeatWithConnection(): void {
    const { currentTime } = element;
    const changes = onConnection(({ connected }) => {
      if (!connected) return;
      changes.remove();
      element.load();
      element.currentTime = currentTime;
      startOrPause();
    });
    endWithLife(changes);
  }

  on('loadedmetadata', () => {
    if (isLoaded) return;
    isLoaded = true;
    events.current.onLoad?.({ duration: Number.isFinite(element.duration) ? element.duration : 0 });
  });
  on('loadeddata', () => {
    if (element.videoWidth) return events.current.onReadyForDisplay?.();
    // the sound would go on alone where a browser knows only the format of that
    element.pause();
    events.current.onError?.({ error: { code: ERROR_UNKNOWN_FORMAT } });
  });
  on('waiting', () => {
    clearTimeout(waiting);
    waiting = setTimeout(() => events.current.onBuffer?.({ isBuffering: true }), UNNOTICED_WAIT);
  });
  on('canplay', () => {
    clearTimeout(waiting);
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
      if (isToPlay() && element.paused) events.current.onHalt?.();
    }, TIME_TO_HIDE);
    endWithLife(subscription(() => clearTimeout(timer)));
  });
  on('ended', () => events.current.onEnd?.());
  on('error', () => {
    events.current.onError?.({ error: { code: codeOf(element.error) } });
    repeatWithConnection();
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
      // one that begins to sound without a touch is stopped by the browser, and started again without sound below
      if (next.muted !== wishes.muted) element.muted = next.muted;
      wishes = next;
      if (element.src) startOrPause();
    },
    seek(seconds) {
      // a finger on a slider asks for more places than can be drawn: the one under way is, and then the latest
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
