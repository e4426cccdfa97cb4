import { closeOwnKeyboards } from 'platform/keyboard';
import { pressBack } from './operations';
import { getModel } from './store';

function press(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || event.repeat || event.isComposing || event.defaultPrevented) return;
  // the browser closes <dialog> elements by itself
  if (document.querySelector('dialog:modal')) return;
  if (closeOwnKeyboards()) return;
  if (getModel().modals.length) void pressBack();
}

/** Escape closes modals and the app's own keyboards, as the back button does. Pushed screens stay open. */
export function closeOnEscape(): void {
  // on the window, so that popups can handle the key first
  addEventListener('keydown', press);
}
