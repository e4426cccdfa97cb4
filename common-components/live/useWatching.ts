import { useEffect, useLayoutEffect, useRef } from 'react';
import { currentTime } from 'platform/clock';
import { elapsedSince } from 'zelto-app-base/model/dates';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { addMonitor } from './monitors';

/** Least time between two attempts to watch a stream. */
const ATTEMPT_INTERVAL = 5 * TIME_SEC;

interface Watching {
  streamerId: string;
  /** Whether the stream is visible or audible in this view. */
  isOn: boolean;
  /** Whether the stream is available but not being watched yet. */
  canSubscribe: boolean;
  /** Whether to try again after a failure. A stream with another mode would be refused each time. */
  isExpected: boolean;
  /** Whether this view wants sound. */
  isHeard: boolean;
  setSound(isOn: boolean): void;
  subscribe(): void;
  close(): void;
}

/**
 * Watches a stream as long as a view needs it. If the view changes to another streamer, stops watching the previous
 * one.
 */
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
      lastAttempt.current = currentTime();
      if (isExpected) timer = setTimeout(attempt, ATTEMPT_INTERVAL);
      latest.current.subscribe();
    }
    const elapsed = elapsedSince(lastAttempt.current);
    if (elapsed < ATTEMPT_INTERVAL) timer = setTimeout(attempt, ATTEMPT_INTERVAL - elapsed);
    else attempt();
    return () => clearTimeout(timer);
  }, [streamerId, isOn, canSubscribe, isExpected]);
}
