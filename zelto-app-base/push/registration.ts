import { push, type OpenedNotification, type PushMessage } from 'platform/push';
import type { Subscription } from 'platform/subscription';
import { addNotificationToken } from 'zelto-app-base/people/operations';
import { isLogin } from 'zelto-app-base/session/selectors';
import { changeFcmToken } from 'zelto-app-base/shell/state';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { handlePushData } from './dispatch';
import { handleNotificationOpened } from './taps';

const nothing = () => undefined;

let notificationListeners: Subscription[] = [];

/** Hears push messages, notifications and taps on them from now on, and opens what the app was launched for. */
export function regFirebaseNotifications(): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const receive = ({ data }: PushMessage) => dispatch(handlePushData(data));
    const open = (opened: OpenedNotification) => dispatch(handleNotificationOpened(opened));

    for (const listener of notificationListeners) listener.remove();
    notificationListeners = [push.onMessage(receive), push.onNotification(receive), push.onOpened(open)];
    const launchedBy = await push.launchNotification().catch(nothing);
    if (launchedBy) open(launchedBy);
  };
}

let tokenListener: Subscription | undefined;

/** Keeps the name under which this phone gets its push messages, and tells the service of a signed-in user's. */
export function regFirebaseCloudMessaging(): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const isSignedIn = isLogin(getState());
    const register = (token: string | undefined) => {
      if (!token) return;
      dispatch(changeFcmToken(token));
      if (isSignedIn) void dispatch(addNotificationToken(token));
    };

    register(await push.token().catch(nothing));
    tokenListener?.remove();
    tokenListener = push.onToken(register);
  };
}
