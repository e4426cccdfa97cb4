/*
 * Handles comments on posts and the replies to them. Both are the same kind of record in
 * data.comments: postId is set in either case, and fatherId only for a reply. A thread id is
 * therefore the id of a post or of a comment, and postComment finds out which. Reading calls
 * filter by what the caller can see, while changing calls look up the record, alter it in place
 * and answer with its new state.
 */
import { randomUUID } from 'node:crypto';
import type { ReactionType } from 'zelto-app-base/model/domain';
import type { CommentInfo } from 'zelto-app-base/model/records';
import { keepAttachments } from './attachments';
import {
  abortContent,
  checkLength,
  checkOwner,
  contentFields,
  findContent,
  isVisible,
  mentionedPeople,
  react,
  removeContent,
  threadOf,
} from './contents';
import { type Call, type Endpoints, payload, payloads } from './endpoint';
import { notify } from './notifications';
import { page, type PageRequest } from './paging';
import type { Comment } from './records';

const HIGHLIGHTED_REPLIES = 2;

function commentReply(call: Call, comment: Comment): CommentInfo {
  // The thread includes hidden and removed replies, so they are filtered for the caller. Of five
  // replies with one removed and one by a blocked person, three are counted.
  const replies = threadOf(call, comment.id).filter((reply) => isVisible(call, reply)).length;
  return {
    ...contentFields(call, comment),
    message: comment.message,
    feed: comment.postId,
    father: comment.fatherId,
    numberOfReplys: replies,
    totalReplys: replies,
  };
}

/** Newest first. */
function threadPage(call: Call, threadId: string, request: PageRequest) {
  // Sorting in place is fine, since threadOf builds a new array for each call.
  const comments = threadOf(call, threadId).sort((one, other) => other.createdTime - one.createdTime);
  return page(comments, request, (comment) => isVisible(call, comment));
}

/** Sent together with a post's comment, otherwise the client would treat its replies as hidden. */
function highlightedReplies(call: Call, comment: Comment) {
  const { items, nextToken } = threadPage(call, comment.id, { size: HIGHLIGHTED_REPLIES });
  // The replies are sent without highlighted replies of their own, which keeps the nesting at one
  // level.
  return { comments: items.map((reply) => commentReply(call, reply)), nextToken, prevToken: null };
}

const withComment = (call: Call, comment: Comment) => ({ id: comment.id, payload: commentReply(call, comment) });

/** Notifies the author of the post or comment, and the people who are mentioned. */
function announceComment(call: Call, { id, ownerId, postId, fatherId, message }: Comment): void {
  const { data } = call;
  // For a reply, the thread is the comment above it, otherwise it is the post.
  const place = { threadId: fatherId ?? postId, contentId: id };
  const answered = fatherId ? data.comments.get(fatherId) : data.posts.get(postId);
  if (answered) notify(call, answered.ownerId, { type: fatherId ? 'comment-reply' : 'feed-reply', ...place });
  // The set makes sure that someone mentioned twice in a text is notified once.
  for (const personId of new Set(mentionedPeople(message))) {
    // The author of the post or comment has already been notified above, and writers aren't told
    // about mentioning themselves.
    if (personId === answered?.ownerId || personId === ownerId) continue;
    notify(call, personId, { type: fatherId ? 'comment-reply-mention' : 'comment-mention', ...place });
  }
}

interface CommentRequest extends Pick<Comment, 'device'> {
  /** Set if the call changes a comment. */
  id?: string;
  /**
   * The id of a post for a direct comment, or that of a comment for a reply. It isn't used when a
   * comment is changed.
   */
  threadId: string;
  message?: string | null;
  attachments?: Comment['attachments'];
}

export const commentEndpoints = {
  getCommentList(call: Call<PageRequest & { threadId: string }>) {
    const { items, nextToken } = threadPage(call, call.request.threadId, call.request);
    const comments = items.map((comment) => ({
      ...commentReply(call, comment),
      highlightReplys: comment.fatherId ? undefined : highlightedReplies(call, comment),
    }));
    return payload({ comments, nextToken, prevToken: null });
  },

  getCommentInfos: (call: Call<{ ids: string[] }>) =>
    payloads(call.request.ids, (id) => {
      // Hidden and unknown comments look the same to the client: an entry with only the id.
      const comment = call.data.comments.get(id);
      return comment && isVisible(call, comment) ? commentReply(call, comment) : undefined;
    }),

  postComment(call: Call<CommentRequest>) {
    const { data, user, request } = call;
    const { id, threadId, device } = request;
    const message = request.message ?? '';
    checkLength(message);
    const attachments = keepAttachments(data, request.attachments);
    // A change replaces text and attachments but keeps device, time, reactions and place in the
    // thread. It returns before announceComment, so nobody is notified again. A request without a
    // message empties the text.
    if (id) {
      const comment = findContent(data.comments, id);
      checkOwner(call, comment);
      return withComment(call, Object.assign(comment, { message, attachments }));
    }
    // The lookup with has comes first because findContent refuses unknown ids, and the id of a
    // post is unknown among the comments. A removed comment is still in the map, so replying to it
    // is refused.
    const father = data.comments.has(threadId) ? findContent(data.comments, threadId) : undefined;
    // A reply takes the post from its father. This also refuses the call if the post has been
    // removed or the thread id is neither a comment nor a post.
    const post = findContent(data.posts, father?.postId ?? threadId);
    const comment: Comment = {
      id: randomUUID(),
      ownerId: user.id,
      postId: post.id,
      fatherId: father?.id,
      message,
      attachments,
      device,
      createdTime: Date.now(),
      reactions: new Map(),
      hiddenFor: new Set(),
    };
    data.comments.set(comment.id, comment);
    announceComment(call, comment);
    return withComment(call, comment);
  },

  reactComment(call: Call<{ id: string; type: ReactionType }>) {
    const { data, user, request } = call;
    const comment = findContent(data.comments, request.id);
    react(comment.reactions, user.id, request.type);
    // A reply R under comment C gives thread C and content R, while a reaction to C itself gives
    // thread C without a content id. The count is the number of people, not of reactions, and
    // leaves out the author: if the author and two others have reacted, it is 2.
    notify(call, comment.ownerId, {
      type: 'comment-reaction',
      threadId: comment.fatherId ?? comment.id,
      contentId: comment.fatherId && comment.id,
      reactionType: request.type,
      reactionsCount: [...comment.reactions.keys()].filter((id) => id !== comment.ownerId).length,
    });
    return withComment(call, comment);
  },

  seenComments: () => undefined,

  // Uses get rather than findContent, so an unknown id has no effect instead of being refused.
  deleteComment: (call: Call<{ id: string }>) => removeContent(call, call.data.comments.get(call.request.id)),

  adminAbortComment(call: Call<{ id: string }>) {
    const comment = findContent(call.data.comments, call.request.id);
    // Throws unless the caller is an administrator, so it must come before the notification.
    abortContent(call, comment);
    notify(call, comment.ownerId, { type: 'system-alert', alertType: 'comment-invalid', threadId: comment.postId });
  },
} satisfies Endpoints;
