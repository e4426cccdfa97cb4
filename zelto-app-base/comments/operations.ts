import { logEvent } from 'platform/events';
import type { Withdrawal } from 'zelto-app-base/feed/withdrawing';
import { isValidCommentInfo } from 'zelto-app-base/model/attachments';
import { REACTION_DISLIKE, REACTION_LIKE, REACTION_MAP, type ReactionType } from 'zelto-app-base/model/domain';
import { lookUp } from 'zelto-app-base/model/lookUp';
import type { CommentInfo, PostInfo } from 'zelto-app-base/model/records';
import { seenNotifications } from 'zelto-app-base/notifications/operations';
import { selectNotificationsAbout } from 'zelto-app-base/notifications/selectors';
import { getPostInfos } from 'zelto-app-base/posts/operations';
import { beginLoad, reactions } from 'zelto-app-base/posts/ownChanges';
import { remove } from 'zelto-app-base/posts/removing';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import { inTurn } from 'zelto-app-base/service-client/inTurn';
import * as service from 'zelto-app-base/service-client/posts';
import type { AccessToken } from 'zelto-app-base/service-client/request';
import { inSession } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { addComments, deleteComments, markCommentsSeen, updateCommentInfos } from './state';

type Operation = ThunkAction<Promise<void>>;

const nothing = () => undefined;

/** Loads comments by id. For deleted ones the service returns only the id; they are marked as errors in the store. */
export function getCommentInfos(
  ids: string[],
  onSuccess?: (comments: CommentInfo[]) => void,
  onFailure?: () => void,
): Operation {
  return inSession(async ({ token, dispatch, receive }) => {
    if (!ids.length) return;
    const settle = beginLoad();
    const comments = await receive(service.getCommentInfos(token, { ids })).catch(nothing);
    if (!comments) {
      onFailure?.();
      return;
    }
    const marked = comments.map((comment) => ({ ...comment, error: !isValidCommentInfo(comment) }));
    dispatch(updateCommentInfos(settle(marked)));
    onSuccess?.(comments);
  });
}

/** Subtracts a comment and its replies from the counts of its post and parent comment, or adds them again. */
function count({ feed = '', father = '', totalReplys: replies = 0 }: CommentInfo, step: 1 | -1): ThunkAction<void> {
  return (dispatch, getState) => {
    const { postInfoState, commentInfoState } = getState();
    const recount = ({ id, numberOfReplys = 0, totalReplys = 0 }: PostInfo | CommentInfo, isDirect: boolean) => ({
      id,
      numberOfReplys: Math.max(0, numberOfReplys + step * Number(isDirect)),
      totalReplys: Math.max(0, totalReplys + step * (1 + replies)),
    });
    const post = postInfoState.postInfos.get(feed);
    const parent = commentInfoState.commentInfos.get(father);
    if (post) dispatch(updateFeedInfos([recount(post, !father)]));
    if (parent) dispatch(updateCommentInfos([recount(parent, true)]));
  };
}

/** Removes a comment and its replies from every thread and screen. */
function withdrawComment(id: string): Withdrawal {
  return (dispatch, getState) => {
    const comment = getState().commentInfoState.commentInfos.get(id);
    const { threads } = getState().threadState;
    dispatch(deleteComments([id]));
    const left = getState().threadState.threads;
    if (comment) {
      dispatch(updateCommentInfos([{ id, error: true }]));
      dispatch(count(comment, -1));
    }
    return () => {
      if (comment) {
        dispatch(updateCommentInfos([{ id, error: false }]));
        dispatch(count(comment, 1));
      }
      for (const { threadId, commentIds, nextToken, prevToken } of threads.values()) {
        const rest = left.get(threadId);
        const gone = commentIds.subtract(rest?.commentIds ?? []).toArray();
        const tokens = rest ? [] : [nextToken, prevToken];
        if (gone.length) dispatch(addComments(threadId, gone.map((goneId) => ({ id: goneId })), ...tokens));
      }
    };
  };
}

/** `onDone` is called after the service has deleted the comment. */
export function deleteComment(id: string, onDone?: () => void): Operation {
  return async (dispatch, getState) => {
    if (!id) return;
    const { feed, father } = getState().commentInfoState.commentInfos.get(id) ?? {};
    const send = (token: AccessToken) => service.deleteComment(token, { id });
    const refresh = () => {
      if (feed) void dispatch(getPostInfos([feed]));
      if (father && father !== feed) void dispatch(getCommentInfos([father]));
      onDone?.();
    };
    await dispatch(remove(id, withdrawComment(id), send, refresh));
  };
}

export function viewComments(ids: string[]): Operation {
  return inSession(({ token }) => service.seenComments(token, { ids }));
}

/** Marks comments as seen, together with their loaded replies and the notifications about them. */
export function seenComments(ids?: string[]): Operation {
  return async (dispatch, getState) => {
    if (!ids?.length) return;
    const { threads } = getState().threadState;
    const seen = [...ids, ...ids.flatMap((id) => [...(threads.get(id)?.commentIds ?? [])])];
    const notificationIds = selectNotificationsAbout(getState(), seen);
    if (notificationIds.length) void dispatch(seenNotifications(notificationIds));
    void dispatch(viewComments(seen));
    dispatch(markCommentsSeen(seen));
  };
}

const NO_REACTIONS = Object.fromEntries([...REACTION_MAP, REACTION_DISLIKE].map((type) => [type, 0]));

export function reactComment(id: string, type: ReactionType = REACTION_LIKE): Operation {
  const react = inSession(async ({ token, dispatch, getState, receive }) => {
    const held = getState().commentInfoState.commentInfos.get(id);
    if (held) {
      const counts = { ...NO_REACTIONS, ...held.reactions };
      const interact = { ...held.interact, lastReaction: type };
      dispatch(updateCommentInfos([{ id, interact, reactions: { ...counts, [type]: (lookUp(counts, type) ?? 0) + 1 } }]));
    }
    const send = () => service.reactComment(token, { id, type });
    const sent = reactions.follow(id, inTurn(`comment ${id}`, send));
    const comment = (await receive(sent))?.comment;
    if (!comment) return;
    const { numberOfReplys, interact, reactions: counts } = comment;
    dispatch(updateCommentInfos([{ id: comment.id, numberOfReplys, interact, reactions: counts }]));
  });
  return (dispatch) => {
    logEvent(`REACT_COMMENT_${type}`);
    return dispatch(react);
  };
}

/** Removes a comment for everyone. Only for directors. */
export function adminAbortComment(id: string): Operation {
  const send = (token: AccessToken) => service.adminAbortComment(token, { id, reasonCode: null, reason: null });
  return remove(id, withdrawComment(id), send);
}
