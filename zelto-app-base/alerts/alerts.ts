import { alert } from 'platform/dialogs';
import { type ApiError, ApiErrorCode, isRefusal } from 'zelto-app-base/service-client/request';
import type { Session } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings, hints, sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';

export { loginPrompt as requireLogin } from 'zelto-app-base/login/openers';

/** Gives an operation without effect: callers dispatch what they have shown. */
function inform(title: string, message: string): ThunkAction<void> {
  alert({ title, message, buttons: [{ text: commonLabels.close, style: 'cancel' }] });
  return () => undefined;
}

/** Something that the user has made did not get through. */
export const informOfFailure = (message: string): void => void inform(commonLabels.inform, message);

/** What to tell the user of a call that has failed. */
export function explain(failure: ApiError): string {
  if (failure.status === ApiErrorCode.ERROR_NETWORK_REQUEST) return sentences.noInternetConnection;
  return isRefusal(failure) ? sentences.notAllowed : sentences.notDone;
}

/** Says why something that the user had done has been undone. A refused token asks them to sign in again instead. */
export function informOfRefusal(failure: ApiError): void {
  const isSessionOver = failure.status === ApiErrorCode.ERROR_UNAUTH || failure.status === ApiErrorCode.ERROR_FORBIDDEN;
  if (!isSessionOver) informOfFailure(explain(failure));
}

/** Gives the reply as `receive` does, and tells the user why there is none. */
export async function explained<Reply>({ receive }: Pick<Session, 'receive'>, reply: Promise<Reply>) {
  const failed = reply.then(() => undefined, (failure: ApiError) => failure);
  const failure = await receive(failed);
  if (failure) informOfRefusal(failure);
  return receive(reply);
}

export const appError = (message: string, title = alertStrings.appError.title) => inform(title, message);
export const alertNotAllowPost = () => inform(alertStrings.notAllowPost.title, alertStrings.notAllowPost.message);
export const notifyError = (message: string) => inform(commonLabels.error, message);
export const notifyUnderConstruction = () => inform(commonLabels.inform, hints.featureUnderConstruction);
