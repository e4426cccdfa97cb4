// Several pages of the app may be open, each with its own copy of what is stored. The one in front stores its copy; a page
// that comes back to the front after another one loads anew, unless that would end something.
import { randomText } from './randomText';
import { subscription, type Subscription } from './subscription';

/** The name of the page that came to the front last. */
const FRONT = 'front-page';
/** Changes whenever a page stores something while another one is in front. */
const STORED_BEHIND = 'stored-behind';

const page = randomText();
const holds = new Set<object>();
/** In a blocked or full storage no page learns of another. */
let canTell = true;
let storedBehind: string | null = null;
/** Whether this page knows everything that is stored. */
let isCurrent = true;

const isHidden = () => document.visibilityState === 'hidden';

/** Also when the user has emptied the storage meanwhile. */
const isFrontPage = () => !canTell || (localStorage.getItem(FRONT) ?? page) === page;

/** Keeps the page from loading anew by itself when the user comes back to it: for an upload or live pictures, until they end. */
export function holdPage(): Subscription {
  const hold = {};
  holds.add(hold);
  return subscription(() => holds.delete(hold));
}

export const isPageHeld = () => holds.size > 0;

export const mayStore = () => isFrontPage() || isPageHeld();

/** Once another page has stored something since this one read it, the answer stays no. */
export function knowsWhatIsStored(): boolean {
  isCurrent &&= isFrontPage() && (!canTell || localStorage.getItem(STORED_BEHIND) === storedBehind);
  return isCurrent;
}

/** To be called before a page stores something that the page in front doesn't know. */
export function announceStoring(): void {
  if (!isFrontPage()) localStorage.setItem(STORED_BEHIND, randomText());
}

function catchUp(): void {
  if (!isPageHeld()) return location.reload();
  isCurrent = false;
  localStorage.setItem(FRONT, page);
}

/** To be called just before the page reads what is stored: until then the page before may still be writing. */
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
