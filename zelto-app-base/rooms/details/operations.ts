import { delay } from 'es-toolkit';
import type { PickedMedia } from 'common-components/composer/MediaPickerButton';
import { updateConversationInfo } from 'zelto-app-base/chat/conversations/operations';
import { updateAvatarChangeKey } from 'zelto-app-base/media/state';
import { uploadPicture } from 'zelto-app-base/media/uploadPicture';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { ThunkAction } from 'zelto-app-base/store/types';

/** Time for the service to process a new picture. */
const PROCESSING_TIME = 3 * TIME_SEC;

/** Resolves when the new picture is visible for everyone, or when the change has failed. */
export function changeConversationPicture(conversationId: string, picture: PickedMedia): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const avatarMediaCode = await dispatch(uploadPicture(picture));
    if (!avatarMediaCode) return;
    if (!(await dispatch(updateConversationInfo(conversationId, { avatarMediaCode })))) return;
    await delay(PROCESSING_TIME);
    dispatch(updateAvatarChangeKey());
  };
}
