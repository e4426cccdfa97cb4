// Several pages of the app may be open, each with its own copy of the stored data. Only the front page saves its copy.
// A page that returns to the front after another one reloads, unless that would interrupt something.
import { randomText } from './randomText';
import { subscription, type Subscription } from './subscription';

/** Storage key for the id of the page that came to the front last. */
const FRONT = 'front-page';
/** Storage key for a value that changes whenever a page saves something while another one is in front. */
const STORED_BEHIND = 'stored-behind';

const page = randomText();
const holds = new Set<object>();
/** False if storage is blocked or full, so that pages can't notify each other. */
let canTell = true;
let storedBehind: string | null = null;
/** Whether this page has the latest stored data. */
let isCurrent = true;

const isHidden = () => document.visibilityState === 'hidden';

/** Also true if the user has cleared the storage meanwhile. */
const isFrontPage = () => !canTell || (localStorage.getItem(FRONT) ?? page) === page;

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

export const mayStore = () => isFrontPage() || isPageHeld();

/** Stays false once another page has saved something since this page read the data. */
export function knowsWhatIsStored(): boolean {
  isCurrent &&= isFrontPage() && (!canTell || localStorage.getItem(STORED_BEHIND) === storedBehind);
  return isCurrent;
}

/** Call this before a page saves something that the front page doesn't know. */
export function announceStoring(): void {
  if (!isFrontPage()) localStorage.setItem(STORED_BEHIND, randomText());
}

function catchUp(): void {
  if (!isPageHeld()) return location.reload();
  isCurrent = false;
  localStorage.setItem(FRONT, page);
}

/** Call this just before the page reads the stored data, since the previous page may be writing until then. */
export function startInFront(): void {
  try {
    storedBehind = localStorage.getItem(STORED_BEHIND);
    if (!isHidden()) localStorage.setItem(FRONT, page);
  } catch {
    canTell = false;
  }
  document.addEventListener('visibilitychange', () => isHidden() || knowsWhatIsStored() || catchUp());
  // two windows side by side are both visible
  addEventListener('focus', () => isFrontPage() || catchUp());
}
