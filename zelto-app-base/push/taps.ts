/*
 * Opens what a tapped notification is about. handleNotificationOpened sorts out reminders, finds
 * an opener by the action of the push and dispatches it after a short delay. The openers for
 * activities and hot feeds share openDetail, which shows a post on the Notifications tab, and log
 * an event; chat messages go to a handler of the chat feature. Taps with an unknown action or none
 * are ignored.
 */
import { runOperation } from 'common-components/registries';
import { logEvent } from 'platform/events';
import type { OpenedNotification } from 'platform/push';
import type { FeedDetailProps } from 'zelto-app-base/comments/FeedDetailPage';
import { openFeedDetail } from 'zelto-app-base/comments/openers';
import { EVENT_LOG_OPEN_BY_FEED, EVENT_LOG_OPEN_BY_HOT_NEWS, EVENT_LOG_OPEN_BY_REMINDER } from 'zelto-app-base/model/analytics';
import { ZELTO_ENGAGEMENT_NOTIFICAITON_ID } from 'zelto-app-base/model/appConstants';
import {
  NOTIFICATION_ACTION_CHAT,
  NOTIFICATION_ACTION_HOT_FEED,
  NOTIFICATION_ACTION_NOTIFY,
  NOTIFICATION_TYPE_CHAT_CAM,
  type NotificationData,
  WRITTEN_IN,
} from 'zelto-app-base/model/notifications';
import { NOTIFICATION_PAGE } from 'zelto-app-base/model/screenNames';
import { changeTab } from 'zelto-app-base/navigation/operations';
import { presentFirst } from 'zelto-app-base/navigation/presentation';
import { getTabIndex } from 'zelto-app-base/navigation/routeTracker';
import { getNumberOfNotifications, seenNotifications } from 'zelto-app-base/notifications/operations';
import { feature } from 'zelto-app-base/shell/features';
import type { ThunkAction } from 'zelto-app-base/store/types';

/** Gives the app time to come to the front, in ms. */
const OPENING_DELAY = 300;
/** Gives the service time to update its count, in ms. */
const COUNT_DELAY = 3000;

/** Opens on the Notifications tab. */
function openDetail({ threadId, contentId }: NotificationData, contentType?: FeedDetailProps['contentType']): ThunkAction<void> {
  return (dispatch) =>
    void presentFirst(() => {
      // The tab changes first, because the detail page is then opened on top of that tab's page.
      dispatch(changeTab(getTabIndex(NOTIFICATION_PAGE)));
      dispatch(openFeedDetail({ componentId: NOTIFICATION_PAGE, id: threadId, contentType, targetCommentId: contentId }));
    });
}

/** Opens a livecam with the video, even if there are new messages in its room. */
const openLivecam = ({ streamerId }: NotificationData) =>
  void presentFirst(() => void runOperation('openChatCamPlayer', { streamerId, initTabIndex: 0 }));

function openActivity(data: NotificationData): ThunkAction<void> {
  return (dispatch) => {
    const { id, type } = data;
    // Without an id there is nothing to mark as seen, so the count isn't loaded again either.
    if (id) {
      void dispatch(seenNotifications([id]));
      // The delay runs from the moment the request is started, not from its answer.
      setTimeout(() => void dispatch(getNumberOfNotifications()), COUNT_DELAY);
    }
    // Decides both whether a post opens and as what: a 'comment-reply' opens as 'comment' and a
    // 'comment-mention' as 'feed', while a 'feed-reaction' has no entry and opens nothing.
    const contentType = WRITTEN_IN.get(type);
    if (contentType) dispatch(openDetail(data, contentType));
    if (type === NOTIFICATION_TYPE_CHAT_CAM) openLivecam(data);
    // Logged for every tapped activity, including those that open no screen.
    logEvent(EVENT_LOG_OPEN_BY_FEED);
  };
}

function openHotFeed(data: NotificationData): ThunkAction<void> {
  return (dispatch) => {
    // Returns before logging, so the event counts only taps that lead to a post.
    if (!data.threadId) return;
    dispatch(openDetail(data));
    logEvent(EVENT_LOG_OPEN_BY_HOT_NEWS);
  };
}

const openMessage = feature(() => import('zelto-app-base/chat/pushHandlers'))('openTappedMessage');

/** What a tap opens, by the action of the notification. */
const openers = new Map<string | undefined, (data: NotificationData) => ThunkAction>([
  [NOTIFICATION_ACTION_NOTIFY, openActivity],
  [NOTIFICATION_ACTION_HOT_FEED, openHotFeed],
  [NOTIFICATION_ACTION_CHAT, openMessage],
]);

/** Opens the content of a tapped notification. */
export function handleNotificationOpened({ notification }: OpenedNotification): ThunkAction<void> {
  return (dispatch) => {
    const { notificationId, data } = notification;
    // Checked before the action, since a reminder may carry data that would otherwise open a post.
    // It is logged at once, without the delay.
    if (notificationId === ZELTO_ENGAGEMENT_NOTIFICAITON_ID) {
      logEvent(EVENT_LOG_OPEN_BY_REMINDER);
      return;
    }
    // No timer is started when there is no opener.
    const open = openers.get(data.action);
    if (open) setTimeout(() => dispatch(open(data)), OPENING_DELAY);
  };
}
