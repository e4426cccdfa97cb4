import { subscription, type Subscription } from 'platform/subscription';

const FIRST_WAIT = 1000;
const LONGEST_WAIT = 60_000;
/** In ms. After a stable connection of this length, the waiting time starts again from the minimum. */
const STEADY_AFTER = 10_000;
/** In ms. After sleeping this long, a phone may have lost the connection without an event. */
const ASLEEP_AFTER = 30_000;

/** Messages are objects with string values. Everything else is dropped. */
function readMessage(text: string): Record<string, string> | undefined {
  try {
    const fields = Object.entries(JSON.parse(text) as object);
    return Object.fromEntries(fields.filter((field): field is [string, string] => typeof field[1] === 'string'));
  } catch {
    return undefined;
  }
}

/**
 * Keeps a message stream open. Waits longer after each failure in a row, but reconnects immediately when the phone is
 * back online or in use. The parameter "reconnected" tells the service that messages may have been missed, even if the
 * first attempt failed. The header that browsers send for this exists only with their own reconnections, which don't
 * wait longer each time.
 */
export function openStream(
  address: string,
  receive: (data: Record<string, string>) => void,
  onReconnected?: () => void,
): Subscription {
  let source: EventSource | undefined;
  let wait = FIRST_WAIT;
  let hasTried = false;
  let openedAt = Infinity;
  let leftAt = Infinity;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function connect(): void {
    clearTimeout(timer);
    timer = undefined;
    openedAt = Infinity;
    source?.close();
    const isReconnection = hasTried;
    source = new EventSource(isReconnection ? `${address}&reconnected=1` : address);
    hasTried = true;
    source.onopen = () => {
      openedAt = Date.now();
      if (isReconnection) onReconnected?.();
    };
    source.onmessage = (event) => {
      const data = readMessage(event.data as string);
      if (data) receive(data);
    };
    source.onerror = () => {
      source?.close();
      if (Date.now() - openedAt >= STEADY_AFTER) wait = FIRST_WAIT;
      // random, otherwise all phones would return to a restarted service at the same moment
      timer = setTimeout(connect, wait * (0.5 + Math.random() / 2));
      wait = Math.min(wait * 2, LONGEST_WAIT);
    };
  }

  function hurry(): void {
    if (document.visibilityState === 'hidden') return;
    const hasSlept = Date.now() - leftAt >= ASLEEP_AFTER;
    leftAt = Infinity;
    if (timer === undefined && !hasSlept) return;
    wait = FIRST_WAIT;
    connect();
  }

  function follow(): void {
    if (document.visibilityState === 'hidden') leftAt = Date.now();
    else hurry();
  }

  connect();
  window.addEventListener('online', hurry);
  document.addEventListener('visibilitychange', follow);
  return subscription(() => {
    clearTimeout(timer);
    source?.close();
    window.removeEventListener('online', hurry);
    document.removeEventListener('visibilitychange', follow);
  });
}
