import { Set } from 'immutable';
import { currentTime } from 'platform/clock';
import { FORM_INVITATION, getForm } from 'zelto-app-base/forms/selectors';
import { getUserAvatarUrl } from 'zelto-app-base/model/addresses';
import type { ThunkAction } from 'zelto-app-base/store/types';
import '../slices';
import { addInvitation, type InvitationType } from './state';

interface InvitationForm {
  type?: InvitationType;
  title?: string;
  description?: string;
  place?: string;
  time?: string;
}

/** Fixed owner, because invitations exist only on this device so far. */
const OWNER = { ownerId: '1', ownerName: 'Nguyễn Văn An', ownerAvatarUrl: getUserAvatarUrl('1') };

/** Creates an invitation from the form and keeps the form for the next one. */
export function createInvitation(): ThunkAction<void> {
  return (dispatch, getState) => {
    const { type, title, description, place, time } = getForm(FORM_INVITATION, getState) as InvitationForm;
    const createdTimeMs = currentTime();
    dispatch(
      addInvitation({
        ...OWNER,
        id: String(createdTimeMs),
        type,
        title,
        description,
        time,
        location: place,
        participants: Set(),
        createdTimeMs,
      }),
    );
  };
}
