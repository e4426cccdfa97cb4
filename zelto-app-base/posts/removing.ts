import { informOfRefusal } from 'zelto-app-base/alerts/alerts';
import { type Withdrawal, withdrawFromLists } from 'zelto-app-base/feed/withdrawing';
import { selectNotificationsAbout } from 'zelto-app-base/notifications/selectors';
import { addNotifications, deleteNotifications } from 'zelto-app-base/notifications/state';
import type { AccessToken, ApiError } from 'zelto-app-base/service-client/request';
import { inSession } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { removals } from './ownChanges';
import { forgetUnpublished, keepUnpublished, updateFeedInfos } from './state';

/** Removes a post, its unpublished changes and its notifications from all lists and screens. */
export function withdrawPost(id: string): Withdrawal {
  return (dispatch, getState) => {
    const { notifications } = getState().notificationState;
    const about = selectNotificationsAbout(getState(), [id]).flatMap((each) => notifications.get(each) ?? []);
    if (about.length) dispatch(deleteNotifications(about.map((notification) => notification.id)));
    const changed = getState().postInfoState.unpublished.get(id);
    dispatch(forgetUnpublished(id));
    const relist = dispatch(withdrawFromLists([id]));
    dispatch(updateFeedInfos([{ id, error: true }]));
    return () => {
      dispatch(updateFeedInfos([{ id, error: false }]));
      relist();
      if (changed) dispatch(keepUnpublished(changed));
      if (about.length) dispatch(addNotifications({ notifications: about }));
    };
  };
}

/** Removes a post or comment at once. If the service refuses, restores it and shows the reason. */
export function remove(
  id: string,
  withdraw: Withdrawal,
  send: (token: AccessToken) => Promise<unknown>,
  onDone?: () => void,
): ThunkAction<Promise<void>> {
  return inSession(async ({ token, dispatch, receive }) => {
    const bringBack = dispatch(withdraw);
    const sent = removals.follow(id, send(token));
    const failure = await receive(sent.then(() => undefined, (reason: ApiError) => reason));
    if (failure) {
      bringBack();
      informOfRefusal(failure);
    } else {
      onDone?.();
    }
  });
}
