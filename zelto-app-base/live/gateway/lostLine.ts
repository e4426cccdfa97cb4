import { subscription, type Subscription } from 'platform/subscription';
import { readProgress } from './statistics';

const INTERVAL = 1000;
/** How long a moving picture may stand still. Most interruptions are over sooner. */
const LONGEST_PAUSE = 5000;

/**
 * Calls `onLost` once when the line is gone: the browser gives the connection up, or pictures that were moving stand still.
 * After a change of networks the browser goes on calling the connection sound, so that only the pictures tell.
 */
export function watchLine(pc: RTCPeerConnection, onLost: () => void): Subscription {
  let progress: number | undefined;
  let pause = 0;

  async function look(): Promise<void> {
    const next = await readProgress(pc).catch(() => undefined);
    pause = next !== undefined && next === progress ? pause + INTERVAL : 0;
    progress = next;
    if (pause >= LONGEST_PAUSE) lose();
  }

  function lose(): void {
    if (life.signal.aborted) return;
    end();
    onLost();
  }

  const life = new AbortController();
  const timer = setInterval(() => void look(), INTERVAL);
  const end = subscription(() => {
    life.abort();
    clearInterval(timer);
  });
  pc.addEventListener('connectionstatechange', () => pc.connectionState === 'failed' && lose(), { signal: life.signal });
  return end;
}
