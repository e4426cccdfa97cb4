import { useEffect, useEffectEvent } from 'react';
import { useStore } from 'react-redux';
import { useOperation } from 'common-components/registries';
import { getThreadId, type ThreadPlace } from 'zelto-app-base/chat/messages/model/place';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import type { RootState } from 'zelto-app-base/store/types';
import { addMessageList, hasMessageList } from './messageLists';

/** How many rows of a thread to keep after its last list was closed. */
const KEPT = 3;

/** Registers the visible thread. `onListed` is told whether the thread must be refreshed. */
export function useListing(place: ThreadPlace, onListed: (isStale: boolean) => void): void {
  const { getState } = useStore<RootState>();
  const trimMessages = useOperation('trimMessages');
  const begin = useEffectEvent(() => {
    const threadId = getThreadId(place);
    const isFirst = !hasMessageList(threadId);
    const removeList = addMessageList(place);
    onListed(isFirst || (selectMessageThreads(getState()).get(threadId ?? '')?.unseenCount ?? 0) > 0);
    return () => {
      removeList();
      if (!hasMessageList(threadId)) void trimMessages({ threadId, count: KEPT });
    };
  });
  useEffect(() => begin(), []);
}
