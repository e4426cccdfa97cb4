import { listenToOtherPages, whenEnded } from 'platform/otherPages';
import { isBeingPublished } from 'zelto-app-base/model/posts';
import { selectPerson } from 'zelto-app-base/session/selectors';
import type { StoreAction, ThunkAction } from 'zelto-app-base/store/types';
import { changeUnpublished } from './state';

/** Message to the app's other open pages about a post that is being published. */
export interface PublishingNews {
  person: string | null;
  action: StoreAction;
}

/** Name of the lock that a page holds while it publishes the post. */
export const publishingOf = (postId: string) => `publish ${postId}`;

/**
 * Marks posts as failed whose page was closed during publishing. If another open page is publishing them, follows its
 * messages instead.
 */
export const followPublishing: ThunkAction<void> = (dispatch, getState) => {
  listenToOtherPages<PublishingNews>(({ person, action }) => {
    if (person === selectPerson(getState())) dispatch(action);
  });
  const getPosts = () => getState().postInfoState.unpublished;
  const isPending = (id: string) => isBeingPublished(getPosts().get(id));
  for (const id of Array.from(getPosts().keys()).filter(isPending)) {
    void whenEnded(publishingOf(id)).then(() => {
      if (isPending(id)) dispatch(changeUnpublished(id, { progress: undefined, publishError: true }));
    });
  }
};
