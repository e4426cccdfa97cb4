import { useEffect, useState } from 'react';
import { subscription, type Subscription } from './subscription';

interface Waiting {
  run(): void;
  /** When it runs on a busy page too, by the page's clock. */
  latest: number;
}

/** A page with less time than this until its next frame is still busy, in ms: it is scrolling through new rows, say. */
const SPARE_TIME = 8;
/** The longest that something waits for a busy page unless it says otherwise, in ms. */
const LONGEST_WAIT = 500;

/** How long nothing has scrolled when a scroll is over, in ms. */
const SCROLL_PAUSE = 80;

const waiting = new Set<Waiting>();
let request: number | undefined;

/** What goes by faster, in pixels per ms, can't be read. */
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
  // between the frames of a scroll there is time too, but what is made then may have gone by the next one
  const isScrolling = time - lastScroll.time <= SCROLL_PAUSE;
  const isIdle = deadline.timeRemaining() >= SPARE_TIME && !isScrolling;
  // what flies by has no need of anything, however long it takes
  if (isScrolling && lastScroll.isFast) return lookLater();
  for (const entry of Array.from(waiting)) {
    // what runs first may have used up the time for the others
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

/** Runs something once the page has nothing more urgent to do. All that wait share one look at the page. */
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

/** Whether the page has had a moment to spare since the component came. Rows that fly by in a fast scroll never see one. */
export function useSpareMoment(): boolean {
  const [hasCome, setCome] = useState(false);
  useEffect(() => whenIdle(() => setCome(true)), []);
  return hasCome;
}
