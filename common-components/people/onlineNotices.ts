import { Listeners } from 'platform/subscription';
import { TIME_MIN } from 'zelto-app-base/model/domain';

const MOST_WAITING = 5;
/** Somebody who comes and goes is told of once in so long. */
const LEAST_PAUSE = 10 * TIME_MIN;

/** Who has come online and is still to be shown, the next one first. All strips take from it. */
const waiting: string[] = [];
const noticeTimes = new Map<string, number>();
const listeners = new Listeners<[]>();

/** Somebody has come online. While enough others wait, nobody is told. */
export function notifyOnline({ id }: { id: string }): void {
  const now = Date.now();
  const isFull = waiting.length >= MOST_WAITING;
  if (!isFull && now - (noticeTimes.get(id) ?? 0) < LEAST_PAUSE) return;
  if (!isFull) {
    if (!waiting.includes(id)) waiting.push(id);
    noticeTimes.set(id, now);
  }
  // also those that have waited for want of a strip go on then
  listeners.emit();
}

export const onOnlineNotice = (listener: () => void) => listeners.add(listener);

export const firstOnline = (): string | undefined => waiting[0];

/** The first has been shown; gives the next one. */
export function nextOnline(): string | undefined {
  waiting.shift();
  return firstOnline();
}
