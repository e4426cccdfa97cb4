import { useState } from 'react';
import { useSelector } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { selectThreads } from 'zelto-app-base/comments/selectors';
import type { PagingToken } from 'zelto-app-base/model/records';
import type { RootState } from 'zelto-app-base/store/types';

/** How far a thread is loaded, and how it goes on. */
export interface Pages {
  /** Whether the first page has come, and whether the last one has. */
  hasBegun: boolean;
  isComplete: boolean;
  isLoading: boolean;
  /** The last page that was asked for didn't come. */
  hasFailed: boolean;
  load(): Promise<unknown>;
}

export function usePages(threadId: string): Pages {
  const thread = useSelector((state: RootState) => selectThreads(state)?.get(threadId));
  const loadComments = useOperation('loadComments');
  const loadNextComments = useOperation('loadNextComments');
  const [triedToken, setTriedToken] = useState<PagingToken>();
  const nextToken = thread?.nextToken;
  // whoever shows a thread has it loaded
  const isLoading = thread?.loadingNext ?? true;
  return {
    hasBegun: nextToken !== undefined,
    isComplete: nextToken === null,
    isLoading,
    // a page that has come leads on to another one
    hasFailed: !isLoading && nextToken !== null && nextToken === triedToken,
    async load() {
      if (nextToken === undefined) return loadComments({ threadId, isRefresh: true });
      await loadNextComments(threadId);
      return setTriedToken(nextToken);
    },
  };
}
