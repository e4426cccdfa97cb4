/*
 * Loads comments, deletes them, marks them as seen and sends reactions, showing a change in the
 * store before the service has confirmed it. Both ways of deleting hand three parts to remove: the
 * change to show, the request, and a check for when the outcome is unclear. Reactions follow the
 * same idea: the count is first raised locally, then replaced by the one in the answer. Counts
 * live in the post and in the parent comment, so a deletion must correct both, and it needs the
 * comment's own record for that.
 */
import { logEvent } from 'platform/events';
import { isValidCommentInfo } from 'zelto-app-base/model/attachments';
import { REACTION_DISLIKE, REACTION_LIKE, REACTION_MAP, type ReactionType } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import type { CommentInfo, PostInfo } from 'zelto-app-base/model/records';
import { seenNotifications } from 'zelto-app-base/notifications/operations';
import { selectNotificationsAbout } from 'zelto-app-base/notifications/selectors';
import { getPostInfos } from 'zelto-app-base/posts/operations';
import { remove } from 'zelto-app-base/posts/removing';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import { type Reaction, sendReaction } from 'zelto-app-base/reactions/sending';
import { noteChange } from 'zelto-app-base/service-client/askAgain';
import * as service from 'zelto-app-base/service-client/posts';
import type { AccessToken } from 'zelto-app-base/service-client/request';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { deleteComments, markCommentsSeen, updateCommentInfos } from './state';

/** Loads comments by id. For deleted ones the service returns only the id; they are marked as errors in the store. */
export function getCommentInfos(ids: string[]): Operation<CommentInfo[]> {
  // Sets the mark in both directions, so a valid comment also loses an error mark that it had in
  // the store.
  const complete = (comment: CommentInfo): CommentInfo => ({ ...comment, error: !isValidCommentInfo(comment) });
  return inSession(async ({ token, dispatch, load }) => {
    // An empty list ends here with undefined and sends no request.
    if (!ids.length) return undefined;
    const comments = service.getCommentInfos(token, { ids });
    return load(comments, (found = []) => dispatch(updateCommentInfos(found.map(complete))));
  });
}

/** Subtracts a comment and its replies from the counts of its post and parent comment. */
function subtractFromCounts({ feed = '', father = '', totalReplys: replies = 0 }: CommentInfo): ThunkAction<void> {
  // For a post with 5 direct comments and 9 in total, deleting a direct one with 3 replies gives 4
  // and 9 - 1 - 3 = 5. Unknown counts are taken as 0, and no count falls below 0.
  return (dispatch, getState) => {
    const { postInfoState, commentInfoState } = getState();
    const recount = ({ id, numberOfReplys = 0, totalReplys = 0 }: PostInfo | CommentInfo, isDirect: boolean) => ({
      id,
      numberOfReplys: Math.max(0, numberOfReplys - Number(isDirect)),
      totalReplys: Math.max(0, totalReplys - 1 - replies),
    });
    // Either record may be absent from the store and is then skipped. A comment with a father
    // lowers just the total of its post, but both counts of that father.
    const post = postInfoState.postInfos.get(feed);
    const parent = commentInfoState.commentInfos.get(father);
    if (post) dispatch(updateFeedInfos([recount(post, !father)]));
    if (parent) dispatch(updateCommentInfos([recount(parent, true)]));
  };
}

/** Removes a comment and its replies from every thread and screen. */
function withdrawComment(id: string): ThunkAction<void> {
  return (dispatch, getState) => {
    // Read before anything is changed, because the counts are corrected with the feed, father and
    // number of replies in this record. A comment that isn't in the store is still taken out of
    // the threads, but no counts change.
    const comment = getState().commentInfoState.commentInfos.get(id);
    dispatch(deleteComments([id]));
    if (!comment) return;
    dispatch(updateCommentInfos([{ id, error: true }]));
    dispatch(subtractFromCounts(comment));
  };
}

/** Reads what counts a comment that was deleted. */
function recount({ feed, father }: Partial<CommentInfo> = {}): ThunkAction<void> {
  return (dispatch) => {
    // the request names only the comment
    noteChange([feed, father]);
    // A father equal to the feed isn't read as a comment, since the post was just requested under
    // that id.
    if (feed) void dispatch(getPostInfos([feed]));
    if (father && father !== feed) void dispatch(getCommentInfos([father]));
  };
}

