import { push } from 'platform/push';
import type { Subscription } from 'platform/subscription';
import { inTurn } from 'zelto-app-base/service-client/inTurn';
import * as service from 'zelto-app-base/service-client/notifications';
import { inSession } from 'zelto-app-base/session/inSession';
import { isLogin } from 'zelto-app-base/session/selectors';
import { changeFcmToken } from 'zelto-app-base/shell/state';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';

/** Registers this device for the user's push messages. A late request for the previous user must not be the last one. */
export function addNotificationToken(pushToken: string | null | undefined): Operation {
  return inSession(async ({ token }) => {
    if (pushToken) await inTurn('push token', () => service.addNotificationToken(token, pushToken));
  });
}

let tokenListener: Subscription | undefined;

/** Stores this phone's push token. For a signed-in user also sends it to the service. */
export function regFirebaseCloudMessaging(): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const register = (token: string | undefined) => {
      if (!token) return;
      dispatch(changeFcmToken(token));
      if (isLogin(getState())) void dispatch(addNotificationToken(token));
    };

    register(await push.token().catch(() => undefined));
    tokenListener?.remove();
    tokenListener = push.onToken(register);
  };
}
