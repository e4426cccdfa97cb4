import type { PickedMedia } from 'common-components/composer/MediaPickerButton';
import { informOfRefusal } from 'zelto-app-base/alerts/alerts';
import { updateCommentInfos } from 'zelto-app-base/comments/state';
import { updateAvatarChangeKey } from 'zelto-app-base/media/state';
import { uploadPicture } from 'zelto-app-base/media/uploadPicture';
import type { CommentInfo, PostInfo } from 'zelto-app-base/model/records';
import * as people from 'zelto-app-base/people/operations';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import { inTurn } from 'zelto-app-base/service-client/inTurn';
import type { AccountInfo } from 'zelto-app-base/service-client/people';
import { ApiError } from 'zelto-app-base/service-client/request';
import { selectPerson } from 'zelto-app-base/session/selectors';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';

type Profile = Pick<AccountInfo, 'id' | 'revision'>;
type Changes = Omit<Parameters<typeof people.updateAccountInfo>[0], 'avatarMediaCode'>;

interface ProfileChanges extends Changes {
  avatarFile?: PickedMedia;
}

/** Posts and comments contain the revision of their owner's picture, so they must be updated. */
function renewOwnContents({ id, revision }: Profile): ThunkAction<void> {
  return (dispatch, getState) => {
    const { postInfoState, commentInfoState } = getState();
    const renew = (contents: Iterable<PostInfo | CommentInfo>) =>
      Array.from(contents).flatMap((content) =>
        content.owner && content.owner.id === id ? { id: content.id, owner: { ...content.owner, revision } } : [],
      );
    dispatch(updateFeedInfos(renew(postInfoState.postInfos.values())));
    dispatch(updateCommentInfos(renew(commentInfoState.commentInfos.values())));
  };
}

/** Uploads a picture and sets it as the user's profile picture. Shows an error on failure. */
function changeAvatar(avatarFile: PickedMedia): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const avatarMediaCode = await dispatch(uploadPicture(avatarFile, { target: 'avatar' }));
    if (!avatarMediaCode) return;
    const account = await dispatch(people.updateAccountInfo({ avatarMediaCode }));
    if (account instanceof ApiError) informOfRefusal(account);
    else if (account) {
      dispatch(updateAvatarChangeKey());
      dispatch(renewOwnContents(account));
    }
  };
}

/**
 * Changes the user's profile. Resolves when all changes have succeeded or failed. The result is about the fields without
 * the picture.
 */
export function updateAccountInfo({ avatarFile, ...changes }: ProfileChanges): Operation<AccountInfo | ApiError> {
  return async (dispatch, getState) => {
    const person = selectPerson(getState());
    const isEmpty = !Object.values(changes).some(Boolean);
    const sending = isEmpty ? undefined : dispatch(people.updateAccountInfo(changes));
    const sendAvatar = async () => {
      // another user may sign in while it waits
      if (avatarFile && selectPerson(getState()) === person) await dispatch(changeAvatar(avatarFile));
    };
    // the last choice wins
    if (avatarFile) await inTurn('avatar', sendAvatar);
    return sending;
  };
}
