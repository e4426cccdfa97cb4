import { actionSheet } from 'platform/dialogs';

export interface ActionSheetOption {
  label: string;
  onPress?(): void;
}

export interface ActionSheetOptions {
  title?: string;
  message?: string;
  options?: readonly ActionSheetOption[];
  destructiveButtonIndex?: number;
  cancelButtonIndex?: number;
}

/** Identifies the sheet on screen, so that a second tap doesn't open the same one again. */
let shownActionSheetKey: string | undefined;

async function show({ options = [], ...sheet }: ActionSheetOptions): Promise<void> {
  const labels = options.map(({ label }) => label);
  const key = JSON.stringify([labels, sheet.title, sheet.message]);
  if (!labels.length || key === shownActionSheetKey) return;
  shownActionSheetKey = key;
  const index = await actionSheet({ ...sheet, labels });
  shownActionSheetKey = undefined;
  if (index !== undefined) options[index]?.onPress?.();
}

/** Shows a list of options at the bottom of the screen and runs the chosen one. */
export function showActionSheet(sheet: ActionSheetOptions): void {
  void show(sheet);
}
