import { onAppState } from 'platform/system';

export interface StreamEvents {
  /** Called when the first frame is shown. */
  onReadyForDisplay?(): void;
  /** Called if the browser allows sound only after a touch. Until then, the stream plays without sound. */
  onSoundRefused?(): void;
  /** Called when the sound is playing. */
  onSoundPlay?(): void;
}

export interface StreamPlayer {
  /** Call this once to start, and after every change. */
  setMuted(muted: boolean): void;
  release(): void;
}

const TOUCHES = ['pointerup', 'click', 'keydown'];

/** Shows a live stream in an element until it is released. */
export function playStream(
  video: HTMLVideoElement,
  stream: MediaStream,
  events: { readonly current: StreamEvents },
): StreamPlayer {
  const life = new AbortController();
  const { signal } = life;
  let isMuted = true;
  let needsTouch = false;

  function start(): void {
    const isSilent = isMuted || needsTouch;
    video.muted = isSilent;
    const playing = video.play().then(() => {
      if (!isSilent && !signal.aborted) events.current.onSoundPlay?.();
    });
    playing.catch((failure: DOMException) => {
      if (signal.aborted || failure.name !== 'NotAllowedError' || needsTouch) return;
      needsTouch = true;
      if (isMuted) return;
      events.current.onSoundRefused?.();
      start();
    });
  }

  video.srcObject = stream;
  video.addEventListener('loadeddata', () => events.current.onReadyForDisplay?.(), { signal });
  for (const touch of TOUCHES) {
    const startWithSound = () => {
      if (!needsTouch) return;
      needsTouch = false;
      start();
    };
    document.addEventListener(touch, startWithSound, { capture: true, signal });
  }
  // phones pause it while the app is hidden
  const returns = onAppState((state) => state === 'active' && start());

  return {
    setMuted(muted) {
      isMuted = muted;
      start();
    },
    release() {
      life.abort();
      returns.remove();
      video.srcObject = null;
    },
  };
}
