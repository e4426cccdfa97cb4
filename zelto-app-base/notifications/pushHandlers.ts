import { loadComments } from 'zelto-app-base/comments/threads/operations';
import type { NotificationData } from 'zelto-app-base/model/notifications';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { getNumberOfNotifications } from './operations';

/** Somebody did something that concerns the user. What it was about may be open. */
export function handleActivity({ threadId }: NotificationData): ThunkAction<void> {
  return (dispatch) => {
    void dispatch(getNumberOfNotifications());
    if (threadId) void dispatch(loadComments({ threadId, isRefresh: true }));
  };
}