/** Reads a comment that the service may have deleted although the answer was lost. */
function checkRemoval(id: string, refresh?: ThunkAction<void>): Operation<CommentInfo[]> {
  return async (dispatch) => {
    const comments = await dispatch(getCommentInfos([id]));
    // Without an answer nothing is known, so nothing is removed. The refresh follows in either
    // case, and the caller gets the comments to judge the outcome.
    if (comments && !isValidCommentInfo(comments[0])) dispatch(deleteComments([id]));
    if (refresh) dispatch(refresh);
    return comments;
  };
}

/**
 * Deletes a comment, showing it as gone at once; an empty id does nothing.
 */
export function deleteComment(id: string): Operation {
  return async (dispatch, getState) => {
    if (!id) return;
    // Built before the removal starts, while the record still tells which post and parent to read
    // again.
    const refresh = recount(getState().commentInfoState.commentInfos.get(id));
    const send = (token: AccessToken) => service.deleteComment(token, { id });
    // After a confirmed removal the counts are read here. When the outcome had to be checked,
    // checkRemoval has its own copy of the refresh.
    if (await dispatch(remove(withdrawComment(id), send, checkRemoval(id, refresh)))) dispatch(refresh);
  };
}

/**
 * Sends the request without touching the store, unlike seenComments, which also marks the comments
 * there.
 */
export function viewComments(ids: string[]): Operation<unknown> {
  return inSession(({ token }) => service.seenComments(token, { ids }));
}

/** Marks comments as seen, together with their loaded replies and the notifications about them. */
export function seenComments(ids?: string[]): Operation {
  return async (dispatch, getState) => {
    if (!ids?.length) return;
    const { threads } = getState().threadState;
    // Goes one level down: replies come from the threads in the store, and a comment without a
    // loaded thread adds none.
    const seen = [...ids, ...ids.flatMap((id) => [...(threads.get(id)?.commentIds ?? [])])];
    const notificationIds = selectNotificationsAbout(getState(), seen);
    if (notificationIds.length) void dispatch(seenNotifications(notificationIds));
    void dispatch(viewComments(seen));
    dispatch(markCommentsSeen(seen));
  };
}

/**
 * Gives each reaction type a number to add to, even on a comment that has no counts yet.
 */
const NO_REACTIONS = Object.fromEntries([...REACTION_MAP, REACTION_DISLIKE].map((type) => [type, 0]));

const sendReactionTo = (reaction: Reaction) => sendReaction({ ...reaction, kind: 'comment' }, service.reactComment);

/**
 * Takes over the counts and the user's own reaction from an answer, but not its text or other
 * fields. Without a comment in the answer the store stays as it is.
 */
function receiveCounts({ comment }: { comment?: CommentInfo } = {}): ThunkAction<void> {
  return (dispatch) => {
    if (!comment) return;
    const { id, numberOfReplys, interact, reactions } = comment;
    dispatch(updateCommentInfos([{ id, numberOfReplys, interact, reactions }]));
  };
}

/**
 * Sends a reaction without showing it first. The inner dispatch waits for the answer, the outer
 * one stores its counts.
 */
export function sendCommentReaction(reaction: Reaction): Operation {
  return async (dispatch) => dispatch(receiveCounts(await dispatch(sendReactionTo(reaction))));
}

export function reactComment(id: string, type: ReactionType = REACTION_LIKE): Operation {
  const react = inSession(async ({ dispatch, getState, changeAnyway }) => {
    // Reads the comment at the moment of showing, so the increment builds on the latest counts:
    // LIKE 2 becomes 3. For a comment outside the store nothing is shown, but the reaction is
    // still sent.
    const show = () => {
      const held = getState().commentInfoState.commentInfos.get(id);
      if (!held) return;
      const counts = { ...NO_REACTIONS, ...held.reactions };
      const interact = { ...held.interact, lastReaction: type };
      dispatch(updateCommentInfos([{ id, interact, reactions: { ...counts, [type]: (lookUp(counts, type) ?? 0) + 1 } }]));
    };
    dispatch(receiveCounts(await changeAnyway(show, () => dispatch(sendReactionTo({ id, type })), getCommentInfos([id]))));
  });
  return (dispatch) => {
    // Logged once per call, before the session is involved and whatever the outcome of the
    // request.
    logEvent(`REACT_COMMENT_${type}`);
    return dispatch(react);
  };
}

/** Removes a comment for everyone. Only for directors. */
export function adminAbortComment(id: string): Operation<boolean> {
  const send = (token: AccessToken) => service.adminAbortComment(token, { id, reasonCode: null, reason: null });
  // Passes no refresh, so the counts subtracted here aren't read again as they are after
  // deleteComment.
  return remove(withdrawComment(id), send, checkRemoval(id));
}
