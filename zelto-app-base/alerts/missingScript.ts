import { alert } from 'platform/dialogs';
import { isConnected } from 'platform/network';
import { sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';

/** Scripts are loaded when they are needed: says why what the user asked for doesn't come. */
export function informOfMissingScript(): void {
  const message = isConnected() ? sentences.notDone : sentences.noInternetConnection;
  alert({ title: commonLabels.inform, message, buttons: [{ text: commonLabels.close, style: 'cancel' }] });
}
