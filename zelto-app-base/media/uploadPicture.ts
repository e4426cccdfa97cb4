import type { PickedMedia } from 'common-components/composer/MediaPickerButton';
import { notifyError } from 'zelto-app-base/alerts/alerts';
import type { Operation } from 'zelto-app-base/store/types';
import { commonErrors } from 'zelto-app-base/strings/common';
import { uploadMultiple, type UploadOptions } from './upload';

/** Uploads a picture of a person or group. Returns its code, or shows an error. */
export function uploadPicture(picture: PickedMedia, options?: UploadOptions): Operation<string> {
  return async (dispatch) => {
    const uploaded = await dispatch(uploadMultiple([picture], options));
    const mediaCode = uploaded?.[0]?.mediaCode;
    if (!mediaCode) notifyError(commonErrors.errorUploadingAvatar);
    return mediaCode;
  };
}
