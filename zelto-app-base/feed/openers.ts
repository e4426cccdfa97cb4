/*
 * Opens the screen with a list of posts, by default as a video list, for signed-in users and asks
 * others to log in. The hash tag opener only fills in the target type and goes through the same
 * checks.
 */
import { APP_BACKGROUND } from 'common-components/theme/colors';
import { loginPrompt } from 'zelto-app-base/login/openers';
import { FEED_TARGET_TYPE_HASHTAG, FEED_TARGET_TYPE_VIDEO, type FeedTargetType } from 'zelto-app-base/model/categories';
import { FEED_LIST_PAGE } from 'zelto-app-base/model/screenNames';
import { makeComponentId, pushScreen } from 'zelto-app-base/navigation/presentation';
import { isLogin } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';

interface ListedFeed {
  id?: string;
  targetType?: FeedTargetType;
}

export function openFeedListPage({ id, targetType = FEED_TARGET_TYPE_VIDEO }: ListedFeed): ThunkAction<void> {
  return (dispatch, getState) => {
    // Checked before the id, so a signed-out user gets the prompt even if there is nothing to
    // open.
    if (!isLogin(getState())) {
      dispatch(loginPrompt());
    } else if (id) {
      dispatch(
        pushScreen({
          componentId: makeComponentId(FEED_LIST_PAGE, id),
          componentName: FEED_LIST_PAGE,
          passProps: { id, targetType },
          options: { layout: { backgroundColor: APP_BACKGROUND } },
        }),
      );
    }
  };
}

/**
 * Without a hash tag the id is undefined, and a signed-in user stays on the current screen.
 */
export function openHashTagFeedListPage({ hashTag }: { hashTag?: string }): ThunkAction<void> {
  return openFeedListPage({ id: hashTag, targetType: FEED_TARGET_TYPE_HASHTAG });
}
