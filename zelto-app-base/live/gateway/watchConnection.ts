import { subscription, type Subscription } from 'platform/subscription';
import { readProgress } from './statistics';

const INTERVAL = 1000;
/** Shorter interval until the first video frame has arrived, in ms. */
const FIRST_INTERVAL = 100;
/** How long the video may stand still, in ms. Most interruptions are shorter. */
const LONGEST_PAUSE = 5000;

interface ConnectionEvents {
  /** The first video frame has arrived. */
  onPicture(): void;
  /** The connection is lost: the browser has closed it, or the video stands still. */
  onLost(): void;
}

/**
 * Calls each callback at most once. Also watches the video frames, because after a change of networks the browser may
 * still report the connection as connected.
 */
export function watchConnection(pc: RTCPeerConnection, { onPicture, onLost }: ConnectionEvents): Subscription {
  let progress: number | undefined;
  let pause = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function check(): Promise<void> {
    const next = await readProgress(pc).catch(() => undefined);
    if (life.signal.aborted) return;
    const isFirst = next !== undefined && progress === undefined;
    pause = next !== undefined && next === progress ? pause + INTERVAL : 0;
    progress = next ?? progress;
    if (isFirst) onPicture();
    if (pause >= LONGEST_PAUSE) reportLoss();
    else schedule();
  }

  function schedule(): void {
    if (life.signal.aborted) return;
    const isAwaited = progress === undefined && pc.connectionState === 'connected';
    clearTimeout(timer);
    timer = setTimeout(() => void check(), isAwaited ? FIRST_INTERVAL : INTERVAL);
  }

  function reportLoss(): void {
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
    if (pc.connectionState === 'failed') reportLoss();
    else schedule();
  }
  pc.addEventListener('connectionstatechange', followState, { signal: life.signal });
  schedule();
  return end;
}
