/*
 * Turns a pushed online status into an update of the stored contact, and announces people who come
 * online. A person without a valid contact is loaded instead.
 */
import { notifyOnline } from 'common-components/people/onlineNotices';
import { currentTime } from 'platform/clock';
import { STATUS_OFFLINE, STATUS_ONLINE } from 'zelto-app-base/model/domain';
import { isValidContact } from 'zelto-app-base/model/names';
import type { NotificationData } from 'zelto-app-base/model/notifications';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { getUserProfiles } from './operations';
import { updateContacts } from './state';

/**
 * The service reports the online status of chat contacts only. If the profile is missing, it is loaded and contains the
 * status.
 */
export function handleOnlineStatusPush({ ownerId, status, lastOnline }: NotificationData): ThunkAction<void> {
  return (dispatch, getState) => {
    if (!ownerId || !status) return;
    if (!isValidContact(getState().contactState.contacts.get(ownerId))) {
      void dispatch(getUserProfiles({ ids: [ownerId] }));
    } else if (status === STATUS_ONLINE || status === STATUS_OFFLINE) {
      // A push without a time counts as now. A time of 0 is kept, since only null and undefined
      // are replaced.
      const onlineStatus = { status, lastOnline: lastOnline ?? currentTime() };
      dispatch(updateContacts([{ id: ownerId, isChatContact: true, onlineStatus }]));
    }
    // Also reached for a missing profile, whose loading isn't awaited, so the notice may come
    // before the contact is stored.
    if (status === STATUS_ONLINE) notifyOnline({ id: ownerId });
  };
}
