import type { Notification, NotificationWire } from 'zelto-app-base/model/notifications';
import type { PagingToken } from 'zelto-app-base/model/records';
import * as service from 'zelto-app-base/service-client/notifications';
import { inAccount, inSession } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';
import {
  addNotifications,
  changeNumberOfNotifications,
  markNotificationsSeen,
  type NotificationState,
} from './state';

type Operation = ThunkAction<Promise<void>>;

const PAGE_SIZE = 25;

/** The service tells ages, so that the times are those of this device's clock. */
function toNotification({ unread, ageInMs = 0, ...record }: NotificationWire): Notification {
  return { ...record, seen: !unread, createdTimeMs: Date.now() - ageInMs };
}

/** Whether a first page goes down to what is listed, so that nothing is missing between the two. */
function reachesList(firstPage: Notification[], { notifications, loadMoreToken }: NotificationState): boolean {
  const oldest = firstPage.at(-1);
  if (!oldest || loadMoreToken === undefined) return false;
  return notifications.some(({ createdTimeMs }) => createdTimeMs >= oldest.createdTimeMs);
}

interface PageRequest {
  nextToken?: PagingToken;
  /** The user looks at the list, so nothing in it is new any more. */
  clear?: boolean;
  /** Gets nothing when the page, or the clearing after it, has failed. */
  onDone?(notifications?: Notification[]): void;
}

function loadPage({ nextToken, clear, onDone }: PageRequest): Operation {
  return inSession(async ({ token, dispatch, getState, update }) => {
    try {
      const page = await service.getNotificationList(token, { size: PAGE_SIZE, nextToken });
      const listed = getState().notificationState;
      const { loadMoreToken } = listed;
      if (nextToken && nextToken !== loadMoreToken) {
        // the list has begun anew meanwhile, and this page would leave a gap in it
        if (loadMoreToken) await dispatch(loadPage({ nextToken: loadMoreToken, onDone }));
        else onDone?.([]);
        return;
      }
      const notifications = (page?.notifies ?? []).map(toNotification);
      onDone?.(notifications);
      const isUnasked = !nextToken && !clear;
      if (isUnasked && page?.nextToken && reachesList(notifications, listed)) {
        // whoever reads further down the list keeps their place
        update(addNotifications({ notifications }));
      } else {
        update(addNotifications({ notifications, loadMoreToken: page?.nextToken || null, refresh: !nextToken }));
      }
      if (!clear) return;
      await service.clearNumberNotifications(token);
      update(changeNumberOfNotifications());
    } catch (failure) {
      onDone?.();
      throw failure;
    }
  });
}

/** Loads the first page. With `clear` the unseen count starts anew, here and on the service. */
export function refreshNotificationList(clear = true, onDone?: PageRequest['onDone']): Operation {
  return loadPage({ clear, onDone });
}

export function loadMoreNotificationList(onDone?: PageRequest['onDone']): Operation {
  return async (dispatch, getState) => {
    const { loadMoreToken } = getState().notificationState;
    if (loadMoreToken) await dispatch(loadPage({ nextToken: loadMoreToken, onDone }));
  };
}

/** Reads the unseen count, and the list as well when there is something new. */
export function getNumberOfNotifications(onDone?: (unseenCount?: number) => void): Operation {
  return inAccount(async ({ token, dispatch, update }) => {
    const { unseenCount } = await service.getNumberNotifications(token);
    update(changeNumberOfNotifications(unseenCount));
    if (unseenCount) void dispatch(refreshNotificationList(false));
    onDone?.(unseenCount);
  });
}

/** They count as seen here even when the service can't be told. */
export function seenNotifications(ids: string[]): Operation {
  return async (dispatch) => {
    await dispatch(inSession(({ token }) => service.seenNotifications(token, ids)));
    dispatch(markNotificationsSeen(ids));
  };
}
