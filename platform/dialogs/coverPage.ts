import { answerBack, onDialogBack } from 'platform/navigation/back';
import './coverPage.css';

/** Covers the whole page with a dialog until it closes. Pressing back closes it. */
export function coverPage(dialog: HTMLDialogElement): Promise<void> {
  dialog.classList.add('page-cover');
  document.body.append(dialog);
  const back = onDialogBack(() => {
    // the browser reports only later that the dialog has closed
    if (!dialog.open) return false;
    dialog.close();
    return true;
  });
  // anything open inside the dialog closes first, also with Escape
  dialog.addEventListener('cancel', (event) => {
    event.preventDefault();
    answerBack();
  });
  dialog.showModal();
  return new Promise((resolve) => {
    dialog.addEventListener('close', () => {
      back.remove();
      dialog.remove();
      resolve();
    });
  });
}
