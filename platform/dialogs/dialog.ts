import { cutInvisible } from 'platform/components/longText';
import { build, device } from 'platform/device';
import { onDialogBack } from 'platform/navigation/back';
import css from './dialogs.css?inline';

export interface DialogButton {
  text: string;
  style?: 'cancel' | 'destructive' | 'default';
  onPress?(): void;
}

interface DialogContent {
  kind: 'alert' | 'sheet';
  title?: string;
  message?: string;
  buttons: readonly DialogButton[];
  cancelable: boolean;
  onCancel?(): void;
}

/** How long a closed dialog stays in the page to fade out, in ms. */
const FADE_TIME = 200;

/** A touch beside a dialog that was opened less than this time ago, in ms, is the second tap of a double tap. */
const DOUBLE_TAP_TIME = 400;

let hasStyles = false;
let lastId = 0;

function addStyles(): void {
  if (hasStyles) return;
  hasStyles = true;
  const style = document.createElement('style');
  style.textContent = css;
  document.head.append(style);
}

function addText(dialog: HTMLElement, tag: 'h2' | 'p', text: string | undefined, attribute: string): void {
  if (!text?.trim()) return;
  const element = document.createElement(tag);
  element.id = `dialog-${(lastId += 1)}`;
  element.textContent = cutInvisible(text);
  dialog.append(element);
  dialog.setAttribute(attribute, element.id);
}

/**
 * The browser's own modal dialog: above everything else, with the focus kept inside. The newest one is on top. Returns
 * a function that closes it.
 */
export function openDialog({ kind, title, message, buttons, cancelable, onCancel }: DialogContent): () => void {
  addStyles();
  const dialog = document.createElement('dialog');
  dialog.className = `phone-dialog phone-${kind} ${device.system}`;
  dialog.setAttribute('role', kind === 'alert' ? 'alertdialog' : 'dialog');
  // preventing the "cancel" event isn't enough: a second Escape would close the dialog
  dialog.setAttribute('closedby', cancelable ? 'closerequest' : 'none');
  // for browsers that don't support the attribute
  dialog.addEventListener('cancel', (event) => cancelable || event.preventDefault());
  if (build.APP_PRIMARY_DARK_COLOR) dialog.style.setProperty('--accent', build.APP_PRIMARY_DARK_COLOR);
  addText(dialog, 'h2', title, 'aria-labelledby');
  addText(dialog, 'p', message, 'aria-describedby');

  let isOpen = true;
  const close = (then?: () => void) => {
    if (!isOpen) return;
    isOpen = false;
    backPress.remove();
    if (dialog.open) dialog.close();
    dialog.ariaHidden = 'true';
    setTimeout(() => dialog.remove(), FADE_TIME);
    then?.();
  };
  const backPress = onDialogBack(() => {
    if (cancelable) close(onCancel);
    return true;
  });

  const list = document.createElement('div');
  list.className = 'buttons';
  for (const { onPress, style = 'default', text } of buttons) {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = style;
    button.textContent = text;
    button.addEventListener('click', () => close(onPress));
    list.append(button);
  }
  dialog.append(list);

  // the end of the touch that opened the dialog may arrive as a click on it
  let isTouched = false;
  const openTime = Date.now();
  dialog.addEventListener('pointerdown', ({ target }) => {
    isTouched ||= target !== dialog || Date.now() - openTime > DOUBLE_TAP_TIME;
  });
  dialog.addEventListener(
    'click',
    (event) => {
      if (!isTouched && event.detail > 0) event.stopPropagation();
      else if (event.target === dialog && cancelable) close(onCancel);
    },
    true,
  );
  dialog.addEventListener('close', () => close(onCancel));
  document.body.append(dialog);
  dialog.showModal();
  // focuses the dialog, since a focus ring around a button would look like a selection
  dialog.tabIndex = -1;
  dialog.focus();
  // the browser has scrolled to the first button, which is below the message
  dialog.scrollTop = 0;
  const [first, last] = [list.firstElementChild, list.lastElementChild] as HTMLElement[];
  list.classList.toggle('stacked', first?.offsetTop !== last?.offsetTop);
  return () => close();
}
