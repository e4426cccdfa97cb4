import { omit } from 'es-toolkit';
import { getCommentInfos } from 'zelto-app-base/comments/operations';
import { addComments, clearComments, setLoadingNext } from 'zelto-app-base/comments/state';
import { isValidAttachments, isValidCommentInfo } from 'zelto-app-base/model/attachments';
import { loadUntilNews } from 'zelto-app-base/model/paging';
import { isDraft } from 'zelto-app-base/model/posts';
import type { CommentInfo, HighlightReplys, PagingToken } from 'zelto-app-base/model/records';
import { updateContacts } from 'zelto-app-base/people/state';
import { getPostInfos } from 'zelto-app-base/posts/operations';
import { beginLoad } from 'zelto-app-base/posts/ownChanges';
import * as service from 'zelto-app-base/service-client/posts';
import { inSession } from 'zelto-app-base/session/inSession';
import type { ThunkAction } from 'zelto-app-base/store/types';

type Operation = ThunkAction<Promise<void>>;
type Page = Partial<HighlightReplys>;

/** Of a post, or the replies to a comment. Their authors become contacts. */
export function getCommentList(
  { size = 30, ...query }: Parameters<typeof service.getCommentList>[1],
  onSuccess?: (page: Page) => void,
  onFailure?: () => void,
): Operation {
  return inSession(async ({ token, dispatch, receive }) => {
    const page = await receive(service.getCommentList(token, { ...query, size })).catch(() => undefined);
    if (page?.comments) dispatch(updateContacts(page.comments.map(({ owner }) => owner)));
    if (page) onSuccess?.(page);
    else onFailure?.();
  });
}

interface FirstPage extends Page {
  askedTime: number;
  /** It came along with the comment that it answers. So short a page seldom reaches what the thread holds. */
  isHighlight?: boolean;
}

/**
 * Puts a first page over what a thread holds. What stands further down stays if the page reaches to it, so that nobody
 * who reads there loses their place; so does what was written since the page was asked for.
 */
function addFirstPage(threadId: string, page: FirstPage): ThunkAction<void> {
  return (dispatch, getState) => {
    const { comments = [], nextToken, prevToken, askedTime, isHighlight } = page;
    const { threadState, commentInfoState } = getState();
    const thread = threadState.threads.get(threadId);
    const held = [...(thread?.commentIds ?? [])].map((id) => commentInfoState.commentInfos.get(id) ?? { id });
    const last = comments.at(-1);
    const reachesThread = Boolean(last && thread?.commentIds.has(last.id) && thread.nextToken !== undefined);
    const isBelow = ({ sortValue = 0 }: CommentInfo) => !last || sortValue < (last.sortValue ?? 0);
    const below = nextToken && (reachesThread || isHighlight) ? held.filter(isBelow) : [];
    const since = held.filter(({ createdTimeMs = 0 }) => createdTimeMs > askedTime);

    dispatch(clearComments(threadId, [...comments, ...below, ...since].map(({ id }) => id)));
    const next = below.length && reachesThread ? thread?.nextToken : nextToken;
    dispatch(addComments(threadId, comments, next || null, prevToken || null));
  };
}

interface LoadedPage {
  reply: Page;
  askedTime: number;
  settle: ReturnType<typeof beginLoad>;
}

/** Gives nothing when the page can't be loaded. */
function loadPage(
  query: { threadId: string; nextToken?: PagingToken; size?: number },
  onFailure?: () => void,
): ThunkAction<Promise<LoadedPage | undefined>> {
  return async (dispatch) => {
    const { threadId } = query;
    const load = { askedTime: Date.now(), settle: beginLoad() };
    let page: LoadedPage | undefined;
    dispatch(setLoadingNext(threadId, true));
    await dispatch(getCommentList(query, (reply) => (page = { reply, ...load }), onFailure));
    if (!page) dispatch(setLoadingNext(threadId, false));
    return page;
  };
}

