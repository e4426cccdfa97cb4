import type { PickedMedia } from 'common-components/composer/MediaPickerButton';
import { notifyError } from 'zelto-app-base/alerts/alerts';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { commonErrors } from 'zelto-app-base/strings/common';
import { uploadMultiple, type UploadOptions } from './upload';

/** Uploads a picture of a person or group. Returns its code, or shows an error. */
export function uploadPicture(picture: PickedMedia, options?: UploadOptions): ThunkAction<Promise<string | undefined>> {
  return async (dispatch) => {
    const fail = () => notifyError(commonErrors.errorUploadingAvatar);
    let mediaCode: string | undefined;
    const receive = ([medium]: { mediaCode?: string }[]) => {
      mediaCode = medium?.mediaCode;
      if (!mediaCode) fail();
    };
    await dispatch(uploadMultiple([picture], options, receive, fail));
    return mediaCode;
  };
}
