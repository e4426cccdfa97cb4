import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import {
  NOTIFICATION_ACTION_NOTIFY,
  NOTIFICATION_ACTION_ONLINE_STATUS,
  NOTIFICATION_ACTION_PERMISSION_CHANGED,
  NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND,
  NOTIFICATION_ACTION_ROOM_MEMBER_QUIT,
  NOTIFICATION_ACTION_STREAM_SUBCRIBE,
  NOTIFICATION_ACTION_STREAM_UNSUBCRIBE,
  type NotificationData,
} from 'zelto-app-base/model/notifications';
import { getNumberOfNotifications } from 'zelto-app-base/notifications/operations';
import { updateGlobalPermissions } from 'zelto-app-base/session/state';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { handleOnlineStatusPush } from './chatHandlers';

type PushHandler = (data: NotificationData) => ThunkAction;

type Listener<Change> = (change: Change) => void;

/** Those who hear of one event. Removing a listener ends all its registrations. */
function createAudience<Change>(ownEvent: string) {
  const listeners = new Set<Listener<Change>>();
  return {
    tell: (change: Change) => listeners.forEach((listener) => listener(change)),
    add(event: string, listener: Listener<Change>): () => void {
      if (event !== ownEvent) return () => undefined;
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}

interface RoomMemberChange {
  action?: string;
  roomId?: string;
  /** Who joined. */
  members?: { id?: string }[];
  /** Who left. */
  memberIds?: (string | undefined)[];
  /** How many members the room has now, if the service tells. */
  noMembers?: number;
}

interface SubscriberChange {
  streamerId?: string;
  /** How many watch the stream now. */
  noSubscribers: number;
  subcribe: boolean;
}

const roomAudience = createAudience<RoomMemberChange>('changeState');
const chatCamAudience = createAudience<SubscriberChange>('changeSubcriber');

/** Hears who joins and leaves rooms, until the function that it gives is called. */
export const addRoomListener = roomAudience.add;

/** Hears how many watch live streams, until the function that it gives is called. */
export const addChatCamListener = chatCamAudience.add;

function readCount(text: string | undefined): number | undefined {
  const count = Number.parseInt(text ?? '', 10);
  return Number.isNaN(count) ? undefined : count;
}

function handleRoomMemberChange({ action, roomId, userId, noMembers }: NotificationData): ThunkAction<void> {
  const who = action === NOTIFICATION_ACTION_ROOM_MEMBER_ATTEND ? { members: [{ id: userId }] } : { memberIds: [userId] };
  return () => roomAudience.tell({ action, roomId, ...who, noMembers: readCount(noMembers) });
}

function handleSubscriberChange({ action, streamerId, noSubscribers }: NotificationData): ThunkAction<void> {
  const subcribe = action === NOTIFICATION_ACTION_STREAM_SUBCRIBE;
  return () => chatCamAudience.tell({ streamerId, noSubscribers: readCount(noSubscribers) ?? 0, subcribe });
}

function handlePermissionChange({ scope, permission, status }: NotificationData): ThunkAction<void> {
  return (dispatch) => {
    if (scope !== 'global' || !permission || !status) return;
    dispatch(updateGlobalPermissions({ permissions: [{ permission, status }] }));
  };
}

/** By action: what happens however late the push comes. */
const newsHandlers = new Map<string | undefined, PushHandler>([
  [NOTIFICATION_ACTION_NOTIFY, () => getNumberOfNotifications()],
]);

/** By action: what happens only while the push is fresh, since it tells how things stood when it was sent. */
const statusHandlers = new Map<string | undefined, PushHandler>([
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
