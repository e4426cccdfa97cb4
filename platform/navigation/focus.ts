import { isField } from 'platform/keyboard';
import { frontStack, topOf, type Model } from './model';
import { elementOf } from './moves';

/** Gives the focus back to what had it when another screen came to the front, by the frame of the covered screen. */
const returns = new WeakMap<HTMLElement, () => void>();

function frontElement(model: Model): HTMLElement | undefined {
  const stack = frontStack(model);
  return stack && elementOf(topOf(stack).key);
}

/** To be asked before a change. Browsers let go of a focus that gets covered, and start over at the top of the page. */
export function noteFocus(model: Model): void {
  const front = frontElement(model);
  if (!front) return;
  returns.delete(front);
  const focused = document.activeElement;
  // a field would bring the keyboard back with it
  if (isField(focused) || !(focused instanceof HTMLElement) || !front.contains(focused)) return;
  const focusVisible = focused.matches(':focus-visible');
  returns.set(front, () => focused.focus({ preventScroll: true, focusVisible }));
}

/** After the change: keyboards and screen readers go on where they were in the screen that is in front now. */
export function returnFocus(model: Model): void {
  const { activeElement, body } = document;
  const front = frontElement(model);
  if (front && (!activeElement || activeElement === body || activeElement.closest('[inert]'))) returns.get(front)?.();
}
