import { omit } from 'es-toolkit';
import { getCommentInfos } from 'zelto-app-base/comments/operations';
import { addComments, clearComments, setLoadingNext } from 'zelto-app-base/comments/state';
import { isValidAttachments, isValidCommentInfo } from 'zelto-app-base/model/attachments';
import { createPageAdder, loadUntilNews } from 'zelto-app-base/model/paging';
import { isDraft } from 'zelto-app-base/model/posts';
import type { CommentInfo, HighlightReplys, PagingToken } from 'zelto-app-base/model/records';
import { updateContacts } from 'zelto-app-base/people/state';
import { getPostInfos } from 'zelto-app-base/posts/operations';
import * as service from 'zelto-app-base/service-client/posts';
import { inSession } from 'zelto-app-base/session/inSession';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';

type Page = Partial<HighlightReplys>;

/**
 * Loads the comments of a post or the replies to a comment, and adds their authors to the contacts. `keep` may get a newer
 * page after the returned one.
 */
export function getCommentList(
  { size = 30, ...query }: Parameters<typeof service.getCommentList>[1],
  keep?: (page: Page) => void,
): Operation<Page> {
  return inSession(({ token, dispatch, load }) =>
    load(service.getCommentList(token, { ...query, size }), (page) => {
      if (page?.comments) dispatch(updateContacts(page.comments.map(({ owner }) => owner)));
      if (page) keep?.(page);
    }),
  );
}

interface FirstPage extends Page {
  /** The replies came as a preview with their comment. Such a short page rarely overlaps the loaded ones. */
  isHighlight?: boolean;
}

/**
 * Merges the first page of a thread. Older loaded comments are kept if the page reaches them, so that readers keep
 * their place.
 */
function addFirstPage(threadId: string, page: FirstPage): ThunkAction<void> {
  return (dispatch, getState) => {
    const { comments = [], nextToken, prevToken, isHighlight } = page;
    const { threadState, commentInfoState } = getState();
    const thread = threadState.threads.get(threadId);
    const held = [...(thread?.commentIds ?? [])].map((id) => commentInfoState.commentInfos.get(id) ?? { id });
    const last = comments.at(-1);
    const reachesThread = Boolean(last && thread?.commentIds.has(last.id) && thread.nextToken !== undefined);
    const isBelow = ({ sortValue = 0 }: CommentInfo) => !last || sortValue < (last.sortValue ?? 0);
    const below = nextToken && (reachesThread || isHighlight) ? held.filter(isBelow) : [];

    dispatch(
      clearComments(
        threadId,
        [...comments, ...below].map(({ id }) => id),
      ),
    );
    const next = below.length && reachesThread ? thread?.nextToken : nextToken;
    dispatch(addComments(threadId, comments, next || null, prevToken || null));
  };
}

/** Stores a page, with the first replies to each comment. */
function storePage(threadId: string, reply: Page, isRefresh = false): ThunkAction<void> {
  return (dispatch) => {
    const { nextToken, prevToken } = reply;
    const shown = reply.comments?.filter(({ attachments }) => isValidAttachments(attachments));
    for (const { id, highlightReplys } of shown ?? []) {
      if (!highlightReplys) continue;
      dispatch(addFirstPage(id, { ...highlightReplys, isHighlight: true }));
    }
    const comments = shown?.map((comment): CommentInfo => omit(comment, ['highlightReplys']));
    if (isRefresh) dispatch(addFirstPage(threadId, { comments, nextToken, prevToken }));
    else dispatch(addComments(threadId, comments, nextToken || null, prevToken || null));
  };
}

interface PageQuery {
  threadId: string;
  nextToken?: PagingToken;
  size?: number;
}

function loadPage(query: PageQuery, isRefresh = false): Operation<Page> {
  return async (dispatch, getState) => {
    const { threadId, nextToken } = query;
    const add = createPageAdder(() => getState().threadState.threads.get(threadId)?.nextToken, nextToken);
    dispatch(setLoadingNext(threadId, true));
    const page = await dispatch(getCommentList(query, (found) => add(() => dispatch(storePage(threadId, found, isRefresh)))));
    dispatch(setLoadingNext(threadId, false));
    return page;
  };
}

/** A post that is not published yet has no comments on the service. */
const isLoadable = (threadId: string) => Boolean(threadId) && !isDraft(threadId);

/** Reloads the post and the comment that a thread belongs to, if they are in the store, to update their counts. */
function refreshCounts(threadId: string): ThunkAction<void> {
  return (dispatch, getState) => {
    const { postInfoState, commentInfoState } = getState();
    const comment = commentInfoState.commentInfos.get(threadId);
    const postId = comment?.feed ?? threadId;
    if (postInfoState.postInfos.has(postId)) void dispatch(getPostInfos([postId]));
    if (comment) void dispatch(getCommentInfos([threadId]));
  };
}

interface ThreadQuery {
  threadId: string;
  /** Updates the whole thread and the counts on its post and comment. */
  isRefresh?: boolean;
  size?: number;
}

/** Loads the first page of a thread. */
export function loadComments({ threadId, isRefresh = false, size }: ThreadQuery): Operation<Page> {
  return async (dispatch) => {
    if (!isLoadable(threadId)) return undefined;
    if (isRefresh) dispatch(refreshCounts(threadId));
    return dispatch(loadPage({ threadId, size }, isRefresh));
  };
}

/** Loads pages until one brings new comments or the thread ends. Returns false if a page failed. */
function loadFurther(threadId: string, size?: number): ThunkAction<Promise<boolean>> {
  return async (dispatch, getState) => {
    const findThread = () => getState().threadState.threads.get(threadId);
    let isLoaded = true;
    const hasNews = await loadUntilNews(async () => {
      const { commentIds, nextToken } = findThread() ?? {};
      if (nextToken === null) return true;
      const page = await dispatch(loadPage({ threadId, nextToken, size }));
      isLoaded = page !== undefined;
      const isNews = ({ id }: CommentInfo) => !commentIds?.has(id) && findThread()?.commentIds.has(id);
      return !page || Boolean(page.comments?.some(isNews));
    });
    if (!hasNews) dispatch(addComments(threadId, undefined, null));
    return isLoaded;
  };
}

/** Does nothing at the end of the thread or while a page is loading. */
export function loadNextComments(threadId: string, size?: number): Operation {
  return async (dispatch, getState) => {
    const isLoading = getState().threadState.threads.get(threadId)?.loadingNext;
    if (isLoadable(threadId) && !isLoading) await dispatch(loadFurther(threadId, size));
  };
}

/** Larger than usual, to find a comment far down in few requests. */
const SEARCHED_PAGE_SIZE = 100;

/** Loads a thread until it contains the given comment. */
export function loadCommentsTo(threadId: string, commentId: string): Operation {
  return async (dispatch, getState) => {
    const findNextToken = () => {
      const thread = getState().threadState.threads.get(threadId);
      return thread?.commentIds.has(commentId) ? null : thread?.nextToken;
    };
    if (!findNextToken()) return;
    await dispatch(getCommentInfos([commentId]));
    const comment = getState().commentInfoState.commentInfos.get(commentId);
    // don't search the whole thread for a deleted comment
    if (!isValidCommentInfo(comment) || (comment?.father ?? comment?.feed) !== threadId) return;
    let isLoaded = true;
    while (isLoaded && findNextToken()) isLoaded = await dispatch(loadFurther(threadId, SEARCHED_PAGE_SIZE));
  };
}
