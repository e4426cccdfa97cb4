import { useRef } from 'react';
import type { ListHandle, ScrollEvent } from 'platform/lists';

/** "Top" is the newest end, which stands at the bottom of the screen. */
export interface MessageListHandle {
  scrollToTop(animated?: boolean): void;
  /** Moves on towards older messages, or back. */
  scrollMore(dy: number, animated?: boolean): void;
  /** Shows the newest end to a reader who is close to it. */
  adjustToTop(animated?: boolean): void;
  /** At most once a second: what is asked for sooner is dropped. */
  refreshNewMessages(): void;
}

/** This close to the newest end a reader is taken to be at it. */
const NEAR = 60;

/** Moves the list for its host, which counts from the newest end. */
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
