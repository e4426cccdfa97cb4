import { loadComments } from 'zelto-app-base/comments/threads/operations';
import type { NotificationData } from 'zelto-app-base/model/notifications';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { getNumberOfNotifications, refreshNotificationList } from './operations';

/** Somebody did something that concerns the user. What it was about may be open. */
export function handleActivity({ id, threadId }: NotificationData): ThunkAction<void> {
  return (dispatch) => {
    const list = (unseenCount?: number) => {
      // it came while a look at the list was clearing the count, and so was never counted
      if (id && !unseenCount) void dispatch(refreshNotificationList(false));
    };
    void dispatch(getNumberOfNotifications(list));
    if (threadId) void dispatch(loadComments({ threadId, isRefresh: true }));
  };
}
