import { push, type OpenedNotification, type PushMessage } from 'platform/push';
import type { Subscription } from 'platform/subscription';
import { appState } from 'platform/system';
import { APP_STATE_BACKGROUND } from 'zelto-app-base/model/appConstants';
import { isLogin } from 'zelto-app-base/session/selectors';
import { feature } from 'zelto-app-base/shell/features';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { handlePushData } from './dispatch';
import { handleNotificationOpened } from './taps';

const showOnPhone = feature(() => import('./phoneNotices'))('showOnPhone');

const nothing = () => undefined;

let notificationListeners: Subscription[] = [];

/**
 * Starts to handle push messages, notifications and taps on them. Also opens the notification that started the app, if
 * any.
 */
export function regFirebaseNotifications(): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const receive = ({ data }: PushMessage) => dispatch(handlePushData(data));
    const receivePush = (message: PushMessage) => {
      // the service keeps sending pushes to this phone after the user has signed out
      if (!isLogin(getState())) return;
      receive(message);
      if (appState() === APP_STATE_BACKGROUND) void dispatch(showOnPhone(message.data));
    };
    const open = (opened: OpenedNotification) => dispatch(handleNotificationOpened(opened));

    for (const listener of notificationListeners) listener.remove();
    notificationListeners = [push.onMessage(receivePush), push.onNotification(receive), push.onOpened(open)];
    const launchedBy = await push.launchNotification().catch(nothing);
    if (launchedBy) open(launchedBy);
  };
}
