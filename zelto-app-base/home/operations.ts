import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { trigger } from 'platform/haptics';
import { comments } from 'zelto-app-base/comments/feature';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { FORM_HOME_PAGE } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import { autoPlay, setActivePlayer } from 'zelto-app-base/media/operations';
import { HAPTIC_DEFAULT_OPTIONS, NETWORK_STATE_WIFI } from 'zelto-app-base/model/appConstants';
import { viewFeeds } from 'zelto-app-base/posts/operations';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { CARD_TYPE_FEED, type HomeCard, isContentCard } from './deck';
import { isHomeRefreshDue, markHomeRefreshed } from './deckHandle';

/** Reloads the feed with the sound and vibration of a manual refresh. */
export function loadHomePagePosts(): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    markHomeRefreshed();
    SoundPlayer.playPullDown();
    if (!(await dispatch(loadPosts({ refreshed: true })))) return;
    trigger('impactMedium', HAPTIC_DEFAULT_OPTIONS);
    SoundPlayer.playRefresh();
  };
}

function refreshQuietly(): ThunkAction<void> {
  return (dispatch) => {
    if (!isHomeRefreshDue()) return;
    markHomeRefreshed();
    void dispatch(loadPosts({ refreshed: true }));
  };
}

/** Called when a card becomes visible: plays its video and loads the comments of a post. */
export function viewCard(card?: HomeCard): ThunkAction<void> {
  return (dispatch) => {
    if (!card || !isContentCard(card.type)) {
      dispatch(setActivePlayer());
      return;
    }
    if (card.type === CARD_TYPE_FEED) {
      void dispatch(comments('loadComments')({ threadId: card.id, isRefresh: true }));
      void dispatch(viewFeeds([card.id]));
    }
    void dispatch(autoPlay(card.id, NETWORK_STATE_WIFI));
  };
}

/** Stores which card the user is on; undefined while the cards are moving. */
export function changePage(index: number, cardId?: string): ThunkAction<void> {
  return (dispatch) => {
    dispatch(changeValue(FORM_HOME_PAGE, 'pageId', cardId));
    if (index <= 0) dispatch(refreshQuietly());
  };
}
