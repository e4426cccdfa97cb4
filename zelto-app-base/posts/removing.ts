import { withdrawFromLists } from 'zelto-app-base/feed/withdrawing';
import { selectNotificationsAbout } from 'zelto-app-base/notifications/selectors';
import { deleteNotifications } from 'zelto-app-base/notifications/state';
import type { AccessToken } from 'zelto-app-base/service-client/request';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { forgetUnpublished, updateFeedInfos } from './state';

/** Removes a post, its unpublished changes and its notifications from all lists and screens. */
export function withdrawPost(id: string): ThunkAction<void> {
  return (dispatch, getState) => {
    const about = selectNotificationsAbout(getState(), [id]);
    if (about.length) dispatch(deleteNotifications(about));
    dispatch(forgetUnpublished(id));
    dispatch(withdrawFromLists([id]));
    dispatch(updateFeedInfos([{ id, error: true }]));
  };
}

/** Removes a post or comment at once. If the service refuses, it comes back, and the user is told why. */
export function remove(
  withdraw: ThunkAction<void>,
  send: (token: AccessToken) => Promise<unknown>,
  again: Operation<object>,
): Operation<boolean> {
  return inSession(async ({ token, dispatch, change }) => {
    await change(
      () => dispatch(withdraw),
      () => send(token),
      again,
    );
    return true;
  });
}
