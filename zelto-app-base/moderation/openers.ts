/*
 * Builds the action sheets and confirmation alerts with which people edit, hide, report, block or
 * ban posts, comments and other users. Each exported function returns a thunk that reads the store
 * when dispatched, works out which rows apply and hands them to `showOptions`; a pressed row
 * dispatches an operation or another opener. For posts and comments the rows come from the same
 * rights check, so both sheets follow the same pattern. Reports go through `reportContent` or
 * `reportAccount`, which ask for confirmation themselves, whereas blocking a user and banning
 * content are confirmed by alerts built here.
 */
import { alert } from 'platform/dialogs';
import { confirmBriefly } from 'zelto-app-base/alerts/confirmBriefly';
import { type Option, showOptions } from 'zelto-app-base/alerts/options';
import { copyText } from 'zelto-app-base/clipboard/copyText';
import { openCommentEdidtor } from 'zelto-app-base/comments/openers';
import { adminAbortComment, deleteComment } from 'zelto-app-base/comments/operations';
import { selectCommentInfos } from 'zelto-app-base/comments/selectors';
import { openChatcamBalloon, openLivecamPlayer } from 'zelto-app-base/live/openers';
import { selectChatCamStreamMap } from 'zelto-app-base/live/selectors';
import { isValidCommentInfo, isValidFeedInfo } from 'zelto-app-base/model/attachments';
import { openMediaViewer } from 'zelto-app-base/media/openers';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import type { CommentInfo, PostInfo } from 'zelto-app-base/model/records';
import { REPORT_CONTENT_TYPE_COMMENT, REPORT_CONTENT_TYPE_FEED } from 'zelto-app-base/model/reports';
import { ROLE_DIRECTOR } from 'zelto-app-base/model/roles';
import { USER_PAGE } from 'zelto-app-base/model/screenNames';
import {
  CHAT_CAM_PRIVACY_PUBLIC,
  CHAT_CAM_STREAM_MODE_CHATCAM,
  CHAT_CAM_STREAM_MODE_LIVECAM,
  CHAT_CAM_TYPE_SUBCRIBERS,
} from 'zelto-app-base/model/streams';
import { extractPeopleTags, isBlank, toInlineText } from 'zelto-app-base/model/text';
import { getCurrentScreenProps } from 'zelto-app-base/navigation/BaseScreen';
import { openUserPage } from 'zelto-app-base/people/openers';
import { blockUsers } from 'zelto-app-base/people/operations';
import { selectContacts, selectPhoneBook, selectProfilePicture } from 'zelto-app-base/people/selectors';
import { editFeed } from 'zelto-app-base/postEditor/openers';
import { adminAbortFeed, deleteFeed } from 'zelto-app-base/posts/operations';
import { selectPostInfos } from 'zelto-app-base/posts/selectors';
import { adminBlockChatFeature, banMemberFromRooms } from 'zelto-app-base/rooms/bans';
import { selectBookmarkedFeeds } from 'zelto-app-base/search/history/selectors';
import { addFeedBookmark, removeFeedBookmark } from 'zelto-app-base/search/history/state';
import { selectRoles, selectUserId } from 'zelto-app-base/session/selectors';
import type { Dispatch, RootState, ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings, sentences } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { isStaging } from 'zelto-app-base/updater/selectors';
import { reportAccount, reportContent } from './operations';
import { isModerator } from './selectors';

/**
 * Dispatching an opener gives back nothing, so a caller can't tell from the result whether a sheet
 * was shown or what was picked.
 */
type Opener = ThunkAction<void>;

/**
 * True while the deadline lies in the future. A missing time that converts to nothing falls back
 * to 0, the start of 1970, so the right counts as expired instead of unlimited.
 */
const isAhead = (time?: string) => Date.now() < (toMsFromIso8601(time) ?? 0);

/** What the user may do with a post or a comment. */
function findRights(state: RootState, { owner, deletableBefore, editableBefore }: PostInfo | CommentInfo) {
  // The explicit test of `owner` keeps content without an owner from counting as one's own when no
  // user id is known either, where undefined would equal undefined. `isDeletable` doesn't depend
  // on this result: for content of others the same deadline allows hiding. Editing needs both
  // ownership and time, so a future `editableBefore` on somebody else's post still gives no edit
  // row.
  const isOwn = Boolean(owner) && owner?.id === selectUserId(state);
  return {
    isOwn,
    isDeletable: isAhead(deletableBefore),
    isEditable: isOwn && isAhead(editableBefore),
    isDirector: selectRoles(state)?.includes(ROLE_DIRECTOR) ?? false,
  };
}

/**
 * Rows that don't apply are false in the list instead of being filtered here, so the order below
 * is the order on screen. A director gets the ban row and never the report row; a report is
 * offered just to other people who don't own the post.
 */
