import { subscription, type Subscription } from './subscription';

/** The longest that something waits for a busy page, in ms. */
const LONGEST_WAIT = 500;

/** Runs something once the page has nothing more urgent to do, such as drawing the rows of a list that flies by. */
export function whenIdle(run: () => void): Subscription {
  if (typeof requestIdleCallback === 'undefined') {
    const timer = setTimeout(run, 1);
    return subscription(() => clearTimeout(timer));
  }
  const request = requestIdleCallback(run, { timeout: LONGEST_WAIT });
  return subscription(() => cancelIdleCallback(request));
}