/** Stores a page, and with each of its comments the first replies. */
function storePage(threadId: string, { reply, askedTime, settle }: LoadedPage, isRefresh = false): ThunkAction<void> {
  return (dispatch) => {
    const { nextToken, prevToken } = reply;
    const shown = reply.comments && settle(reply.comments).filter(({ attachments }) => isValidAttachments(attachments));
    for (const { id, highlightReplys } of shown ?? []) {
      if (!highlightReplys) continue;
      const replies = settle(highlightReplys.comments ?? []);
      dispatch(addFirstPage(id, { ...highlightReplys, comments: replies, askedTime, isHighlight: true }));
    }
    const comments = shown?.map((comment): CommentInfo => omit(comment, ['highlightReplys']));
    if (isRefresh) dispatch(addFirstPage(threadId, { comments, nextToken, prevToken, askedTime }));
    else dispatch(addComments(threadId, comments, nextToken || null, prevToken || null));
    dispatch(setLoadingNext(threadId, false));
  };
}

/** A post that is still on its way to the service has no comments. */
const isLoadable = (threadId: string) => Boolean(threadId) && !isDraft(threadId);

/** Loads the post and the comment anew that a thread belongs to, as far as they are held. */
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
  /** Brings the thread up to date, and what counts it. */
  isRefresh?: boolean;
  size?: number;
}

/** Loads the first page of a thread. */
export function loadComments(
  { threadId, isRefresh = false, size }: ThreadQuery,
  onSuccess?: (page: Page) => void,
  onFailure?: () => void,
): Operation {
  return async (dispatch) => {
    if (!isLoadable(threadId)) return;
    if (isRefresh) dispatch(refreshCounts(threadId));
    const page = await dispatch(loadPage({ threadId, size }, onFailure));
    if (!page) return;
    dispatch(storePage(threadId, page, isRefresh));
    onSuccess?.(page.reply);
  };
}

/** Gives whether the page has led the thread on, or nothing when it didn't come. */
function loadPageAt(threadId: string, nextToken: PagingToken, size?: number): ThunkAction<Promise<boolean | undefined>> {
  return async (dispatch, getState) => {
    const page = await dispatch(loadPage({ threadId, nextToken, size }));
    if (!page) return undefined;
    // when the thread has begun anew meanwhile, the page would leave a gap in it
    const leadsOn = getState().threadState.threads.get(threadId)?.nextToken === nextToken;
    dispatch(leadsOn ? storePage(threadId, page) : setLoadingNext(threadId, false));
    return leadsOn;
  };
}

/** Loads on until there are other comments, or none. Gives whether that could be done. */
function loadFurther(threadId: string, size?: number): ThunkAction<Promise<boolean>> {
  return async (dispatch, getState) => {
    const findThread = () => getState().threadState.threads.get(threadId);
    let leadsOn: boolean | undefined = true;
    const getsOn = await loadUntilNews(async () => {
      const { commentIds, nextToken } = findThread() ?? {};
      if (nextToken === null) return true;
      leadsOn = await dispatch(loadPageAt(threadId, nextToken, size));
      return leadsOn === undefined || (leadsOn && findThread()?.commentIds !== commentIds);
    });
    if (!getsOn) dispatch(addComments(threadId, undefined, null));
    return leadsOn !== undefined;
  };
}

/** Does nothing at the end of the thread, and while a page of it is loading. */
export function loadNextComments(threadId: string, size?: number): Operation {
  return async (dispatch, getState) => {
    const isLoading = getState().threadState.threads.get(threadId)?.loadingNext;
    if (isLoadable(threadId) && !isLoading) await dispatch(loadFurther(threadId, size));
  };
}

/** So that a comment far down is found soon. */
const SEARCHED_PAGE_SIZE = 100;

/** Loads a thread as far as one of its comments. */
export function loadCommentsTo(threadId: string, commentId: string): Operation {
  return async (dispatch, getState) => {
    const findNextToken = () => {
      const thread = getState().threadState.threads.get(threadId);
      return thread?.commentIds.has(commentId) ? null : thread?.nextToken;
    };
    if (!findNextToken()) return;
    await dispatch(getCommentInfos([commentId]));
    const comment = getState().commentInfoState.commentInfos.get(commentId);
    // nobody is to look through the whole thread for a comment that is gone
    if (!isValidCommentInfo(comment) || (comment?.father ?? comment?.feed) !== threadId) return;
    let isLoaded = true;
    while (isLoaded && findNextToken()) isLoaded = await dispatch(loadFurther(threadId, SEARCHED_PAGE_SIZE));
  };
}
