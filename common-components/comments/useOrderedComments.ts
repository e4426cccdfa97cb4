import { isEqual } from 'es-toolkit';
import { useMemo } from 'react';
import { useSelector } from 'react-redux';
import { selectCommentInfos, selectThreads } from 'zelto-app-base/comments/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** The type of the functions in `model/sorting`. */
type Sort = (ids: Iterable<string> | undefined, comments: ReturnType<typeof selectCommentInfos>) => string[];

/** Returns the same list until the order changes, because every reaction creates a new collection of comments. */
function createOrder(threadId: string, sort: Sort) {
  let thread: Iterable<string> | undefined;
  let comments: ReturnType<typeof selectCommentInfos>;
  let ids: string[] = [];
  return (state: RootState): string[] => {
    const nextThread = selectThreads(state)?.get(threadId)?.commentIds;
    const nextComments = selectCommentInfos(state);
    if (nextThread === thread && nextComments === comments) return ids;
    // sorting a list that is almost in order is faster
    const ordered = sort(nextThread === thread ? ids : nextThread, nextComments);
    thread = nextThread;
    comments = nextComments;
    if (!isEqual(ordered, ids)) ids = ordered;
    return ids;
  };
}

/** The ids of a thread's loaded comments, sorted. */
export function useOrderedComments(threadId: string, sort: Sort): string[] {
  return useSelector(useMemo(() => createOrder(threadId, sort), [threadId, sort]));
}
