/*
 * Turns a list with conditional entries into an action sheet that ends with a close button.
 */
import { commonLabels } from 'zelto-app-base/strings/common';
import { type ActionSheetOption, showActionSheet } from './actionSheet';

export interface Option extends Required<ActionSheetOption> {
  isDestructive?: boolean;
}

/** Shows the given options, without the empty ones, and a close button below. */
export function showOptions(offered: readonly (Option | false | null | undefined)[], title?: string): void {
  const options = offered.filter((option) => Boolean(option)) as Option[];
  // Searched after the empty entries are gone, because the sheet counts only the shown ones. Of
  // several destructive options only the first is marked. With three options the close button has
  // index 3.
  const destructive = options.findIndex(({ isDestructive }) => isDestructive);
  showActionSheet({
    title,
    options: [...options, { label: commonLabels.close }],
    destructiveButtonIndex: destructive < 0 ? undefined : destructive,
    cancelButtonIndex: options.length,
  });
}
