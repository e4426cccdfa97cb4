import { showTopNotification } from 'zelto-app-base/banner/operations';
import { loadComments } from 'zelto-app-base/comments/threads/operations';
import {
  NOTIFICATION_ACTION_NOTIFY,
  NOTIFICATION_TYPE_CHAT_CAM,
  type NotificationData,
  WRITTEN_IN,
} from 'zelto-app-base/model/notifications';
import { throttleOperation } from 'zelto-app-base/push/throttleOperation';
import { feature } from 'zelto-app-base/shell/features';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { getNumberOfNotifications, refreshNotificationList } from './operations';

/** In seconds. */
const BANNER_TIME = 6;

const live = feature(() => import('zelto-app-base/live/pushHandlers'));

/** Pushes that arrived after the last load. */
let news: NotificationData[] = [];

const loadNews = throttleOperation((dispatch) => {
  const hasContent = news.some(({ id }) => id);
  const threadIds = new Set(news.flatMap(({ threadId }) => threadId || []));
  news = [];
  void dispatch(getNumberOfNotifications()).then((unseenCount) => {
    // it arrived while the count was being cleared, and so was never counted
    if (hasContent && unseenCount === 0) void dispatch(refreshNotificationList(false));
  });
  for (const threadId of threadIds) void dispatch(loadComments({ threadId, isRefresh: true }));
});

/** Someone did something that concerns the user. If it is open on screen, it is refreshed. */
export function handleActivity(data: NotificationData): ThunkAction<void> {
  return (dispatch) => {
    const { id, type, threadId, contentId, ownerId, ownerName, ownerAvatarUrl } = data;
    if (id && WRITTEN_IN.has(type)) {
      const fields = { id, type, threadId, contentId, ownerId, ownerName, ownerAvatarUrl };
      dispatch(showTopNotification(NOTIFICATION_ACTION_NOTIFY, fields, BANNER_TIME));
    }
    if (id && type === NOTIFICATION_TYPE_CHAT_CAM) void dispatch(live('announceLivecam')(data));
    news.push(data);
    dispatch(loadNews);
  };
}
