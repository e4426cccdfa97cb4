import type { Notification, NotificationWire } from 'zelto-app-base/model/notifications';
import type { PagingToken } from 'zelto-app-base/model/records';
import * as service from 'zelto-app-base/service-client/notifications';
import { inAccount, inSession, type Session } from 'zelto-app-base/session/inSession';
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

async function getPage(token: string, nextToken?: PagingToken) {
  const page = await service.getNotificationList(token, { size: PAGE_SIZE, nextToken });
  return { notifications: (page?.notifies ?? []).map(toNotification), loadMoreToken: page?.nextToken || null };
}

type Page = Awaited<ReturnType<typeof getPage>>;
/** Gets nothing when the load has failed. */
type PageDone = (notifications?: Notification[]) => void;

function load(onDone: PageDone | undefined, run: (session: Session) => Promise<void>): Operation {
  return inSession(async (session) => {
    try {
      await run(session);
    } catch (failure) {
      onDone?.();
      throw failure;
    }
  });
}

/** Whether a first page goes down to what is listed, so that nothing is missing between the two. */
function reachesList(page: Page, { notifications, loadMoreToken }: NotificationState): boolean {
  const oldest = page.notifications.at(-1);
  if (!oldest || !page.loadMoreToken || loadMoreToken === undefined) return false;
  return notifications.some(({ createdTimeMs }) => createdTimeMs >= oldest.createdTimeMs);
}

/**
 * Loads the first page. With `clear`, for a user who looks at the list, the unseen count starts anew, here and on the
 * service; `onDone` is called once more when that fails.
 */
export function refreshNotificationList(clear = true, onDone?: PageDone): Operation {
  return load(onDone, async ({ token, getState, update }) => {
    const page = await getPage(token);
    const { notifications } = page;
    onDone?.(notifications);
    // what the user hasn't asked for must not take their place in the list from them
    const isLaidOver = !clear && reachesList(page, getState().notificationState);
    update(addNotifications(isLaidOver ? { notifications } : { ...page, refresh: true }));
    if (!clear) return;
    await service.clearNumberNotifications(token);
    update(changeNumberOfNotifications());
  });
}

export function loadMoreNotificationList(onDone?: PageDone): Operation {
  return load(onDone, async ({ token, dispatch, getState, update }) => {
    const { loadMoreToken } = getState().notificationState;
    if (!loadMoreToken) return;
    const page = await getPage(token, loadMoreToken);
    const current = getState().notificationState.loadMoreToken;
    if (current && current !== loadMoreToken) {
      // the list has begun anew meanwhile, and this page would leave a gap in it
      await dispatch(loadMoreNotificationList(onDone));
      return;
    }
    onDone?.(page.notifications);
    if (current) update(addNotifications(page));
  });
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
