import { alert } from 'platform/dialogs';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings, hints } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';

export { loginPrompt as requireLogin } from 'zelto-app-base/login/openers';

/** Gives an operation without effect: callers dispatch what they have shown. */
function inform(title: string, message: string): ThunkAction<void> {
  alert({ title, message, buttons: [{ text: commonLabels.close, style: 'cancel' }] });
  return () => undefined;
}

/** Stays until it is closed: something that the user has made did not get through. */
export function informOfFailure(message: string): void {
  alert({ title: commonLabels.inform, message, buttons: [{ text: commonLabels.close }], cancelable: false });
}

export const appError = (message: string, title = alertStrings.appError.title) => inform(title, message);
export const alertNotAllowPost = () => inform(alertStrings.notAllowPost.title, alertStrings.notAllowPost.message);
export const notifyError = (message: string) => inform(commonLabels.error, message);
export const notifyUnderConstruction = () => inform(commonLabels.inform, hints.featureUnderConstruction);
