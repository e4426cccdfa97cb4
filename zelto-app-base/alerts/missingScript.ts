import { alert } from 'platform/dialogs';
import { isConnected } from 'platform/network';
import { sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';

/** Explains why nothing happens when a script that is loaded on demand can't be loaded. */
export function informOfMissingScript(): void {
  const message = isConnected() ? sentences.notDone : sentences.noInternetConnection;
  alert({ title: commonLabels.inform, message, buttons: [{ text: commonLabels.close, style: 'cancel' }] });
}
