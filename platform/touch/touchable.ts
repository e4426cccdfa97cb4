import { isField } from 'platform/keyboard';

/** From this time on, in ms, a phone may take a touch for a long one, and its browser then makes no click of it. */
const LONG_TOUCH = 400;
/** A finger that strays further, in pixels, presses nothing. */
const STEADY = 10;
/** A list that scrolled this shortly before a touch, in ms, was gliding: the touch stopped it. */
const GLIDE = 100;

/** Properties of every view that can be touched. */
export const TOUCHABLE = { dataSet: { touchable: '' } };

/** A finger that may yet press something. */
let touch: { target: Element; x: number; y: number; start: number } | undefined;
let lastScroll = -Infinity;

/** A long press has been answered, so that lifting the finger presses nothing. */
export function spendTouch(): void {
  touch = undefined;
}

const touchableOf = (element: Element) => element.closest('[data-touchable]');

/** Texts can be pressed too. */
const canBePressed = (element: Element) => getComputedStyle(element).cursor === 'pointer';

/** Makes the click that browsers leave out after a long touch: a slow press is a press. */
function endTouch(event: TouchEvent): void {
  const held = touch;
  touch = undefined;
  if (!held || !event.cancelable || event.timeStamp - held.start < LONG_TOUCH) return;
  const { target, x: clientX, y: clientY } = held;
  const isUnderFinger = (touchableOf(target) ?? target).contains(document.elementFromPoint(clientX, clientY));
  if (!isUnderFinger || !canBePressed(target)) return;
  // some make one all the same
  event.preventDefault();
  target.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1, clientX, clientY }));
}

function addListeners(): void {
  const options = { capture: true, passive: true };
  document.addEventListener('scroll', ({ timeStamp }) => (lastScroll = timeStamp), options);
  document.addEventListener(
    'touchstart',
    ({ target, touches: [finger, another], timeStamp: start }) => {
      const isFirst = finger && !another && start - lastScroll > GLIDE;
      touch = isFirst ? { target: target as Element, x: finger.clientX, y: finger.clientY, start } : undefined;
    },
    options,
  );
  document.addEventListener(
    'touchmove',
    ({ touches: [finger] }) => {
      if (touch && finger && Math.hypot(finger.clientX - touch.x, finger.clientY - touch.y) > STEADY) touch = undefined;
    },
    options,
  );
  document.addEventListener('touchcancel', spendTouch, options);
  document.addEventListener('touchend', endTouch, { capture: true, passive: false });

  // a text field keeps the focus, and with it the keyboard, while something is pressed; lists have taken it away by now
  document.addEventListener('mousedown', (event) => {
    const target = event.target as Element;
    if (isField(document.activeElement) && !isField(target) && canBePressed(target)) event.preventDefault();
  });
  // long presses belong to the touchables: over them the browser opens no menu of its own
  document.addEventListener('contextmenu', (event) => {
    const isMouse = 'pointerType' in event && event.pointerType === 'mouse';
    if (!isMouse && touchableOf(event.target as Element)) event.preventDefault();
  });
}

if (globalThis.document) addListeners();
