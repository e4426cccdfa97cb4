/*
 * Holds one record per comment id, whichever thread or post it came with. Action creators describe
 * changes to comments and threads, and the reducer applies those that concern the records: it
 * merges new data, notes what was seen and trims the collection. Deleting, clearing and loading
 * actions pass through it without effect, so the record of a comment that left its thread stays
 * here. Changes run through one helper that keeps the old state object if no record changed.
 */
import { orderBy } from 'es-toolkit';
import { Map } from 'immutable';
import { currentTime } from 'platform/clock';
import { ADD_POSTS } from 'zelto-app-base/feed/state';
import { getCreatedTime, mergeContent } from 'zelto-app-base/model/contents';
import { TRIM_PERSISTED_DATA } from 'zelto-app-base/model/globalActions';
import { restoreRecords } from 'zelto-app-base/model/identified';
import type { CommentInfo, PagingToken } from 'zelto-app-base/model/records';
import type { StoreAction } from 'zelto-app-base/store/types';

export interface CommentInfoState {
  /**
   * Keyed by comment id. A record may be partial: a comment marked as seen before it was loaded
   * has just its id and two times.
   */
  commentInfos: Map<string, CommentInfo>;
}

export const ADD_COMMENTS = 'COMMENT_ACTION/ADD_COMMENTS';
export const DELETE_COMMENTS = 'COMMENT_ACTION/DELETE_COMMENTS';
export const UPDATE_COMMENT_INFOS = 'COMMENT_ACTION/UPDATE_COMMENT_INFOS';
export const SET_LOADING = 'COMMENT_ACTION/SET_LOADING';
export const CLEAR_COMMENTS = 'COMMENT_ACTION/CLEAR_COMMENTS';
export const SEEN_COMMENTS = 'COMMENT_ACTION/SEEN_COMMENTS';

export type CommentAction =
  | {
      type: typeof ADD_COMMENTS;
      /** A post's id for its comments, or a comment's id for its replies. */
      threadId: string;
      /**
       * Full or partial records. The reducer below treats a missing list like an empty one.
       */
      comments?: CommentInfo[];
      nextToken?: PagingToken;
      prevToken?: PagingToken;
    }
  | { type: typeof DELETE_COMMENTS; ids?: string[] }
  | { type: typeof UPDATE_COMMENT_INFOS; comments?: CommentInfo[] }
  | { type: typeof SET_LOADING; threadId: string; loadingNext?: boolean; loadingPrev?: boolean }
  | { type: typeof CLEAR_COMMENTS; threadId: string; keptIds?: string[] }
  | { type: typeof SEEN_COMMENTS; ids?: string[] };

export function addComments(
  threadId: string,
  comments?: CommentInfo[],
  nextToken?: PagingToken,
  prevToken?: PagingToken,
): CommentAction {
  return { type: ADD_COMMENTS, threadId, comments, nextToken, prevToken };
}

/** Merges each full or partial record into the stored one. */
export function updateCommentInfos(comments?: CommentInfo[]): CommentAction {
  return { type: UPDATE_COMMENT_INFOS, comments };
}

/** Removes the comments and their replies from all threads. */
export function deleteComments(ids?: string[]): CommentAction {
  return { type: DELETE_COMMENTS, ids };
}

/**
 * Leaves out loadingPrev, so the action says nothing about loading in the other direction.
 */
export function setLoadingNext(threadId: string, loadingNext: boolean): CommentAction {
  return { type: SET_LOADING, threadId, loadingNext };
}

/** Removes all comments of a thread except these, together with the threads below the removed ones. */
export function clearComments(threadId: string, keptIds?: string[]): CommentAction {
  return { type: CLEAR_COMMENTS, threadId, keptIds };
}

export function markCommentsSeen(ids?: string[]): CommentAction {
  return { type: SEEN_COMMENTS, ids };
}

const initialState: CommentInfoState = { commentInfos: Map() };