export function showFeedOptions(postId: string): Opener {
  return (dispatch, getState) => {
    const state = getState();
    const post = selectPostInfos(state)?.get(postId);
    // Nothing opens without a signed-in user, for an unknown post or for one that fails the
    // validity check, for example a post marked with an error after its deletion.
    if (!selectUserId(state) || !post || !isValidFeedInfo(post)) return;
    const { isOwn, isDeletable, isEditable, isDirector } = findRights(state, post);
    // An own post past both deadlines gets no sheet at all, not even for the bookmark. With one
    // deadline still ahead, the sheet opens with the bookmark row and the rows that are still
    // allowed.
    if (isOwn && !isDeletable && !isEditable) return;
    // Read once when the sheet opens, so the label, the action and the message in the bookmark row
    // agree with each other even if the bookmark changes while the sheet is open.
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
          // One operation serves both labels: the owner sees it as deleting, others as hiding.
          // `void` drops the result, so the sheet doesn't wait for the outcome.
          onPress: () => void dispatch(deleteFeed(postId)),
        },
        isDirector && {
          label: commonLabels.banContent,
          // Goes through the alert, because the ban must be confirmed before anything is
          // dispatched to remove the post.
          onPress: () => dispatch(abortFeedWithAlert(postId)),
          isDestructive: true,
        },
        !isDirector &&
          !isOwn && {
            label: commonLabels.reportBadContent,
            // Needs no alert here: the report operation asks for confirmation before it sends
            // anything.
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
    // Looked up before the report starts and kept in the closure, so the later block doesn't
    // depend on the post still being in the store. An unknown post or owner doesn't stop the
    // report; it just leaves nobody to block.
    const ownerId = selectPostInfos(getState())?.get(postId)?.owner?.id;
    const leaveOwner = () => {
      if (ownerId) void dispatch(blockUsers([ownerId]));
    };
    // Passed as `postAction`, so the block waits until the user closes the thanks. If the report
    // fails while the thanks are still open, they are taken back and the owner isn't blocked.
    dispatch(reportContent({ contentType: REPORT_CONTENT_TYPE_FEED, contentId: postId, postAction: leaveOwner }));
  };
}

/**
 * Differs from the sheet for posts in that an own comment past its deadlines still gets one, as
 * its text can be copied. A comment with blank text has no copy row.
 */
export function showCommentOptions(commentId: string): Opener {
  return (dispatch, getState) => {
    const state = getState();
    const comment = selectCommentInfos(state)?.get(commentId);
    if (!comment || !isValidCommentInfo(comment)) return;
    const { isOwn, isDeletable, isEditable, isDirector } = findRights(state, comment);
    const copy = () => {
      // Mentions are stored as codes inside the message. They are resolved with the contacts and
      // the phone book as they were when the sheet opened, so that names are copied instead of
      // codes.
      const { text } = extractPeopleTags(comment.message, selectContacts(state), selectPhoneBook(state));
      void copyText(text ?? '');
    };
    showOptions([
      !isBlank(comment.message) && { label: commonLabels.copy, onPress: copy },
      isEditable && { label: commonLabels.editComment, onPress: () => dispatch(openCommentEdidtor(commentId)) },
      isDeletable && {
        label: isOwn ? commonLabels.delComment : commonLabels.hideComment,
        // Removes the comment without a further question, unlike the ban row, which asks first.
        onPress: () => void dispatch(deleteComment(commentId)),
      },
      isDirector && {
        label: commonLabels.banComment,
        onPress: () => dispatch(abortCommentWithAlert(commentId)),
        isDestructive: true,
      },
      !isDirector &&
        !isOwn && {
          label: commonLabels.reportBadContent,
          // Opens a second sheet, where the user chooses between reporting alone and reporting
          // with a block.
          onPress: () => dispatch(reportComment({ id: commentId })),
          isDestructive: true,
        },
    ]);
  };
}

/** Offers to report a comment, with or without blocking its owner. The comment is hidden in both cases. */
export function reportComment({ id }: { id: string }): Opener {
  return (dispatch, getState) => {
    const comment = selectCommentInfos(getState())?.get(id);
    if (!comment) return;
    const { owner } = comment;
    // Both rows send the same report and differ just in what follows once the thanks are closed.
    // If the report fails before that, neither step runs and the comment stays in its thread.
    const report = (postAction: () => void) =>
      dispatch(reportContent({ contentType: REPORT_CONTENT_TYPE_COMMENT, contentId: id, postAction }));
    const leave = () => void dispatch(deleteComment(id));
    function leaveOwner() {
      // The block is skipped for an owner without an id, but the comment is still hidden. Neither
      // operation is awaited, so hiding doesn't wait for the block to succeed.
      if (owner?.id) void dispatch(blockUsers([owner.id]));
      leave();
    }
    showOptions([
      { label: commonLabels.report, onPress: () => report(leave) },
      {
        label: commonLabels.formatString(commonLabels.reportAndBlock, toInlineText(owner?.name)),
        onPress: () => report(leaveOwner),
        isDestructive: true,
      },
    ]);
  };
}

