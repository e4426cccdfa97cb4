import { useRef } from 'react';
import type { ListHandle, ScrollEvent } from 'platform/lists';

/** "Top" means the newest message, which is at the bottom of the screen. */
export interface MessageListHandle {
  scrollToTop(animated?: boolean): void;
  /** Scrolls towards older messages, or back. */
  scrollMore(dy: number, animated?: boolean): void;
  /** Scrolls to the newest message if the user is close to it. */
  adjustToTop(animated?: boolean): void;
  /** At most once a second. Earlier calls are ignored. */
  refreshNewMessages(): void;
}

/** At most this far from the newest message, the user counts as being there. */
const NEAR = 60;

/** Methods to scroll the list, measured from the newest message. */
export function useMessageScroll(onScroll?: (event: ScrollEvent) => void) {
  const list = useRef<ListHandle>(null);
  const last = useRef({ offset: 0, fromNewest: 0 });

  const scrollToTop = (animated = true) => list.current?.scrollToEnd({ animated });
  return {
    list,
    scrollToTop,
    scrollMore: (dy: number, animated = true) =>
      list.current?.scrollToOffset({ offset: Math.max(0, last.current.offset - dy), animated }),
    adjustToTop(animated = true) {
      if (last.current.fromNewest < NEAR) scrollToTop(animated);
    },
    onScroll(event: ScrollEvent) {
      const fromNewest = event.contentLength - event.viewLength - event.offset;
      last.current = { offset: event.offset, fromNewest };
      onScroll?.({ ...event, offset: fromNewest });
    },
  };
}
