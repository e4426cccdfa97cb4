import { notifyOnline } from 'common-components/people/onlineNotices';
import { STATUS_OFFLINE, STATUS_ONLINE } from 'zelto-app-base/model/domain';
import { isValidContact } from 'zelto-app-base/model/names';
import type { NotificationData } from 'zelto-app-base/model/notifications';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { getUserProfiles } from './operations';
import { updateContacts } from './state';

/** Whose presence the service tells is a chat contact. Their profile tells it too, if it has to be loaded first. */
export function handleOnlineStatusPush({ ownerId, status, lastOnline }: NotificationData): ThunkAction<void> {
  return (dispatch, getState) => {
    if (!ownerId || !status) return;
    if (!isValidContact(getState().contactState.contacts.get(ownerId))) {
      void dispatch(getUserProfiles({ ids: [ownerId] }));
    } else if (status === STATUS_ONLINE || status === STATUS_OFFLINE) {
      const onlineStatus = { status, lastOnline: lastOnline ?? Date.now() };
      dispatch(updateContacts([{ id: ownerId, isChatContact: true, onlineStatus }]));
    }
    if (status === STATUS_ONLINE) notifyOnline({ id: ownerId });
  };
}
