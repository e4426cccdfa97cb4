import { currentTime } from 'platform/clock';
import type { Notification, NotificationWire } from 'zelto-app-base/model/notifications';
import type { PagingToken } from 'zelto-app-base/model/records';
import * as service from 'zelto-app-base/service-client/notifications';
import { inAccount, inSession, type Session } from 'zelto-app-base/session/inSession';
import type { Operation } from 'zelto-app-base/store/types';
import { addNotifications, changeNumberOfNotifications, markNotificationsSeen, type NotificationState } from './state';

const PAGE_SIZE = 25;

async function getPage(token: string, nextToken?: PagingToken) {
  const page = await service.getNotificationList(token, { size: PAGE_SIZE, nextToken });
  const toNotification = ({ unread, ageInMs = 0, ...record }: NotificationWire): Notification => ({
    ...record,
    seen: !unread,
    // the service sends ages, so that times match this device's clock
    createdTimeMs: currentTime() - ageInMs,
  });
  return { notifications: (page?.notifies ?? []).map(toNotification), loadMoreToken: page?.nextToken || null };
}

type Page = Awaited<ReturnType<typeof getPage>>;
/** Called without an argument when loading has failed. */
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

/** Whether a first page overlaps the loaded list, so that nothing is missing in between. */
function reachesList(page: Page, { notifications, loadMoreToken }: NotificationState): boolean {
  const oldest = page.notifications.at(-1);
  if (!oldest || !page.loadMoreToken || loadMoreToken === undefined) return false;
  return notifications.some(({ createdTimeMs }) => createdTimeMs >= oldest.createdTimeMs);
}

/**
 * Loads the first page. With `clear`, used while the list is visible, also resets the unseen count here and on the
 * service. If that fails, `onDone` is called a second time.
 */
export function refreshNotificationList(clear = true, onDone?: PageDone): Operation {
  return load(onDone, async ({ token, dispatch, getState, update, change }) => {
    const page = await getPage(token);
    const { notifications } = page;
    onDone?.(notifications);
    // keep the loaded list during an automatic refresh, so that the user doesn't lose their place
    const isLaidOver = !clear && reachesList(page, getState().notificationState);
    update(addNotifications(isLaidOver ? { notifications } : { ...page, refresh: true }));
    if (!clear) return;
    const show = () => dispatch(changeNumberOfNotifications());
    await change(show, () => service.clearNumberNotifications(token), getNumberOfNotifications());
    // an earlier answer may have brought it back
    if (getState().notificationState.numberOfNotifications) void dispatch(getNumberOfNotifications());
  });
}

export function loadMoreNotificationList(onDone?: PageDone): Operation {
  return load(onDone, async ({ token, dispatch, getState, update }) => {
    const { loadMoreToken } = getState().notificationState;
    if (!loadMoreToken) return;
    const page = await getPage(token, loadMoreToken);
    const current = getState().notificationState.loadMoreToken;
    if (current && current !== loadMoreToken) {
      // the list was reloaded meanwhile, so this page would leave a gap
      await dispatch(loadMoreNotificationList(onDone));
      return;
    }
    onDone?.(page.notifications);
    if (current) update(addNotifications(page));
  });
}

/** Loads the unseen count, and also the list if there is something new. */
export function getNumberOfNotifications(onDone?: (unseenCount?: number) => void): Operation {
  return inAccount(async ({ token, dispatch, update }) => {
    const { unseenCount } = await service.getNumberNotifications(token);
    update(changeNumberOfNotifications(unseenCount));
    if (unseenCount) void dispatch(refreshNotificationList(false));
    onDone?.(unseenCount);
  });
}

/** Marks notifications as seen at once, even if the request fails. */
export function seenNotifications(ids: string[]): Operation {
  return inSession(async ({ token, dispatch, changeAnyway }) => {
    await changeAnyway(
      () => dispatch(markNotificationsSeen(ids)),
      () => service.seenNotifications(token, ids),
      getNumberOfNotifications(),
    );
  });
}
