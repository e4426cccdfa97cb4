/*
 * Turns a recommended post into a banner that closes after five seconds.
 */
import { NOTIFICATION_ACTION_HOT_FEED, type NotificationData } from 'zelto-app-base/model/notifications';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { showTopNotification } from './operations';

/** In seconds. */
const BANNER_TIME = 5;

/** The service recommends a post. */
export function handleHotFeed({ threadId, title, body }: NotificationData): ThunkAction<void> {
  return (dispatch) => {
    // Without a `threadId` there is no post to open, so nothing is shown and a current banner
    // stays.
    if (threadId) dispatch(showTopNotification(NOTIFICATION_ACTION_HOT_FEED, { threadId, title, body }, BANNER_TIME));
  };
}
