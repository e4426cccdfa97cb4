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
import type { ApiError } from 'zelto-app-base/service-client/request';
import type { ThunkAction } from 'zelto-app-base/store/types';

type Profile = Pick<AccountInfo, 'id' | 'revision'>;
type Changes = Omit<Parameters<typeof people.updateAccountInfo>[0], 'avatarMediaCode'>;

export interface ProfileChanges extends Changes {
  avatarFile?: PickedMedia;
}

/** Posts and comments say by themselves which picture their owner has. */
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

/** Puts the picture on the service and makes it the user's. When that fails, the user is told. */
function changeAvatar(avatarFile: PickedMedia): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const avatarMediaCode = await dispatch(uploadPicture(avatarFile, { target: 'avatar' }));
    if (!avatarMediaCode) return;
    const showEverywhere = (account: Profile) => {
      dispatch(updateAvatarChangeKey());
      dispatch(renewOwnContents(account));
    };
    await dispatch(people.updateAccountInfo({ avatarMediaCode }, showEverywhere, informOfRefusal));
  };
}

/**
 * Changes the user's own profile. It ends when all of it has reached the service, or has failed; `onDone` is called once
 * the service has the fields beside the picture, `onFailure` if it doesn't get them.
 */
export function updateAccountInfo(
  { avatarFile, ...changes }: ProfileChanges,
  onDone?: () => void,
  onFailure?: (failure: ApiError) => void,
): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const isEmpty = !Object.values(changes).some(Boolean);
    const send = () => dispatch(people.updateAccountInfo(changes, onDone, onFailure));
    // of two names or pictures the one that was chosen last stays
    const sending = isEmpty ? undefined : inTurn('profile', send);
    if (avatarFile) await inTurn('avatar', () => dispatch(changeAvatar(avatarFile)));
    await sending;
  };
}
