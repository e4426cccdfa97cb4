import { isField } from 'platform/keyboard';

/** In ms. Phones may treat longer touches as long presses, and browsers then send no click. */
const LONG_TOUCH = 400;
/** If the finger moves further than this, in pixels, nothing is pressed. */
const STEADY = 10;
/** If a list scrolled less than this time before a touch, in ms, the touch only stopped it. */
const GLIDE = 100;

/**
 * After a fast swipe that scrolls nothing, such as one that closes a dialog, Chromium believes for up to this time, in ms,
 * that something is still gliding. It then takes the next tap for the stop, and sends no click.
 */
const LONGEST_GLIDE = 2500;

/** Properties of all touchable views. */
export const TOUCHABLE = { dataSet: { touchable: '' } };

/** The current touch, while it can still press something. */
let touch: { target: Element; x: number; y: number; start: number } | undefined;
let lastScroll = -Infinity;
/** When a finger last moved without scrolling anything. */
let lastSwipe = -Infinity;

/** Whether a long press has used the current touch. */
let isCancelled = false;

/** Call this after a long press was handled, so that lifting the finger presses nothing, not even what it has opened. */
export function cancelPress(): void {
  isCancelled = true;
}

const touchableOf = (element: Element) => element.closest('[data-touchable]');

/** Includes pressable texts. */
const canBePressed = (element: Element) => getComputedStyle(element).cursor === 'pointer';

/** Sends the click that browsers omit after a long touch or a swipe, so that a slow press or a quick one works too. */
function endTouch(event: TouchEvent): void {
  const held = touch;
  touch = undefined;
  if (!event.cancelable) return;
  // the browser sends a click if it counts the touch as short
  if (isCancelled) return event.preventDefault();
  if (!held) return;
  const isOmitted = event.timeStamp - held.start >= LONG_TOUCH || held.start - lastSwipe <= LONGEST_GLIDE;
  if (!isOmitted) return;
  const { target, x: clientX, y: clientY } = held;
  const isUnderFinger = (touchableOf(target) ?? target).contains(document.elementFromPoint(clientX, clientY));
  if (!isUnderFinger || !canBePressed(target)) return;
  // some browsers send one nevertheless
  event.preventDefault();
  target.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1, clientX, clientY }));
}

function addListeners(): void {
  const options = { capture: true, passive: true };
  document.addEventListener(
    'scroll',
    ({ timeStamp }) => {
      lastScroll = timeStamp;
      lastSwipe = -Infinity;
    },
    options,
  );
  document.addEventListener(
    'touchstart',
    ({ target, touches: [finger, another], timeStamp: start }) => {
      isCancelled = false;
      const isFirst = finger && !another && start - lastScroll > GLIDE;
      touch = isFirst ? { target: target as Element, x: finger.clientX, y: finger.clientY, start } : undefined;
    },
    options,
  );
  document.addEventListener(
    'touchmove',
    ({ touches: [finger], timeStamp }) => {
      if (!touch || !finger || Math.hypot(finger.clientX - touch.x, finger.clientY - touch.y) <= STEADY) return;
      touch = undefined;
      lastSwipe = timeStamp;
    },
    options,
  );
  document.addEventListener('touchcancel', () => (touch = undefined), options);
  document.addEventListener('touchend', endTouch, { capture: true, passive: false });

  // keeps the focus in a text field, and the keyboard open, while something is pressed; lists have removed the focus
  // before this, if necessary
  document.addEventListener('mousedown', (event) => {
    const target = event.target as Element;
    if (isField(document.activeElement) && !isField(target) && canBePressed(target)) event.preventDefault();
  });
  // touchable elements handle long presses themselves, so the browser's menu is disabled for them
  document.addEventListener('contextmenu', (event) => {
    const isMouse = 'pointerType' in event && event.pointerType === 'mouse';
    if (!isMouse && touchableOf(event.target as Element)) event.preventDefault();
  });
}

if (globalThis.document) addListeners();
