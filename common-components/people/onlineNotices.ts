import { Listeners } from 'platform/subscription';
import { TIME_MIN } from 'zelto-app-base/model/domain';

const MOST_WAITING = 5;
/** Least time between two notices about the same person. */
const LEAST_PAUSE = 10 * TIME_MIN;

/** People who have come online and are waiting to be shown, next one first. Shared by all strips. */
const waiting: string[] = [];
const noticeTimes = new Map<string, number>();
const listeners = new Listeners<[]>();

/** Adds a person who has come online. Skipped while too many others are waiting. */
export function notifyOnline({ id }: { id: string }): void {
  const now = Date.now();
  const isFull = waiting.length >= MOST_WAITING;
  if (!isFull && now - (noticeTimes.get(id) ?? 0) < LEAST_PAUSE) return;
  if (!isFull) {
    if (!waiting.includes(id)) waiting.push(id);
    noticeTimes.set(id, now);
  }
  // also wakes up entries that were waiting for a strip
  listeners.emit();
}

export const onOnlineNotice = (listener: () => void) => listeners.add(listener);

export const firstOnline = (): string | undefined => waiting[0];

/** Removes the person just shown and returns the next one. */
export function nextOnline(): string | undefined {
  waiting.shift();
  return firstOnline();
}
