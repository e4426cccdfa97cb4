import { alert } from 'platform/dialogs';
import { alertStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';

/** Removes a post or comment after a confirmation. */
export function confirmBan(ban: () => void): void {
  alert({
    ...alertStrings.abortFeed,
    buttons: [
      { text: commonLabels.no, style: 'cancel' },
      { text: commonLabels.yes, onPress: ban },
    ],
  });
}
