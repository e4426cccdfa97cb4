import { handleHotFeed } from 'zelto-app-base/banner/pushHandlers';
import { handleSubscriberChange } from 'zelto-app-base/live/pushHandlers';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import {
  NOTIFICATION_ACTION_HOT_FEED,
  NOTIFICATION_ACTION_NOTIFY,
  NOTIFICATION_ACTION_ONLINE_STATUS,
  NOTIFICATION_ACTION_PERMISSION_CHANGED,
  NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND,
  NOTIFICATION_ACTION_ROOM_MEMBER_QUIT,
  NOTIFICATION_ACTION_STREAM_SUBCRIBE,
  NOTIFICATION_ACTION_STREAM_UNSUBCRIBE,
  type NotificationData,
} from 'zelto-app-base/model/notifications';
import { handleActivity } from 'zelto-app-base/notifications/pushHandlers';
import { handleOnlineStatusPush } from 'zelto-app-base/people/pushHandlers';
import { handleRoomMemberChange } from 'zelto-app-base/rooms/pushHandlers';
import { handlePermissionChange } from 'zelto-app-base/session/pushHandlers';
import type { ThunkAction } from 'zelto-app-base/store/types';

type PushHandler = (data: NotificationData) => ThunkAction;

/** By action: what happens however late the push comes. */
const newsHandlers = new Map<string | undefined, PushHandler>([
  [NOTIFICATION_ACTION_NOTIFY, handleActivity],
]);

/** By action: what happens only while the push is fresh, since it tells how things stood when it was sent. */
const statusHandlers = new Map<string | undefined, PushHandler>([
  [NOTIFICATION_ACTION_HOT_FEED, handleHotFeed],
  [NOTIFICATION_ACTION_ONLINE_STATUS, handleOnlineStatusPush],
  [NOTIFICATION_ACTION_PERMISSION_CHANGED, handlePermissionChange],
  [NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND, handleRoomMemberChange],
  [NOTIFICATION_ACTION_ROOM_MEMBER_QUIT, handleRoomMemberChange],
  [NOTIFICATION_ACTION_STREAM_SUBCRIBE, handleSubscriberChange],
  [NOTIFICATION_ACTION_STREAM_UNSUBCRIBE, handleSubscriberChange],
]);

const FRESH_TIME = 3 * TIME_MIN;

/** A push that doesn't tell when it was sent is fresh. */
function isFresh({ sentTime }: NotificationData): boolean {
  const sentTimeMs = toMsFromIso8601(sentTime) ?? 0;
  return !(sentTimeMs > 0 && Date.now() - sentTimeMs >= FRESH_TIME);
}

/** Does what the service asks for in a push. An action that has no handler is ignored. */
export function handlePushData(data: NotificationData): ThunkAction<void> {
  return (dispatch) => {
    const handler = newsHandlers.get(data.action) ?? (isFresh(data) ? statusHandlers.get(data.action) : undefined);
    if (handler) dispatch(handler(data));
  };
}
