import { Listeners } from 'platform/subscription';
import { setActivePlayer } from 'zelto-app-base/media/operations';
import { COMMENT_EDITOR_PAGE, FEED_DETAIL_PAGE } from 'zelto-app-base/model/screenNames';
import { TRANSPARENT_MODAL_OPTIONS } from 'zelto-app-base/navigation/options';
import { pushScreen, showModalScreen } from 'zelto-app-base/navigation/presentation';
import { getPostInfos, viewFeeds } from 'zelto-app-base/posts/operations';
import { selectPostInfos } from 'zelto-app-base/posts/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import type { FeedDetailProps } from './FeedDetailPage';
import { seenComments } from './operations';
import { loadComments, loadCommentsTo } from './threads/operations';

interface FeedDetailRequest extends Partial<FeedDetailProps> {
  /** The screen to open it from; by default the front one. */
  componentId?: string;
}

/** Tells a screen that is already open which comment to scroll to. */
export const detailAsked = new Listeners<[FeedDetailProps]>();

/** Loads the content of the screen, up to the comment to scroll to. */
function loadDetail({ id, contentType, targetCommentId }: FeedDetailProps): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    if (contentType === 'comment') {
      void dispatch(seenComments([id]));
    } else {
      void dispatch(viewFeeds([id]));
      // a post in the store is refreshed together with its comments
      if (!selectPostInfos(getState())?.has(id)) void dispatch(getPostInfos([id]));
    }
    dispatch(setActivePlayer(id));
    await dispatch(loadComments({ threadId: id, isRefresh: true }));
    if (targetCommentId && targetCommentId !== id) await dispatch(loadCommentsTo(id, targetCommentId));
  };
}

/** Opens a post with its comments, or a comment with its replies. */
export function openFeedDetail(request: FeedDetailRequest): ThunkAction<void> {
  return (dispatch) => {
    const { componentId, id, contentType = 'feed', targetCommentId } = request;
    if (!id) return;
    const passProps: FeedDetailProps = { id, contentType, targetCommentId };
    detailAsked.emit(passProps);
    dispatch(pushScreen({ parentComponentId: componentId, componentId: id, componentName: FEED_DETAIL_PAGE, passProps }));
    void dispatch(loadDetail(passProps));
  };
}

// misspelt, but others rely on this name
export const openCommentEdidtor = (id: string) =>
  showModalScreen(COMMENT_EDITOR_PAGE, COMMENT_EDITOR_PAGE, { id }, TRANSPARENT_MODAL_OPTIONS);
