import { push, type OpenedNotification, type PushMessage } from 'platform/push';
import type { Subscription } from 'platform/subscription';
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
