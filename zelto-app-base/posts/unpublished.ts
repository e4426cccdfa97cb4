import { listenToOtherPages, whenEnded } from 'platform/otherPages';
import { selectPerson } from 'zelto-app-base/session/selectors';
import type { StoreAction, ThunkAction } from 'zelto-app-base/store/types';
import { changeUnpublished } from './state';

/** What a page that publishes a post tells the app's other pages. */
export interface PublishingNews {
  person: string | null;
  action: StoreAction;
}

/** By this name the pages know what one of them is at. */
export const publishingOf = (postId: string) => `publish ${postId}`;

/** What was being published when a page ended has failed, unless another page is at it: then that one tells how it goes. */
export const followPublishing: ThunkAction<void> = (dispatch, getState) => {
  listenToOtherPages<PublishingNews>(({ person, action }) => {
    if (person === selectPerson(getState())) dispatch(action);
  });
  const getPosts = () => getState().postInfoState.unpublished;
  const isPending = (id: string) => typeof getPosts().get(id)?.progress === 'number';
  for (const id of Array.from(getPosts().keys()).filter(isPending)) {
    void whenEnded(publishingOf(id)).then(() => {
      if (isPending(id)) dispatch(changeUnpublished(id, { progress: undefined, publishError: true }));
    });
  }
};
