import { useCallback, useLayoutEffect, useRef, type RefObject } from 'react';
import type { Axis } from './axis';
import { observeSizes } from './observeSizes';
import { NEAR_END, type Rows } from './useRows';

export interface ListParts {
  scroller: RefObject<HTMLElement | null>;
  header: RefObject<HTMLElement | null>;
  /** What holds the rows. */
  body: RefObject<HTMLElement | null>;
  footer: RefObject<HTMLElement | null>;
}

interface KeptPlaceOptions {
  rows: Rows;
  axis: Axis;
  parts: ListParts;
  data: readonly unknown[];
  /** Whether a reader at the end stays there. */
  followsEnd: boolean;
  /** Told with where the rows start after every change of size. */
  onResize(rowsStart: number): void;
}

/**
 * Keeps the reader's place when the view, the header or the footer changes size: a keyboard comes, someone types, the
 * screen was hidden. Gives back what has to hear of every scroll event.
 */
export function useKeptPlace({ rows, axis, parts, data, followsEnd, onResize }: KeptPlaceOptions): () => void {
  const { scroller, header, body, footer } = parts;
  // what scroll events told last; a hidden screen's element would say 0 and "at the end"
  const place = useRef({ offset: 0, isAtEnd: true });

  const stayAtEnd = useCallback(() => {
    if (followsEnd && place.current.isAtEnd && scroller.current?.[axis.viewLength]) rows.scrollToEnd();
  }, [rows, axis, scroller, followsEnd]);
  useLayoutEffect(stayAtEnd, [stayAtEnd, data]);

  const resized = useRef(onResize);
  useLayoutEffect(() => {
    resized.current = onResize;
  });
  useLayoutEffect(() => {
    const element = scroller.current!;
    let rowsStart = body.current![axis.start];
    let wasHidden = false;
    return observeSizes([element, header.current, footer.current], () => {
      if (!element[axis.viewLength]) {
        wasHidden = true;
        return resized.current(rowsStart);
      }
      if (wasHidden) element[axis.offset] = place.current.offset;
      wasHidden = false;
      const growth = body.current![axis.start] - rowsStart;
      if (growth && (rows.scrollOffset ?? 0) >= rowsStart) {
        // as the library makes up for rows: where an iPhone's finger lets no script scroll, it waits for its end
        rows['applyScrollAdjustment'](growth);
        rows['notify'](true);
      }
      rowsStart += growth;
      resized.current(rowsStart);
      stayAtEnd();
    });
  }, [rows, axis, scroller, header, body, footer, stayAtEnd]);

  return () => {
    const element = scroller.current!;
    const offset = element[axis.offset];
    place.current = { offset, isAtEnd: element[axis.contentLength] - element[axis.viewLength] - offset <= NEAR_END };
  };
}