/**
 * Gives update a mutable copy of the map, so a batch doesn't create a new map for each record. The
 * clock is read once, so all records of a batch share the same time. If no entry changed,
 * withMutations returns the original map, and the old state is kept.
 */
function changeComments(
  state: CommentInfoState,
  update: (comments: CommentInfoState['commentInfos'], now: number) => void,
): CommentInfoState {
  const commentInfos = state.commentInfos.withMutations((comments) => update(comments, currentTime()));
  return commentInfos === state.commentInfos ? state : { commentInfos };
}

function merge(state: CommentInfoState, added: CommentInfo[]): CommentInfoState {
  return changeComments(state, (comments, now) => {
    // An age is only right at the moment of the answer, so it is taken out here and stored as a
    // creation time instead. An age of 60,000 received at time T becomes T − 60,000.
    for (const { id, ageInMs, ...fields } of added) {
      // Reads from the map being changed, so if an id occurs twice in the list, the second record
      // is merged into the result of the first.
      const held = comments.get(id) ?? { id };
      // A missing, zero or negative age adds no createdTimeMs, and the one already held remains.
      const age = ageInMs && ageInMs > 0 ? { createdTimeMs: getCreatedTime(ageInMs, held.createdTimeMs) } : undefined;
      comments.set(id, mergeContent(held, { ...fields, ...age }, now));
    }
  });
}

function markSeen(state: CommentInfoState, ids: string[]): CommentInfoState {
  return changeComments(state, (comments, now) => {
    for (const id of ids) {
      const held = comments.get(id);
      // Only the first time counts; marking again changes nothing. An unknown comment gets a small
      // record, into which its content is merged when it loads. Setting updateTime makes a seen
      // comment count as recent when trimming.
      if (!held?.seen) comments.set(id, { id, ...held, seen: now, updateTime: now });
    }
  });
}

/** With more comments than this, only the latest are kept. */
const TOO_MANY = 200;
/**
 * Far below the limit, so that after trimming another 140 comments have to be added before it
 * happens again.
 */
const KEPT = 60;

/**
 * Starts at exactly 200 records: 199 are all kept, 200 shrink to 60.
 */
function trim(state: CommentInfoState): CommentInfoState {
  if (state.commentInfos.size < TOO_MANY) return state;
  // Sorts the [id, record] pairs by their last change, not by the comment's age. Records without
  // an updateTime count as oldest and go first.
  const latest = orderBy([...state.commentInfos], [([, { updateTime = 0 }]) => updateTime], ['desc']).slice(0, KEPT);
  return { commentInfos: Map(latest) };
}

export function commentInfoStateReducer(state = initialState, action: StoreAction): CommentInfoState {
  switch (action.type) {
    case ADD_COMMENTS:
    case UPDATE_COMMENT_INFOS:
      // The thread id and the page tokens of ADD_COMMENTS play no part here; only the records are
      // merged.
      return merge(state, action.comments ?? []);
    // Posts bring some of their comments along. Merging them here gives a comment a single record,
    // whether it came with a post or with its thread.
    case ADD_POSTS:
      return merge(state, action.feeds?.flatMap(({ highlightReplys }) => highlightReplys?.comments ?? []) ?? []);
    case SEEN_COMMENTS:
      return markSeen(state, action.ids ?? []);
    case TRIM_PERSISTED_DATA:
      return trim(state);
    default:
      return state;
  }
}

interface StoredComments {
  commentInfos?: Record<string, CommentInfo>;
}

/** Leaves out comments that the next start would drop, to save time when storing. */
export function toJs(state: CommentInfoState): StoredComments {
  // Uses the same limit as trimming, so up to 199 comments are stored completely.
  return { commentInfos: trim(state).commentInfos.toObject() };
}

export function fromJs({ commentInfos }: StoredComments): CommentInfoState {
  return { commentInfos: restoreRecords(commentInfos) };
}
