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
  /**
   * Whether the list is read from its end: readers at the end stay there, and for others the lower edge of the view
   * stays fixed.
   */
  followsEnd: boolean;
  /** Whether a finger is touching the rows. */
  isTouched(): boolean;
  /** Called after every change of size while the screen is visible. */
  onResize(): void;
}

/**
 * Keeps the reader's position when the view, header or footer changes size, for example when a keyboard opens, while
 * typing, or after the screen was hidden. Returns a function that must be called on every scroll event.
 */
export function useKeptPlace(options: KeptPlaceOptions): () => void {
  const { rows, axis, scroller, header, footer, data, followsEnd, isTouched, onResize } = options;
  // the last state while the screen was visible; a hidden one would report 0 and "at the end"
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
      // if a finger closes the keyboard, the row below it doesn't move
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
    // moved by the new size, not by the reader
    if (place.current.viewLength && viewLength !== place.current.viewLength) return;
    const isAtEnd = element[axis.contentLength] - viewLength - offset <= NEAR_END;
    place.current = { offset, viewLength, isAtEnd };
  };
}
