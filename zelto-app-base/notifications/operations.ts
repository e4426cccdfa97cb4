import { currentTime } from 'platform/clock';
import type { Notification, NotificationWire } from 'zelto-app-base/model/notifications';
import { createPageAdder } from 'zelto-app-base/model/paging';
import type { PagingToken } from 'zelto-app-base/model/records';
import * as service from 'zelto-app-base/service-client/notifications';
import { inAccount, inSession } from 'zelto-app-base/session/inSession';
import type { Operation } from 'zelto-app-base/store/types';
import { addNotifications, changeNumberOfNotifications, markNotificationsSeen, type NotificationState } from './state';

const PAGE_SIZE = 25;

const readPage = (token: string, nextToken?: PagingToken) => service.getNotificationList(token, { size: PAGE_SIZE, nextToken });

function toPage(page?: service.NotificationPage) {
  const toNotification = ({ unread, ageInMs = 0, ...record }: NotificationWire): Notification => ({
    ...record,
    seen: !unread,
    // the service sends ages, so that times match this device's clock
    createdTimeMs: currentTime() - ageInMs,
  });
  return { notifications: (page?.notifies ?? []).map(toNotification), loadMoreToken: page?.nextToken || null };
}

/** Whether a first page overlaps the loaded list, so that nothing is missing in between. */
function reachesList(page: ReturnType<typeof toPage>, { notifications, loadMoreToken }: NotificationState): boolean {
  const oldest = page.notifications.at(-1);
  if (!oldest || !page.loadMoreToken || loadMoreToken === undefined) return false;
  return notifications.some(({ createdTimeMs }) => createdTimeMs >= oldest.createdTimeMs);
}

/** Resets the unseen count here and on the service. */
const clearCount = inSession(async ({ token, dispatch, getState, changeAnyway }) => {
  const show = () => dispatch(changeNumberOfNotifications());
  const clear = async () => {
    await service.clearNumberNotifications(token);
    return true;
  };
  const isCleared = await changeAnyway(show, clear, getNumberOfNotifications()).catch(() => false);
  // an earlier answer may have brought it back
  if (!isCleared || getState().notificationState.numberOfNotifications) void dispatch(getNumberOfNotifications());
});

/** Loads the first page. With `clear`, used while the list is visible, also resets the unseen count. */
export function refreshNotificationList(clear = true): Operation<boolean> {
  return inSession(async ({ token, dispatch, getState, load }) => {
    const add = createPageAdder(() => getState().notificationState.loadMoreToken);
    const page = await load(readPage(token), (answer) => {
      const { notifications, loadMoreToken } = toPage(answer);
      // keep the loaded list during an automatic refresh, so that the user doesn't lose their place
      const isLaidOver = !clear && reachesList({ notifications, loadMoreToken }, getState().notificationState);
      add(() => dispatch(addNotifications(isLaidOver ? { notifications } : { notifications, loadMoreToken, refresh: true })));
    });
    if (page && clear) void dispatch(clearCount);
    return Boolean(page);
  });
}

/** Does nothing at the end of the list. */
export function loadMoreNotificationList(): Operation<boolean> {
  return inSession(async ({ token, dispatch, getState, load }) => {
    const readToken = () => getState().notificationState.loadMoreToken;
    const nextToken = readToken();
    if (!nextToken) return true;
    const add = createPageAdder(readToken, nextToken);
    let isAdded = false;
    const page = await load(readPage(token, nextToken), (answer) => {
      isAdded = add(() => dispatch(addNotifications(toPage(answer))));
    });
    // the list was reloaded meanwhile
    if (page && !isAdded && readToken()) return dispatch(loadMoreNotificationList());
    return Boolean(page);
  });
}

/** Loads the unseen count and returns it. Also loads the list if there is something new. */
export function getNumberOfNotifications(): Operation<number> {
  return inAccount(async ({ token, dispatch, load }) => {
    const answer = await load(service.getNumberNotifications(token), ({ unseenCount }) => {
      dispatch(changeNumberOfNotifications(unseenCount));
      if (unseenCount) void dispatch(refreshNotificationList(false));
    });
    return answer && (answer.unseenCount ?? 0);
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
