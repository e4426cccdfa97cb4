import { whenIdle } from 'platform/idle';
import { isField } from 'platform/keyboard';
import type { Subscription } from 'platform/subscription';
import { frontScreen } from './model';
import { elementOf } from './moves';
import { getModel, onModel } from './store';

/** The element that was last focused or pressed in each screen, by the screen's element. */
const places = new WeakMap<HTMLElement, { element: HTMLElement; focusVisible: boolean }>();

/** How long to wait for a screen's heading, in ms. By then people may be reading something else. */
const LONGEST_WAIT = 1000;

/** When the focus moves to a new screen at the latest, in ms. */
const LONGEST_DELAY = 200;

const appName = document.title;
let front: HTMLElement | undefined;
/** When the front screen appeared, until it has the focus. */
let arrival: number | undefined;
let following: Subscription | undefined;

/** When the focused element is covered or removed, browsers remove the focus and restart at the top of the page. */
function isFocusLost(): boolean {
  const { activeElement, body } = document;
  return !activeElement || activeElement === body || activeElement.closest('[inert]') !== null;
}

function notePlace({ target, type }: Event): void {
  const element = (target as Element).closest('button, a, input, textarea, [contenteditable], [tabindex]');
  if (!(element instanceof HTMLElement)) return;
  // focusing a text field again would open the keyboard
  const isPlace = !isField(element as Element);
  // a press by a screen reader or on an iPhone doesn't focus the button
  if (type === 'click' && isPlace && !isField(document.activeElement))
    element.focus({ preventScroll: true, focusVisible: false });
  arrival = undefined;
  if (!front?.contains(element)) return;
  if (isPlace) places.set(front, { element, focusVisible: element.matches(':focus-visible') });
  else places.delete(front);
}

/** Ignores headings on the neighbouring pages of a list. */
const findTitle = (screen: HTMLElement) => screen.querySelector<HTMLElement>('h1:not([inert] *)');

/** The name that screen readers use, without icons, which are characters of icon fonts. */
function nameOf(heading: HTMLElement): string {
  const label = document.getElementById(heading.getAttribute('aria-labelledby') ?? '');
  return heading.ariaLabel ?? (label ?? heading).textContent.replace(/\p{Co}/gu, '').trim();
}

/** Shows a focus ring only around buttons. */
function moveFocus(element: HTMLElement, focusVisible: boolean): void {
  const isButton = element.hasAttribute('tabindex') && element.tabIndex >= 0;
  if (!isButton) element.tabIndex = -1;
  element.focus({ preventScroll: true, focusVisible: focusVisible && isButton });
}

function arrive(screen: HTMLElement, heading: HTMLElement | null): void {
  const place = places.get(screen);
  if (place && isFocusLost()) moveFocus(place.element, place.focusVisible);
  if (heading && isFocusLost()) moveFocus(heading, false);
  if (!isFocusLost()) arrival = undefined;
}

const findButton = (part: Node | null, selector = 'button, [tabindex="0"]') =>
  part instanceof HTMLElement && part.isConnected ? part.querySelector<HTMLElement>(selector) : null;

/** Finds what replaced the focused element: the next page of a list, the chosen reaction or the next row. */
function findSuccessor(gone: HTMLElement, { type, target, removedNodes, nextSibling }: MutationRecord): HTMLElement | null {
  if (type === 'attributes') {
    const pages = gone.closest('[data-page][inert]')?.parentElement;
    const page = pages?.querySelector<HTMLElement>(':scope > [data-page]:not([inert])');
    return page?.querySelector<HTMLElement>('article, h1, h2, h3') ?? page ?? null;
  }
  if (!Array.from(removedNodes).some((node) => node.contains(gone))) return null;
  return findButton(nextSibling) ?? findButton(target, '[aria-pressed=true]') ?? findButton(target);
}

function keepFocus(screen: HTMLElement, changes: readonly MutationRecord[]): void {
  const place = places.get(screen);
  if (!place || !isFocusLost()) return;
  for (const change of changes) {
    const successor = findSuccessor(place.element, change);
    if (successor) return moveFocus(successor, place.focusVisible);
  }
}

function readScreen(changes: readonly MutationRecord[] = []): void {
  const heading = front ? findTitle(front) : null;
  const title = (heading && nameOf(heading)) || appName;
  // called for every change on the screen, for example while a list scrolls
  if (title !== document.title) document.title = title;
  if (!front) return;
  if (isArriving()) arrive(front, heading);
  else keepFocus(front, changes);
}

const isArriving = () => arrival !== undefined && Date.now() - arrival < LONGEST_WAIT;

/** Moving the focus makes the browser lay out the screen again, which would delay its first frames. */
function readScreenSoon(): void {
  following ??= whenIdle(() => {
    following = undefined;
    readScreen();
  }, LONGEST_DELAY);
}

const observer = new MutationObserver((changes) => (isArriving() ? readScreenSoon() : readScreen(changes)));

function beginArrival(): void {
  arrival = Date.now();
  readScreen();
}

function followFront(): void {
  const screen = frontScreen(getModel());
  const next = screen && elementOf(screen.key);
  if (next === front) return;
  front = next;
  observer.disconnect();
  if (front) observer.observe(front, { subtree: true, childList: true, characterData: true, attributeFilter: ['inert'] });
  arrival = Date.now();
  readScreenSoon();
}

/** The page's styles show the focus only while the user moves it by keyboard. */
const markTabbing = (isTabbing: boolean) => document.documentElement.toggleAttribute('data-tabbing', isTabbing);

/**
 * Moves the focus to the heading of each new screen, and back when the screen closes, so that keyboard users and screen
 * readers can go on. The heading is also the page's title.
 */
export function guideFocus(): void {
  document.addEventListener('pointerdown', () => markTabbing(false), true);
  document.addEventListener('keydown', ({ key }) => key === 'Tab' && markTabbing(true), true);
  document.addEventListener('focusin', notePlace);
  document.addEventListener('click', notePlace, true);
  // the button that opened the dialog may no longer exist
  document.addEventListener('close', beginArrival, true);
  // by then React has rendered the change
  onModel(() => queueMicrotask(followFront));
  followFront();
}
