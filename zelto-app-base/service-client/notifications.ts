/*
 * Calls for the user's notifications: reading the list page by page, reading and clearing the
 * count of unseen ones, marking some as seen and registering for pushes. Each call pairs a path
 * with a function that builds the request and, where the answer matters, one that reads it.
 */
import type { NotificationWire } from 'zelto-app-base/model/notifications';
import type { PagingToken } from 'zelto-app-base/model/records';
import { endpoint, ifSet, noFields, wholeBody } from './endpoint';
import { paths } from './paths';
import { PatientRequest } from './request';

export interface NotificationPage {
  nextToken?: PagingToken;
  notifies?: NotificationWire[];
}

/**
 * Asks for 10 notifications unless told otherwise. The `nextToken` of one page requests the
 * following one.
 */
export const getNotificationList = endpoint(
  paths.getNotificationList,
  ({ size = 10, nextToken }: { size?: number; nextToken?: PagingToken }) => ({ size, nextToken: ifSet(nextToken) }),
  wholeBody<NotificationPage>,
);
export const getNumberNotifications = endpoint(paths.getNumberNotifications, noFields, wholeBody<{ unseenCount?: number }>);
export const clearNumberNotifications = endpoint(paths.clearNumberNotifications, noFields);
export const seenNotifications = endpoint(paths.seenNotifications, (ids: string[]) => ({ ids }), undefined, PatientRequest);

/** Registers this device for push messages. */
export const addNotificationToken = endpoint(
  paths.addNotificationToken,
  (pushToken: string) => ({ token: pushToken }),
  undefined,
  PatientRequest,
);
