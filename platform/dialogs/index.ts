import { openDialog, type DialogButton } from './dialog';

export type AlertButton = DialogButton;

export interface Alert {
  title?: string;
  message?: string;
  /** In their order. One that only closes the alert stands for none. */
  buttons?: readonly AlertButton[];
  /** Whether back or a touch beside it closes the alert. */
  cancelable?: boolean;
}

export interface ActionSheet {
  title?: string;
  message?: string;
  labels: readonly string[];
  destructiveButtonIndex?: number;
  cancelButtonIndex?: number;
}

/** Gives what takes the alert away again, as if it had never been shown. */
export function alert({ title, message, buttons = [{ text: 'OK' }], cancelable = false }: Alert): () => void {
  return openDialog({ kind: 'alert', title, message, buttons, cancelable });
}

/** The index of the chosen label; none when the sheet was dismissed. */
export function actionSheet(sheet: ActionSheet): Promise<number | undefined> {
  const { title, message, labels, destructiveButtonIndex, cancelButtonIndex } = sheet;
  return new Promise((resolve) => {
    const styleOf = (index: number) => {
      if (index === destructiveButtonIndex) return 'destructive';
      return index === cancelButtonIndex ? 'cancel' : 'default';
    };
    const buttons = labels.map((text, index) => ({ text, style: styleOf(index), onPress: () => resolve(index) }) as const);
    openDialog({ kind: 'sheet', title, message, buttons, cancelable: true, onCancel: () => resolve(undefined) });
  });
}

/** Less of a wait needs no word, in ms. */
const UNNOTICED_WAIT = 400;

/** Keeps the user from everything else, with a word about it, until the returned function is called. */
export function busy(message: string): () => void {
  let close: (() => void) | undefined;
  const timer = setTimeout(() => {
    close = openDialog({ kind: 'alert', message, buttons: [], cancelable: false });
  }, UNNOTICED_WAIT);
  return () => {
    clearTimeout(timer);
    close?.();
  };
}
