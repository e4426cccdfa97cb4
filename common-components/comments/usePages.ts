import { useState } from 'react';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { selectThreads } from 'zelto-app-base/comments/selectors';
import type { PagingToken } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';

/** Loading state of a thread. */
export interface Pages {
  /** Whether the first page was loaded, and whether all were. */
  hasBegun: boolean;
  isComplete: boolean;
  isLoading: boolean;
  /** Whether the last page failed to load. */
  hasFailed: boolean;
  load(): Promise<unknown>;
}

export function usePages(threadId: string): Pages {
  const thread = useSelector((state: RootState) => selectThreads(state)?.get(threadId));
  const loadComments = useOperation('loadComments');
  const loadNextComments = useOperation('loadNextComments');
  const [triedToken, setTriedToken] = useState<PagingToken>();
  const nextToken = thread?.nextToken;
  // the screen that shows a thread also loads it
  const isLoading = thread?.loadingNext ?? true;
  return {
    hasBegun: nextToken !== undefined,
    isComplete: nextToken === null,
    isLoading,
    // each loaded page changes the token, so an unchanged one means a failure
    hasFailed: !isLoading && nextToken !== null && nextToken === triedToken,
    async load() {
      if (nextToken === undefined) return loadComments({ threadId, isRefresh: true });
      await loadNextComments(threadId);
      return setTriedToken(nextToken);
    },
  };
}
