import { subscription, type Subscription } from 'platform/subscription';
import { readProgress } from './statistics';

const INTERVAL = 1000;
/** While somebody waits for the first picture over a line that is up. */
const FIRST_INTERVAL = 100;
/** How long a moving picture may stand still. Most interruptions are over sooner. */
const LONGEST_PAUSE = 5000;

interface LineEvents {
  /** The first picture has got through. */
  onPicture(): void;
  /** The line is gone: the browser gives the connection up, or pictures that were moving stand still. */
  onLost(): void;
}

/**
 * Calls each of the events once. After a change of networks the browser goes on calling the connection sound, so that only
 * the pictures tell.
 */
export function watchLine(pc: RTCPeerConnection, { onPicture, onLost }: LineEvents): Subscription {
  let progress: number | undefined;
  let pause = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function look(): Promise<void> {
    const next = await readProgress(pc).catch(() => undefined);
    if (life.signal.aborted) return;
    const isFirst = next !== undefined && progress === undefined;
    pause = next !== undefined && next === progress ? pause + INTERVAL : 0;
    progress = next ?? progress;
    if (isFirst) onPicture();
    if (pause >= LONGEST_PAUSE) lose();
    else schedule();
  }

  function schedule(): void {
    if (life.signal.aborted) return;
    const isAwaited = progress === undefined && pc.connectionState === 'connected';
    clearTimeout(timer);
    timer = setTimeout(() => void look(), isAwaited ? FIRST_INTERVAL : INTERVAL);
  }

  function lose(): void {
    if (life.signal.aborted) return;
    end();
    onLost();
  }

  const life = new AbortController();
  const end = subscription(() => {
    life.abort();
    clearTimeout(timer);
  });
  function followState(): void {
    if (pc.connectionState === 'failed') lose();
    else schedule();
  }
  pc.addEventListener('connectionstatechange', followState, { signal: life.signal });
  schedule();
  return end;
}
