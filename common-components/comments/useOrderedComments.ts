import { isEqual } from 'es-toolkit';
import { useMemo } from 'react';
import { useSelector } from 'react-redux';
import { selectCommentInfos, selectThreads } from 'zelto-app-base/comments/selectors';
import type { RootState } from 'zelto-app-base/store/types';

/** As those of `model/sorting`. */
type Sort = (
  ids: Iterable<string> | undefined,
  comments: ReturnType<typeof selectCommentInfos>,
) => string[];

/** Gives the same list until the order changes: every reaction in the app makes a new collection of comments. */
function createOrder(threadId: string, sort: Sort) {
  let thread: Iterable<string> | undefined;
  let comments: ReturnType<typeof selectCommentInfos>;
  let ids: string[] = [];
  return (state: RootState): string[] => {
    const nextThread = selectThreads(state)?.get(threadId)?.commentIds;
    const nextComments = selectCommentInfos(state);
    if (nextThread === thread && nextComments === comments) return ids;
    // what is in order already is soon sorted
    const ordered = sort(nextThread === thread ? ids : nextThread, nextComments);
    thread = nextThread;
    comments = nextComments;
    if (!isEqual(ordered, ids)) ids = ordered;
    return ids;
  };
}

/** The comments of a thread that are loaded, in order. */
export function useOrderedComments(threadId: string, sort: Sort): string[] {
  return useSelector(useMemo(() => createOrder(threadId, sort), [threadId, sort]));
}
