import { Map, Set } from 'immutable';
import { currentTime } from 'platform/clock';
import { ADD_COMMENTS, CLEAR_COMMENTS, type CommentAction, DELETE_COMMENTS, SET_LOADING } from 'zelto-app-base/comments/state';
import { change } from 'zelto-app-base/model/change';
import type { PagingToken } from 'zelto-app-base/model/records';
import type { StoreAction } from 'zelto-app-base/store/types';

/** The comments on a post, or the replies to a comment. Only their ids; the records are in `commentInfoState`. */
export interface CommentThread {
  threadId: string;
  /** Unsorted; lists sort by the fields of the records. */
  commentIds: Set<string>;
  loadingNext: boolean;
  loadingPrev: boolean;
  nextToken?: PagingToken;
  prevToken?: PagingToken;
  updateTime: number;
}

export interface ThreadState {
  threads: Map<string, CommentThread>;
}

type Threads = ThreadState['threads'];

const initialState: ThreadState = { threads: Map() };

const createThread = (threadId: string): CommentThread => ({
  threadId,
  commentIds: Set(),
  loadingNext: false,
  loadingPrev: false,
  updateTime: currentTime(),
});

function updateThread(
  state: ThreadState,
  threadId: string,
  update: (thread: CommentThread) => Partial<CommentThread>,
): ThreadState {
  if (!threadId) return state;
  const held = state.threads.get(threadId);
  const thread = held ?? createThread(threadId);
  const updated = change(thread, update(thread));
  return updated === held ? state : { threads: state.threads.set(threadId, updated) };
}

/** A missing token keeps the current one, null replaces it. */
function addPage(
  thread: CommentThread,
  { comments, nextToken, prevToken }: Extract<CommentAction, { type: typeof ADD_COMMENTS }>,
): Partial<CommentThread> {
  return {
    nextToken: nextToken === undefined ? thread.nextToken : nextToken,
    prevToken: prevToken === undefined ? thread.prevToken : prevToken,
    ...(comments && { commentIds: thread.commentIds.union(comments.map(({ id }) => id)), updateTime: currentTime() }),
  };
}

/** The ids of all threads that contain the comment, directly or further up. */
function findAbove(threads: Threads, id: string, above: string[] = []): string[] {
  for (const { threadId, commentIds } of threads.values()) {
    if (!commentIds.has(id) || above.includes(threadId)) continue;
    above.push(threadId);
    findAbove(threads, threadId, above);
  }
  return above;
}

/** The id and all replies below it. Invalid data may list a comment below itself; such parents are left out. */
function findBelow(threads: Threads, id: string): string[] {
  const above = findAbove(threads, id);
  const found = new globalThis.Set([id]);
  // grows during the loop
  for (const threadId of found) {
    for (const commentId of threads.get(threadId)?.commentIds ?? []) {
      if (!above.includes(commentId)) found.add(commentId);
    }
  }
  return [...found];
}

function remove(state: ThreadState, ids: string[]): ThreadState {
  const removed = ids.flatMap((id) => findBelow(state.threads, id));
  const threads = state.threads.deleteAll(removed).map((thread) => {
    const commentIds = thread.commentIds.subtract(removed);
    return commentIds === thread.commentIds ? thread : { ...thread, commentIds };
  });
  return threads === state.threads ? state : { threads };
}

function clear(state: ThreadState, threadId: string, keptIds: string[] = []): ThreadState {
  const thread = state.threads.get(threadId);
  if (!thread) return state;
  const gone = thread.commentIds.subtract(keptIds);
  const emptied = [...gone].flatMap((id) => findBelow(state.threads, id)).filter((id) => state.threads.has(id));
  const cleared = { ...createThread(threadId), commentIds: thread.commentIds.subtract(gone) };
  return { threads: state.threads.merge(emptied.map((id) => [id, createThread(id)])).set(threadId, cleared) };
}

export function threadStateReducer(state = initialState, action: StoreAction): ThreadState {
  switch (action.type) {
    case ADD_COMMENTS:
      return updateThread(state, action.threadId, (thread) => addPage(thread, action));
    case SET_LOADING:
      return updateThread(state, action.threadId, ({ loadingNext, loadingPrev }) => ({
        loadingNext: action.loadingNext ?? loadingNext,
        loadingPrev: action.loadingPrev ?? loadingPrev,
      }));
    case CLEAR_COMMENTS:
      return clear(state, action.threadId, action.keptIds);
    case DELETE_COMMENTS:
      return action.ids?.length ? remove(state, action.ids) : state;
    default:
      return state;
  }
}

/** Threads are not stored; they are loaded again after each start. */
export const toJs = () => ({});
export const fromJs = () => initialState;
