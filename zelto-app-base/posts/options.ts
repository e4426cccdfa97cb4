/*
 * Builds the menu of actions for one post and provides two of its actions, reporting and banning,
 * as thunks that other code can also dispatch. The menu is put together from a single snapshot of
 * the state: the signed-in user's rights to the post decide which entries appear, and each entry
 * dispatches its own thunk when pressed. Reporting and banning only hand a callback to a further
 * dialog or operation, so the follow-up work waits until that callback is called.
 */
import { confirmBriefly } from 'zelto-app-base/alerts/confirmBriefly';
import { showOptions } from 'zelto-app-base/alerts/options';
import { isValidFeedInfo } from 'zelto-app-base/model/attachments';
import { REPORT_CONTENT_TYPE_FEED } from 'zelto-app-base/model/reports';
import { confirmBan } from 'zelto-app-base/moderation/confirmBan';
import { reportContent } from 'zelto-app-base/moderation/operations';
import { findRights } from 'zelto-app-base/moderation/selectors';
import { blockUsers } from 'zelto-app-base/people/operations';
import { editFeed } from 'zelto-app-base/postEditor/openers';
import { selectBookmarkedFeeds } from 'zelto-app-base/search/history/selectors';
import { addFeedBookmark, removeFeedBookmark } from 'zelto-app-base/search/history/state';
import { selectUserId } from 'zelto-app-base/session/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { isStaging } from 'zelto-app-base/updater/selectors';
import { adminAbortFeed, deleteFeed } from './operations';
import { selectPostInfos } from './selectors';

type Opener = ThunkAction<void>;

export function showFeedOptions(postId: string): Opener {
  return (dispatch, getState) => {
    const state = getState();
    const post = selectPostInfos(state)?.get(postId);
    // No menu opens for a signed-out user, for a post that isn't held, or for one whose record
    // fails the validity check.
    if (!selectUserId(state) || !post || !isValidFeedInfo(post)) return;
    const { isOwn, isDeletable, isEditable, isDirector } = findRights(state, post);
    if (isOwn && !isDeletable && !isEditable) return;
    // Read once when the menu opens, so that the label, the action and the confirmation agree even
    // if the bookmark changes while the menu is shown.
    const isBookmarked = selectBookmarkedFeeds(state)?.has(postId);
    showOptions(
      [
        isEditable && { label: commonLabels.editFeed, onPress: () => dispatch(editFeed(postId)) },
        {
          label: isBookmarked ? commonLabels.unbookmark : commonLabels.bookmark,
          onPress() {
            dispatch(isBookmarked ? removeFeedBookmark({ id: postId }) : addFeedBookmark({ id: postId }));
            confirmBriefly(isBookmarked ? sentences.unbookmarked : sentences.bookmarked);
          },
        },
        isDeletable && {
          label: isOwn ? commonLabels.delFeed : commonLabels.hideFeed,
          onPress: () => void dispatch(deleteFeed(postId)),
        },
        isDirector && {
          label: commonLabels.banContent,
          onPress: () => dispatch(abortFeedWithAlert(postId)),
          isDestructive: true,
        },
        !isDirector &&
          !isOwn && {
            label: commonLabels.reportBadContent,
            onPress: () => dispatch(reportFeed(postId)),
            isDestructive: true,
          },
      ],
      isStaging(state) ? postId : undefined,
    );
  };
}

/** Also blocks the owner of the post. */
export function reportFeed(postId: string): Opener {
  return (dispatch, getState) => {
    // The owner is looked up before the report starts, so the block still finds its target if the
    // post leaves the state in the meantime.
    const ownerId = selectPostInfos(getState())?.get(postId)?.owner?.id;
    const leaveOwner = () => {
      if (ownerId) void dispatch(blockUsers([ownerId]));
    };
    dispatch(reportContent({ contentType: REPORT_CONTENT_TYPE_FEED, contentId: postId, postAction: leaveOwner }));
  };
}

export function abortFeedWithAlert(postId: string): Opener {
  return (dispatch) => confirmBan(() => void dispatch(adminAbortFeed(postId)));
}
