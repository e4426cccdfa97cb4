import { logEvent } from 'platform/events';
import type { OpenedNotification } from 'platform/push';
import {
  EVENT_LOG_OPEN_BY_FEED,
  EVENT_LOG_OPEN_BY_HOT_NEWS,
  EVENT_LOG_OPEN_BY_REMINDER,
} from 'zelto-app-base/model/analytics';
import { ZELTO_ENGAGEMENT_NOTIFICAITON_ID } from 'zelto-app-base/model/appConstants';
import {
  NOTIFICATION_ACTION_HOT_FEED,
  NOTIFICATION_ACTION_NOTIFY,
  NOTIFICATION_TYPE_MENTION_COMMENT,
  NOTIFICATION_TYPE_MENTION_FEED,
  NOTIFICATION_TYPE_MENTION_REPLY_COMMENT,
  NOTIFICATION_TYPE_REPLY_COMMENT,
  NOTIFICATION_TYPE_REPLY_FEED,
  type NotificationData,
} from 'zelto-app-base/model/notifications';
import { NOTIFICATION_PAGE } from 'zelto-app-base/model/screenNames';
import { changeTab } from 'zelto-app-base/navigation/operations';
import { presentFirst } from 'zelto-app-base/navigation/presentation';
import { getTabIndex } from 'zelto-app-base/navigation/routeTracker';
import { getNumberOfNotifications, seenNotifications } from 'zelto-app-base/notifications/operations';
import type { ThunkAction } from 'zelto-app-base/store/types';

/** In ms: the app comes to the front first. */
const OPENING_DELAY = 300;
/** In ms: by then the service has counted anew. */
const COUNT_DELAY = 3000;

/** What somebody wrote: the list of notifications leads there. */
const WRITTEN_TYPES: readonly (string | undefined)[] = [
  NOTIFICATION_TYPE_REPLY_FEED,
  NOTIFICATION_TYPE_REPLY_COMMENT,
  NOTIFICATION_TYPE_MENTION_FEED,
  NOTIFICATION_TYPE_MENTION_COMMENT,
  NOTIFICATION_TYPE_MENTION_REPLY_COMMENT,
];

function showNotificationTab(): ThunkAction<void> {
  return (dispatch) => void presentFirst(() => dispatch(changeTab(getTabIndex(NOTIFICATION_PAGE))));
}

function openActivity({ id, type }: NotificationData): ThunkAction<void> {
  return (dispatch) => {
    if (id) {
      void dispatch(seenNotifications([id]));
      setTimeout(() => void dispatch(getNumberOfNotifications()), COUNT_DELAY);
    }
    if (WRITTEN_TYPES.includes(type)) dispatch(showNotificationTab());
    logEvent(EVENT_LOG_OPEN_BY_FEED);
  };
}

function openHotFeed({ threadId }: NotificationData): ThunkAction<void> {
  return (dispatch) => {
    if (!threadId) return;
    dispatch(showNotificationTab());
    logEvent(EVENT_LOG_OPEN_BY_HOT_NEWS);
  };
}

/** What a tap opens, by the notification's action. */
const openers = new Map<string | undefined, (data: NotificationData) => ThunkAction>([
  [NOTIFICATION_ACTION_NOTIFY, openActivity],
  [NOTIFICATION_ACTION_HOT_FEED, openHotFeed],
]);

/** Opens what a tapped notification is about. */
export function handleNotificationOpened({ notification }: OpenedNotification): ThunkAction<void> {
  return (dispatch) => {
    const { notificationId, data } = notification;
    if (notificationId === ZELTO_ENGAGEMENT_NOTIFICAITON_ID) {
      logEvent(EVENT_LOG_OPEN_BY_REMINDER);
      return;
    }
    const open = openers.get(data.action);
    if (open) setTimeout(() => dispatch(open(data)), OPENING_DELAY);
  };
}
