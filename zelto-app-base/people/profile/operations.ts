import type { PickedMedia } from 'common-components/composer/MediaPickerButton';
import { notifyError } from 'zelto-app-base/alerts/alerts';
import { uploadMultiple } from 'zelto-app-base/media/upload';
import * as people from 'zelto-app-base/people/operations';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { commonErrors } from 'zelto-app-base/strings/common';

type Changes = Omit<Parameters<typeof people.updateAccountInfo>[0], 'avatarMediaCode'>;

export interface ProfileChanges extends Changes {
  avatarFile?: PickedMedia;
}

/** Puts the picture on the service and makes it the user's. When it can't be put there, the user is told. */
function changeAvatar(avatarFile: PickedMedia): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    let avatarMediaCode: string | undefined;
    const receive = ([medium]: { mediaCode?: string }[]) => (avatarMediaCode = medium?.mediaCode);
    const fail = () => dispatch(notifyError(commonErrors.errorUploadingAvatar));
    await dispatch(uploadMultiple([avatarFile], { target: 'avatar' }, receive, fail));
    if (avatarMediaCode) await dispatch(people.updateAccountInfo({ avatarMediaCode }));
  };
}

/** Changes the user's own profile. It ends when all of it has reached the service, or has failed. */
export function updateAccountInfo({ avatarFile, ...changes }: ProfileChanges): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const sending = Object.values(changes).some(Boolean) ? dispatch(people.updateAccountInfo(changes)) : undefined;
    if (avatarFile) await dispatch(changeAvatar(avatarFile));
    await sending;
  };
}
