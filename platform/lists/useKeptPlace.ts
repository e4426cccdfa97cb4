import { useCallback, useLayoutEffect, useRef, type RefObject } from 'react';
import type { Axis } from './axis';
import { observeSizes } from './observeSizes';
import type { Rows } from './Rows';
import { NEAR_END } from './useRows';

interface KeptPlaceOptions {
  rows: Rows;
  axis: Axis;
  scroller: RefObject<HTMLElement | null>;
  header: RefObject<HTMLElement | null>;
  footer: RefObject<HTMLElement | null>;
  data: readonly unknown[];
  /** Whether the list is read from its end: a reader there stays, and for others its lower edge holds still. */
  followsEnd: boolean;
  /** Whether a finger holds the rows. */
  isTouched(): boolean;
  /** Told after every change of size on a screen that shows. */
  onResize(): void;
}

/**
 * Keeps the reader's place when the view, the header or the footer changes size: a keyboard comes, someone types, the
 * screen was hidden. Gives back what has to hear of every scroll event.
 */
export function useKeptPlace(options: KeptPlaceOptions): () => void {
  const { rows, axis, scroller, header, footer, data, followsEnd, isTouched, onResize } = options;
  // what was seen last on a screen that shows; a hidden one would say 0 and "at the end"
  const place = useRef({ offset: 0, viewLength: 0, isAtEnd: true });

  const stayAtEnd = useCallback(() => {
    if (followsEnd && place.current.isAtEnd && scroller.current?.[axis.viewLength]) rows.scrollToEnd();
  }, [rows, axis, scroller, followsEnd]);
  useLayoutEffect(stayAtEnd, [stayAtEnd, data]);

  const latest = useRef({ isTouched, onResize });
  useLayoutEffect(() => {
    latest.current = { isTouched, onResize };
  });
  useLayoutEffect(() => {
    const element = scroller.current!;
    let wasHidden = false;
    return observeSizes([element, header.current, footer.current], () => {
      const viewLength = element[axis.viewLength];
      if (!viewLength) {
        wasHidden = true;
        return;
      }
      const { offset, isAtEnd, viewLength: before } = place.current;
      const lost = before && before - viewLength;
      // a finger that closes the keyboard goes on holding its row
      const holdsEdge = followsEnd && !isAtEnd && (lost > 0 || (lost < 0 && !latest.current.isTouched()));
      if (wasHidden || holdsEdge) element[axis.offset] = offset + (holdsEdge ? lost : 0);
      wasHidden = false;
      place.current = { offset: element[axis.offset], viewLength, isAtEnd };
      latest.current.onResize();
      stayAtEnd();
    });
  }, [rows, axis, scroller, header, footer, followsEnd, stayAtEnd]);

  return () => {
    const element = scroller.current!;
    const offset = element[axis.offset];
    const viewLength = element[axis.viewLength];
    // the new size moved it, not the reader
    if (place.current.viewLength && viewLength !== place.current.viewLength) return;
    const isAtEnd = element[axis.contentLength] - viewLength - offset <= NEAR_END;
    place.current = { offset, viewLength, isAtEnd };
  };
}
