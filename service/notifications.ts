/*
 * Records what happened to users, pushes it to their devices and serves the list in the app.
 * `notify` is the way in for other endpoints and writes to `data.notifications`, which the
 * endpoints here read. Two states are kept apart: `unread` belongs to one notification, while the
 * user's `notificationsSeen` is the time up to which the counter was cleared.
 */
import { randomUUID } from 'node:crypto';
import { SYSTEM_USER_ID } from 'zelto-app-base/model/domain';
import {
  NOTIFICATION_ACTION_NOTIFY,
  NOTIFICATION_TYPE_SYSTEM_ALERT,
  type NotificationWire,
} from 'zelto-app-base/model/notifications';
import { ageInMs, type Call, type Endpoints, isoTime, OWN_ADDRESS } from './endpoint';
import { page, type PageRequest } from './paging';
import type { Data, Notification } from './records';
import { isBlocked } from './relations';

/**
 * What the caller of `notify` provides; the omitted fields are set there.
 */
type Occasion = Omit<Notification, 'id' | 'receiverId' | 'fromId' | 'unread' | 'createdTime'>;

/** Reactions to the same content share one notification, which moves to the top and counts them. */
const findEarlier = (data: Data, receiverId: string, { type, threadId, contentId, reactionType }: Occasion) =>
  reactionType
    ? [...data.notifications.values()].find(
        (each) =>
          each.receiverId === receiverId && each.type === type && each.threadId === threadId && each.contentId === contentId,
      )
    : undefined;

/** The sender of the service's own notifications. */
const SERVICE = { id: SYSTEM_USER_ID, name: 'Vek', revision: 1 };

/**
 * Stores a notification about the caller's action and sends it to the receiver, with additional fields for the device.
 * Users get no notifications about their own actions.
 */
export function notify({ data, pushes, user }: Call, receiverId: string, occasion: Occasion, details: object = {}): void {
  // System alerts come from the service, so users can receive one that their own action caused.
  const sender = occasion.type === NOTIFICATION_TYPE_SYSTEM_ALERT ? SERVICE : user;
  if (receiverId === sender.id || isBlocked(data, receiverId, sender.id)) return;
  const id = findEarlier(data, receiverId, occasion)?.id ?? randomUUID();
  // With an earlier id this replaces the entry. If one user reacts at 10:00 and another at 10:05,
  // a single notification remains, from the second user, dated 10:05 and unread again.
  data.notifications.set(id, {
    ...occasion,
    id,
    receiverId,
    fromId: sender.id,
    unread: true,
    createdTime: Date.now(),
  });
  // `details` comes last, so it can also override the fields above.
  pushes.send(receiverId, NOTIFICATION_ACTION_NOTIFY, {
    id,
    type: occasion.type,
    threadId: occasion.threadId,
    contentId: occasion.contentId,
    ownerId: sender.id,
    ownerName: sender.name,
    ownerAvatarUrl: `${OWN_ADDRESS}/user/${sender.id}/avatar?t=${sender.revision}`,
    ...details,
  });
}

/**
 * Sorted by time because a replaced entry keeps its old position in the map.
 */
const notificationsOf = ({ data, user }: Call) =>
  [...data.notifications.values()]
    .filter(({ receiverId }) => receiverId === user.id)
    .sort((one, other) => other.createdTime - one.createdTime);

/**
 * Checked on reading as well, since a block may be newer than the notification. The entry itself
 * stays stored.
 */
const isShown = ({ data, user }: Call, { fromId }: Notification) => !isBlocked(data, user.id, fromId);

export const notificationEndpoints = {
  getNotificationList(call: Call<PageRequest>) {
    // The filter is passed on instead of being applied first, so that `page` can still find the
    // last sent item after its sender was blocked.
    const { items, nextToken } = page(notificationsOf(call), call.request, (each) => isShown(call, each));
    const notifies = items.map((notification): NotificationWire => {
      const { fromId, createdTime, streamStartedTime, receiverId: _receiverId, ...fields } = notification;
      return {
        ...fields,
        fromUser: { id: fromId, name: (call.data.users.get(fromId) ?? SERVICE).name },
        streamStartedTime: streamStartedTime ? isoTime(streamStartedTime) : undefined,
        ageInMs: ageInMs(createdTime),
      };
    });
    return { notifies, nextToken };
  },

  // Both conditions must hold. If the counter was cleared at 100, unread notifications from 90 and
  // 120 count as 1.
  getNumberNotifications: (call: Call) => ({
    unseenCount: notificationsOf(call).filter(
      (each) => each.unread && each.createdTime > call.user.notificationsSeen && isShown(call, each),
    ).length,
  }),

  clearNumberNotifications({ user }: Call) {
    // Resets only the counter; the notifications remain unread in the list.
    user.notificationsSeen = Date.now();
    return { unseenCount: 0 };
  },

  seenNotifications({ data, user, request }: Call<{ ids: string[] }>) {
    for (const id of request.ids) {
      const notification = data.notifications.get(id);
      // Unknown ids and notifications of other users are skipped silently.
      if (notification?.receiverId === user.id) notification.unread = false;
    }
  },

  addNotificationToken({ pushes, user, request }: Call<{ token: string }>) {
    pushes.bind(request.token, user.id);
  },
} satisfies Endpoints;
