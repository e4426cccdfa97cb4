import { runOperation } from 'common-components/registries';
import { openFeedDetail } from 'zelto-app-base/comments/openers';
import type { FeedDetailProps } from 'zelto-app-base/comments/FeedDetailPage';
import { HOME_PAGE, MORE_PAGE, NOTIFICATION_PAGE } from 'zelto-app-base/model/screenNames';
import { changeTab } from 'zelto-app-base/navigation/operations';
import { presentFirst } from 'zelto-app-base/navigation/presentation';
import { getCurrentTabIndex, getTabIndex } from 'zelto-app-base/navigation/routeTracker';
import type { ThunkAction } from 'zelto-app-base/store/types';

const TABS_WITH_POSTS = [HOME_PAGE, NOTIFICATION_PAGE, MORE_PAGE].map(getTabIndex);

/** Opens a post or comment on the current tab, or on the Notifications tab if the current one has no posts. */
export function openDetail(detail: Partial<FeedDetailProps>): ThunkAction<void> {
  return (dispatch) =>
    void presentFirst(() => {
      const isOnTabWithPosts = TABS_WITH_POSTS.includes(getCurrentTabIndex());
      if (!isOnTabWithPosts) dispatch(changeTab(getTabIndex(NOTIFICATION_PAGE)));
      dispatch(openFeedDetail({ ...detail, componentId: isOnTabWithPosts ? undefined : NOTIFICATION_PAGE }));
    });
}

/** Opens the conversation that the message belongs to. */
export function openConversation(place: { conversationId?: string; topicId?: string }): ThunkAction<void> {
  return () => void presentFirst(() => void runOperation('openChat', place));
}

/** Opens the livecam of the given streamer. */
export function openLivecam({ streamerId }: { streamerId: string }): ThunkAction<void> {
  return () => void presentFirst(() => void runOperation('openChatCamPlayer', { streamerId }));
}
