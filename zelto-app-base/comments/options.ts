/*
 * Builds the menus for a comment and connects their entries to the operations. The rights found
 * for the current user decide which entries the first menu offers. Its report entry leads to a
 * second menu, and its ban entry to a confirmation, so neither acts on the comment directly. Each
 * menu is built from the state at the time it opens.
 */
import { showOptions } from 'zelto-app-base/alerts/options';
import { copyText } from 'zelto-app-base/clipboard/copyText';
import { isValidCommentInfo } from 'zelto-app-base/model/attachments';
import { REPORT_CONTENT_TYPE_COMMENT } from 'zelto-app-base/model/reports';
import { extractPeopleTags, isBlank, toInlineText } from 'zelto-app-base/model/text';
import { confirmBan } from 'zelto-app-base/moderation/confirmBan';
import { reportContent } from 'zelto-app-base/moderation/operations';
import { findRights } from 'zelto-app-base/moderation/selectors';
import { blockUsers } from 'zelto-app-base/people/operations';
import { selectContacts, selectPhoneBook } from 'zelto-app-base/people/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { commonLabels } from 'zelto-app-base/strings/common';
import { openCommentEdidtor } from './openers';
import { adminAbortComment, deleteComment } from './operations';
import { selectCommentInfos } from './selectors';

type Opener = ThunkAction<void>;

/**
 * Opens the menu of a comment. Nothing opens when the comment isn't in the store or is no longer
 * valid, for example after its deletion.
 */
export function showCommentOptions(commentId: string): Opener {
  return (dispatch, getState) => {
    const state = getState();
    const comment = selectCommentInfos(state)?.get(commentId);
    if (!comment || !isValidCommentInfo(comment)) return;
    const { isOwn, isDeletable, isEditable, isDirector } = findRights(state, comment);
    // Copies the message with its people tags turned into text, using the contacts known when the
    // menu opened.
    const copy = () => {
      const { text } = extractPeopleTags(comment.message, selectContacts(state), selectPhoneBook(state));
      void copyText(text ?? '');
    };
    // A condition that fails leaves false in the list in place of an option.
    showOptions([
      !isBlank(comment.message) && { label: commonLabels.copy, onPress: copy },
      isEditable && { label: commonLabels.editComment, onPress: () => dispatch(openCommentEdidtor(commentId)) },
      isDeletable && {
        label: isOwn ? commonLabels.delComment : commonLabels.hideComment,
        // Deleting an own comment and hiding somebody else's are the same operation; just the
        // label differs.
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
    // The follow-up is handed over as postAction instead of being run here, so choosing an entry
    // doesn't by itself hide the comment.
    const report = (postAction: () => void) =>
      dispatch(reportContent({ contentType: REPORT_CONTENT_TYPE_COMMENT, contentId: id, postAction }));
    const leave = () => void dispatch(deleteComment(id));
    // An owner without an id can't be blocked, but the comment is hidden all the same.
    function leaveOwner() {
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

/**
 * Puts the removal behind a confirmation: it is passed as a callback and isn't started here.
 */
export function abortCommentWithAlert(commentId: string): Opener {
  return (dispatch) => confirmBan(() => void dispatch(adminAbortComment(commentId)));
}
