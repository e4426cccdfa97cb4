import { useEffect, useState } from 'react';
import { subscription, type Subscription } from './subscription';

interface Waiting {
  run(): void;
  /** When it runs even if the page is busy, by the page's clock. */
  latest: number;
}

/** A page with less time than this until the next frame is busy, for example with scrolling, in ms. */
const SPARE_TIME = 8;
/** Default for how long a callback waits if the page is busy, in ms. */
const LONGEST_WAIT = 500;

/** A scroll has ended if nothing has moved for this time, in ms. */
const SCROLL_PAUSE = 80;

const waiting = new Set<Waiting>();
let request: number | undefined;

/** Content that scrolls faster can't be read, in pixels per ms. */
export const READING_SPEED = 1.5;

let lastScroll = { time: -Infinity, offset: 0, isFast: false };
function noteScroll({ target }: Event): void {
  const time = performance.now();
  const offset = target instanceof Element ? target.scrollTop : 0;
  const isFast = Math.abs(offset - lastScroll.offset) > READING_SPEED * (time - lastScroll.time);
  lastScroll = { time, offset, isFast };
}
globalThis.document?.addEventListener('scroll', noteScroll, { capture: true, passive: true });

function look(deadline: IdleDeadline): void {
  request = undefined;
  const time = performance.now();
  // there is idle time between the frames of a scroll too, but new content may be off the screen by the next frame
  const isScrolling = time - lastScroll.time <= SCROLL_PAUSE;
  const isIdle = deadline.timeRemaining() >= SPARE_TIME && !isScrolling;
  // during a fast scroll nothing runs, however long it takes
  if (isScrolling && lastScroll.isFast) return lookLater();
  for (const entry of Array.from(waiting)) {
    // earlier callbacks may have used up the idle time
    const isDue = entry.latest <= time || (isIdle && deadline.timeRemaining() >= SPARE_TIME);
    if (!isDue) continue;
    waiting.delete(entry);
    entry.run();
  }
  lookLater();
}

function lookLater(): void {
  if (waiting.size) request ??= requestIdleCallback(look, { timeout: LONGEST_WAIT });
}

/** Calls `run` when the page is idle. All waiting callbacks share a single browser callback. */
export function whenIdle(run: () => void, longestWait = LONGEST_WAIT): Subscription {
  if (typeof requestIdleCallback === 'undefined') {
    const timer = setTimeout(run, 1);
    return subscription(() => clearTimeout(timer));
  }
  const entry = { run, latest: performance.now() + longestWait };
  waiting.add(entry);
  lookLater();
  return subscription(() => waiting.delete(entry));
}

/**
 * Whether the page has been idle since the component was mounted. Stays false for rows that only appear during a fast
 * scroll.
 */
export function useSpareMoment(): boolean {
  const [hasCome, setCome] = useState(false);
  useEffect(() => whenIdle(() => setCome(true)), []);
  return hasCome;
}
