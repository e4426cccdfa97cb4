import { alert } from 'platform/dialogs';
import { type ApiError, ApiErrorCode, isRefusal } from 'zelto-app-base/service-client/request';
import type { Session } from 'zelto-app-base/session/inSession';
import { selectToken } from 'zelto-app-base/session/selectors';
import { store } from 'zelto-app-base/store/store';
import { alertStrings, hints, sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';

function inform(title: string, message: string): void {
  alert({ title, message, buttons: [{ text: commonLabels.close, style: 'cancel' }] });
}

/** For something that the user created or sent and that failed. */
export const informOfFailure = (message: string): void => inform(commonLabels.inform, message);

/** Like `informOfFailure`, but shows nothing if the session has ended, because the user is then asked to sign in again. */
export function informInSession(message: string): void {
  if (selectToken(store.getState())) informOfFailure(message);
}

/** Returns the message to show for a failed call. */
export function explain(failure: ApiError): string {
  if (failure.status === ApiErrorCode.ERROR_NETWORK_REQUEST) return sentences.noInternetConnection;
  return isRefusal(failure) ? sentences.refused : sentences.notDone;
}

/**
 * Says why the user's change was undone. Shows nothing for an invalid token, because the user is then asked to sign in
 * again.
 */
export function informOfRefusal(failure: ApiError): void {
  const isSessionOver = failure.status === ApiErrorCode.ERROR_UNAUTH || failure.status === ApiErrorCode.ERROR_FORBIDDEN;
  if (!isSessionOver) informOfFailure(explain(failure));
}

/** Returns the reply like `receive`. If the call fails, it also shows the reason. */
export async function informIfFailed<Reply>({ receive }: Pick<Session, 'receive'>, reply: Promise<Reply>) {
  const failed = reply.then(
    () => undefined,
    (failure: ApiError) => failure,
  );
  const failure = await receive(failed);
  if (failure) informOfRefusal(failure);
  return receive(reply);
}

export const appError = (message: string, title = alertStrings.appError.title) => inform(title, message);
export const alertNotAllowPost = () => inform(alertStrings.notAllowPost.title, alertStrings.notAllowPost.message);
export const notifyError = (message: string) => inform(commonLabels.error, message);
export const notifyUnderConstruction = () => inform(commonLabels.inform, hints.featureUnderConstruction);
