// Several pages of the app may be open, each with its own copy of the stored data. A page that returns to the front after
// another one reloads, unless that would interrupt something.
import { randomText } from './randomText';
import { subscription, type Subscription } from './subscription';

/** Storage key for the id of the page that came to the front last. */
const FRONT = 'front-page';

const page = randomText();
const holds = new Set<object>();

/**
 * Prevents the page from reloading when the user returns to it, for example during an upload or live stream. Remove the
 * subscription when that ends.
 */
export function holdPage(): Subscription {
  const hold = {};
  holds.add(hold);
  return subscription(() => holds.delete(hold));
}

export const isPageHeld = () => holds.size > 0;

function comeToFront(): void {
  if (document.visibilityState === 'hidden') return;
  try {
    // also missing if the user has cleared the storage meanwhile
    const isFirst = (localStorage.getItem(FRONT) ?? page) === page;
    if (!isFirst && !isPageHeld()) location.reload();
    else localStorage.setItem(FRONT, page);
  } catch {
    // storage is blocked, so pages have nothing in common
  }
}

export function startInFront(): void {
  try {
    if (document.visibilityState !== 'hidden') localStorage.setItem(FRONT, page);
  } catch {
    // see above
  }
  document.addEventListener('visibilitychange', comeToFront);
  // two windows side by side are both visible
  addEventListener('focus', comeToFront);
}