export function showUserPageOptions(userId: string): Opener {
  return (dispatch, getState) => {
    const state = getState();
    // People can't block or report themselves, so their own page gives no sheet.
    if (userId === selectUserId(state)) return;
    const name = selectContacts(state)?.get(userId)?.name;
    showOptions(
      [
        { label: commonLabels.block, onPress: () => dispatch(blockUserWithAlert(userId)) },
        {
          label: commonLabels.report,
          // Blocks the person as well, as soon as the report is confirmed. The block row above
          // therefore serves those who want to block without reporting.
          onPress: () => dispatch(reportAccount({ contactId: userId })),
          isDestructive: true,
        },
        isModerator(state) && {
          label: commonLabels.permissions,
          // Leads to a second sheet, which checks again that the user is a moderator and that the
          // person is someone else.
          onPress: () => dispatch(showAdminOptionsForUser(userId)),
        },
      ],
      toInlineText(name),
    );
  };
}

/** Shows the permissions that moderators can remove from a person. */
export function showAdminOptionsForUser(userId: string): Opener {
  return (dispatch, getState) => {
    const state = getState();
    // Repeated here although the user page already checks both, because this opener is exported
    // and can be dispatched from elsewhere.
    if (userId === selectUserId(state) || !isModerator(state)) return;
    showOptions([
      {
        label: commonLabels.banFromAllRooms,
        // Both rows act as soon as they are pressed, with no alert in between.
        onPress: () => void dispatch(banMemberFromRooms({ memberId: userId })),
      },
      { label: commonLabels.banChatFeature, onPress: () => void dispatch(adminBlockChatFeature(userId)) },
    ]);
  };
}

/** Option to watch a person's public stream. */
function findStreamOption(state: RootState, userId: string, dispatch: Dispatch): Option | undefined {
  // A person without a stream falls back to an empty object, which leaves the fields undefined, so
  // the test below fails and no option is offered.
  const { alive, streamMode, streamType, subscribeMode } = selectChatCamStreamMap(state).get(userId) ?? {};
  // The three conditions must hold together. A live stream that needs a passcode gives no option,
  // and neither does a public one that has ended.
  const isShown = alive && streamType === CHAT_CAM_TYPE_SUBCRIBERS && subscribeMode === CHAT_CAM_PRIVACY_PUBLIC;
  if (!isShown) return undefined;
  const isChatcam = streamMode === CHAT_CAM_STREAM_MODE_CHATCAM;
  return {
    label: streamMode === CHAT_CAM_STREAM_MODE_LIVECAM ? commonLabels.viewLivecam : commonLabels.viewChatcam,
    onPress: () =>
      void dispatch(
        isChatcam
          ? openChatcamBalloon({ streamerId: userId, streamType, initialPosition: 'bottom' })
          : openLivecamPlayer({ streamerId: userId }),
      ),
    isDestructive: true,
  };
}

/** Shows the options for a pressed profile picture. Leaves out the person's page if it is already open. */
export function showAvatarOptions(userId: string): Opener {
  return (dispatch, getState) => {
    if (userId === selectUserId(getState())) return;
    // Read when the sheet opens, since the same picture can be pressed on many screens. Both the
    // screen name and the id must match: on the page of another person the row for the profile is
    // still needed.
    const { componentName, id } = getCurrentScreenProps();
    const isOnPage = componentName === USER_PAGE && id === userId;
    // Reads the store again at the press, so the viewer gets the picture that is current then, not
    // the one from when the sheet opened.
    const viewPicture = () => dispatch(openMediaViewer([selectProfilePicture(getState(), userId)], { initIndex: 0 }));
    showOptions([
      findStreamOption(getState(), userId, dispatch),
      { label: commonLabels.viewProfilePicture, onPress: viewPicture, isDestructive: true },
      !isOnPage && { label: commonLabels.viewProfile, onPress: () => dispatch(openUserPage({ id: userId })) },
    ]);
  };
}

/** Removes a post or comment after a confirmation. */
function confirmBan(ban: () => void): void {
  // The wording of posts is used for comments too. The "no" button has no handler, so declining
  // changes nothing.
  alert({
    ...alertStrings.abortFeed,
    buttons: [{ text: commonLabels.no, style: 'cancel' }, { text: commonLabels.yes, onPress: ban }],
  });
}

export function abortFeedWithAlert(postId: string): Opener {
  // Returns as soon as the alert is shown; `adminAbortFeed` is dispatched later, if at all, from
  // the "yes" button.
  return (dispatch) => confirmBan(() => void dispatch(adminAbortFeed(postId)));
}

export function abortCommentWithAlert(commentId: string): Opener {
  return (dispatch) => confirmBan(() => void dispatch(adminAbortComment(commentId)));
}

/**
 * `callback` lets the caller react to a confirmed block, and it isn't called when the alert is
 * cancelled.
 */
export function blockUserWithAlert(userId: string, callback?: () => void): Opener {
  return (dispatch) => {
    function block() {
      // Not awaited, so `callback` runs right after the block has been started and must not rely
      // on its result.
      void dispatch(blockUsers([userId]));
      callback?.();
    }
    alert({
      title: alertStrings.blockUserTitle,
      message: alertStrings.blockUserDescription,
      buttons: [{ text: commonLabels.close, style: 'cancel' }, { text: commonLabels.block, onPress: block }],
    });
  };
}
