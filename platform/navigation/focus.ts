import { isField } from 'platform/keyboard';
import { frontStack, topOf, type Model } from './model';
import { elementOf } from './moves';

/** For each covered screen: a function that returns the focus to the element that had it before. */
const returns = new WeakMap<HTMLElement, () => void>();

function frontElement(model: Model): HTMLElement | undefined {
  const stack = frontStack(model);
  return stack && elementOf(topOf(stack).key);
}

/**
 * Call this before a change. When the focused element is covered, browsers remove the focus and restart at the top of
 * the page.
 */
export function noteFocus(model: Model): void {
  const front = frontElement(model);
  if (!front) return;
  returns.delete(front);
  const focused = document.activeElement;
  // a text field would open the keyboard again
  if (isField(focused) || !(focused instanceof HTMLElement) || !front.contains(focused)) return;
  const focusVisible = focused.matches(':focus-visible');
  returns.set(front, () => focused.focus({ preventScroll: true, focusVisible }));
}

/**
 * Call this after a change: keyboard users and screen readers continue where they were in the screen that is now in
 * front.
 */
export function returnFocus(model: Model): void {
  const { activeElement, body } = document;
  const front = frontElement(model);
  if (front && (!activeElement || activeElement === body || activeElement.closest('[inert]'))) returns.get(front)?.();
}
