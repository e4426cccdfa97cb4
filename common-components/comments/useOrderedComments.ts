import { isEqual } from 'es-toolkit';
import { useMemo } from 'react';
import { useSelector } from 'react-redux';
import { selectCommentInfos, selectThreads } from 'zelto-app-base/comments/selectors';
import { sortComments } from 'zelto-app-base/model/sorting';
import type { RootState } from 'zelto-app-base/store/types';

/** Gives the same list until its order changes: every reaction in the app changes the records. */
function createOrder(threadId: string, latestFirst: boolean) {
  let thread: ReturnType<typeof findThread>;
  let comments: ReturnType<typeof selectCommentInfos>;
  let ids: string[] = [];
  const findThread = (state: RootState) => selectThreads(state)?.get(threadId)?.commentIds;
  return (state: RootState): string[] => {
    const nextThread = findThread(state);
    const nextComments = selectCommentInfos(state);
    if (nextThread === thread && nextComments === comments) return ids;
    // what is in order already is soon sorted
    const ordered = sortComments(nextThread === thread ? ids : nextThread, nextComments, latestFirst);
    thread = nextThread;
    comments = nextComments;
    if (!isEqual(ordered, ids)) ids = ordered;
    return ids;
  };
}

/** The comments of a thread that are loaded, by when they were written. */
export function useOrderedComments(threadId: string, latestFirst: boolean): string[] {
  return useSelector(useMemo(() => createOrder(threadId, latestFirst), [threadId, latestFirst]));
}
