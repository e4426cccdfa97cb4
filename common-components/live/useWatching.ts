import { useEffect, useLayoutEffect, useRef } from 'react';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { addMonitor } from './monitors';

/** The shortest time from one attempt to watch a stream to the next. */
const ATTEMPT_INTERVAL = 5 * TIME_SEC;

interface Watching {
  streamerId: string;
  /** Whether there is anything to see or to hear of it here. */
  isOn: boolean;
  /** Whether the stream is there to be watched, and isn't yet. */
  canSubscribe: boolean;
  /** Whether it is worth trying again: a stream of another kind is refused each time. */
  isExpected: boolean;
  /** Whether the user is to hear it here. */
  isHeard: boolean;
  setSound(isOn: boolean): void;
  subscribe(): void;
  close(): void;
}

/** Watches a stream for as long as a view has a use for it. A view that turns to another streamer leaves the one before. */
export function useWatching(watching: Watching): void {
  const { streamerId, isOn, isHeard, canSubscribe, isExpected } = watching;
  const latest = useRef(watching);
  const lastAttempt = useRef(-Infinity);
  useLayoutEffect(() => {
    latest.current = watching;
  });

  useEffect(() => {
    if (!isOn) return undefined;
    const { setSound, close } = latest.current;
    const leave = addMonitor(streamerId, { isHeard, setSound, close });
    return () => {
      lastAttempt.current = -Infinity;
      leave();
    };
  }, [streamerId, isOn, isHeard]);

  useEffect(() => {
    if (!isOn || !canSubscribe) return undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    function attempt() {
      lastAttempt.current = Date.now();
      if (isExpected) timer = setTimeout(attempt, ATTEMPT_INTERVAL);
      latest.current.subscribe();
    }
    const elapsed = Date.now() - lastAttempt.current;
    // it is negative after the clock was set back
    if (elapsed >= 0 && elapsed < ATTEMPT_INTERVAL) timer = setTimeout(attempt, ATTEMPT_INTERVAL - elapsed);
    else attempt();
    return () => clearTimeout(timer);
  }, [streamerId, isOn, canSubscribe, isExpected]);
}
