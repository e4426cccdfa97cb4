import { CATEGORY_HOME, SUB_CATEGORY_NEWS_FEED } from 'zelto-app-base/model/categories';
import type { CommentInfo, HighlightReplys } from 'zelto-app-base/model/records';
import { isBlank } from 'zelto-app-base/model/text';
import { updateContacts } from 'zelto-app-base/people/state';
import * as posts from 'zelto-app-base/service-client/posts';
import type { AccessToken, ApiError } from 'zelto-app-base/service-client/request';
import { inSession } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';

type Operation = ThunkAction<Promise<void>>;

const nothing = () => undefined;

/** An empty or absent token of the page becomes null. `onFailure` gets nothing when the reply had no page. */
export function getPostList(
  query: posts.PostQuery,
  onSuccess?: (page: posts.PostPage) => void,
  onFailure?: (failure?: ApiError) => void,
): Operation {
  return inSession(async ({ token, receive }) => {
    const page = await receive(posts.getPostList(token, query)).catch((failure: ApiError) => failure);
    if (!page || page instanceof Error) onFailure?.(page);
    else onSuccess?.({ ...page, nextToken: page.nextToken || null, prevToken: page.prevToken || null });
  });
}

type UserPostQuery = Pick<posts.PostQuery, 'nextToken' | 'prevToken' | 'size'> & { userId: string };

export function getUserPostList(
  { userId, ...paging }: UserPostQuery,
  onSuccess?: (page: posts.PostPage) => void,
  onFailure?: (failure?: ApiError) => void,
): Operation {
  const home = { categories: [CATEGORY_HOME], sort: SUB_CATEGORY_NEWS_FEED };
  return getPostList({ ...paging, ...home, target: userId, targetType: 'user' }, onSuccess, onFailure);
}

type Load<Content> = (token: AccessToken, request: { ids: string[] }) => Promise<Content[] | undefined>;

/** What is gone comes as its id alone. */
function loadRecords<Content>(load: Load<Content>) {
  return (ids: string[], onSuccess?: (records: Content[]) => void, onFailure?: () => void): Operation =>
    inSession(async ({ token, receive }) => {
      const records = await receive(load(token, { ids })).catch(nothing);
      if (records) onSuccess?.(records);
      else onFailure?.();
    });
}

export const getPostInfos = loadRecords(posts.getPostInfos);
export const getCommentInfos = loadRecords(posts.getCommentInfos);

/** Of a post, or the replies to a comment. Their authors become contacts. */
export function getCommentList(
  { size = 30, ...query }: Parameters<typeof posts.getCommentList>[1],
  onSuccess?: (page: Partial<HighlightReplys>) => void,
  onFailure?: () => void,
): Operation {
  return inSession(async ({ token, dispatch, receive }) => {
    const page = await receive(posts.getCommentList(token, { ...query, size })).catch(nothing);
    if (page?.comments) dispatch(updateContacts(page.comments.map(({ owner }) => owner)));
    if (page) onSuccess?.(page);
    else onFailure?.();
  });
}

type CommentDraft = Omit<Parameters<typeof posts.postComment>[1], 'threadId'>;

/** With an id, changes that comment. */
export function postComment(
  threadId: string,
  comment: CommentDraft,
  onSuccess?: (reply: { id?: string; comment?: CommentInfo }) => void,
  onFailure?: () => void,
): Operation {
  return inSession(async ({ token }) => {
    const isEmpty = isBlank(comment.message) && !comment.attachments?.length;
    const reply = isEmpty ? undefined : await posts.postComment(token, { ...comment, threadId }).catch(nothing);
    if (reply?.id) onSuccess?.(reply);
    else onFailure?.();
  });
}

export function deleteComment(id: string, onDone?: () => void): Operation {
  return inSession(async ({ token }) => {
    if (!id) return;
    await posts.deleteComment(token, { id });
    onDone?.();
  });
}

export function viewComments(ids: string[]): Operation {
  return inSession(({ token }) => posts.seenComments(token, { ids }));
}

/** Moderators only, as the next one. */
export function adminAbortFeed(id: string): Operation {
  return inSession(async ({ token }) => id && posts.adminAbortFeed(token, { id, reasonCode: null, reason: null }));
}

export function adminAbortComment(id: string): Operation {
  return inSession(async ({ token }) => id && posts.adminAbortComment(token, { id, reasonCode: null, reason: null }));
}
