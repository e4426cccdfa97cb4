import { useEffect, useRef } from 'react';
import { useStore } from 'react-redux';
import { animateNextLayout, loadLayoutAnimation } from 'platform/layout';
import { selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { DeviceInfo } from 'zelto-app-base/model/device';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { RootState } from 'zelto-app-base/store/types';

/** No animations after opening the list or starting a reply, because these already move the list. */
const PAUSE = 3 * TIME_SEC;
/** Least time between two animations on Android. */
const INTERVAL = TIME_SEC;

/** Animates the list when a new message arrives. Returns a function that pauses the animations for a while. */
export function useArrivals(threadId: string | undefined): () => void {
  const store = useStore<RootState>();
  const earliest = useRef(0);
  const pause = () => void (earliest.current = Date.now() + PAUSE + INTERVAL);
  useEffect(() => {
    const read = () => selectMessageThreads(store.getState()).get(threadId ?? '');
    let last = read()?.lastMessageId;
    void loadLayoutAnimation();
    pause();
    return store.subscribe(() => {
      const before = last;
      const thread = read();
      last = thread?.lastMessageId;
      if (!last || last === before) return;
      // a sent message that only gets its new id is already in the list
      if (thread!.messageIds.some(({ id, sentAs }) => id === last && sentAs === before && sentAs !== undefined)) return;
      if (!DeviceInfo.isIos && Date.now() < earliest.current) return;
      earliest.current = Date.now() + INTERVAL;
      animateNextLayout();
    });
  }, [store, threadId]);
  return pause;
}
