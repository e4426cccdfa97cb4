import { subscription, type Subscription } from './subscription';

/** A page with less time than this until its next frame is still busy, in ms: it is scrolling through new rows, say. */
const SPARE_TIME = 8;
/** The longest that something waits for a busy page, in ms. */
const LONGEST_WAIT = 500;

/** Runs something once the page has nothing more urgent to do. */
export function whenIdle(run: () => void): Subscription {
  if (typeof requestIdleCallback === 'undefined') {
    const timer = setTimeout(run, 1);
    return subscription(() => clearTimeout(timer));
  }
  const latest = performance.now() + LONGEST_WAIT;
  const wait = () => requestIdleCallback(check, { timeout: Math.max(1, latest - performance.now()) });
  function check(deadline: IdleDeadline) {
    if (performance.now() >= latest || deadline.timeRemaining() >= SPARE_TIME) run();
    else request = wait();
  }
  let request = wait();
  return subscription(() => cancelIdleCallback(request));
}
