import { answerBack, onDialogBack } from 'platform/navigation/back';
import './coverPage.css';

/** Covers the whole page with a dialog until it closes, as a press on back makes it do. */
export function coverPage(dialog: HTMLDialogElement): Promise<void> {
  dialog.classList.add('page-cover');
  document.body.append(dialog);
  const back = onDialogBack(() => {
    // the browser tells only later that it has closed
    if (!dialog.open) return false;
    dialog.close();
    return true;
  });
  // whatever is open within it comes first, for Escape too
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
