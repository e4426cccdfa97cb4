import { openDialog, type DialogButton } from './dialog';

export type AlertButton = DialogButton;

export interface Alert {
  title?: string;
  message?: string;
  /** In the order shown. A button without a handler only closes the alert. */
  buttons?: readonly AlertButton[];
  /** Whether the alert also closes on back or a touch beside it. */
  cancelable?: boolean;
}

export interface ActionSheet {
  title?: string;
  message?: string;
  labels: readonly string[];
  destructiveButtonIndex?: number;
  cancelButtonIndex?: number;
}

/** Returns a function that removes the alert without calling any handler. */
export function alert({ title, message, buttons = [{ text: 'OK' }], cancelable = false }: Alert): () => void {
  return openDialog({ kind: 'alert', title, message, buttons, cancelable });
}

/** Resolves to the index of the chosen label, or to undefined if the sheet was dismissed. */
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

/** Shorter waits show no message, in ms. */
const UNNOTICED_WAIT = 400;

/** Blocks the user interface and shows a message until the returned function is called. */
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
