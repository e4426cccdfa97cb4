import { type RefObject, useEffect, useLayoutEffect, useState } from 'react';
import { pageSize } from 'platform/device';
import { Rows, type RowsSettings } from './Rows';

/** Within this distance the reader counts as being at the end. */
export const NEAR_END = 40;

interface RowsOptions {
  scroller: RefObject<HTMLDivElement | null>;
  count: number;
  keyOfRow(row: number): string;
  lengthOfRow(row: number): number;
  /** How many rows are drawn beyond each end of the view. */
  rowsAhead?: number;
  horizontal: boolean;
  /** The list opens at its end. */
  opensAtEnd: boolean;
  /** What stands in the scroller before the list's header. */
  margin: number;
  headerLength: number;
  /** Whether the reader's row stays where it is when the header or rows before it come, go and change size. */
  keepsPlace: boolean;
  /** Told before the rows follow a scroll: nothing has changed yet that the browser would have to lay out. */
  onScroll(): void;
  onChange(): void;
}

/**
 * The reader's place hangs on the first row in view. When that has gone up alone, as to the top with something new, the
 * next one has to hold it: the reader would follow the other.
 */
function findStandIn(rows: Rows, { count, keyOfRow }: Pick<RowsOptions, 'count' | 'keyOfRow'>) {
  const first = rows.getVirtualItemForOffset(rows.scrollOffset ?? 0);
  const next = first && rows.getVirtualItemForOffset(first.end + 1);
  if (!next || next === first) return undefined;
  const isAmong = (key: unknown, from: number, to: number) => {
    for (let row = from; row < to; row += 1) if (keyOfRow(row) === key) return true;
    return false;
  };
  return isAmong(first.key, 0, Math.min(first.index, count)) && isAmong(next.key, next.index, count) ? next : undefined;
}

/** Decides which rows exist, and keeps the reader's place while rows come, go and change size. */
export function useRows(options: RowsOptions): Rows {
  const { scroller, count, keyOfRow, lengthOfRow, rowsAhead = 4, horizontal, opensAtEnd } = options;
  const { margin, headerLength, keepsPlace, onScroll, onChange } = options;
  // asked for once: the browser would lay out the page for each answer
  const [firstSize] = useState(pageSize);
  /** As the rows were last drawn. */
  const [drawn] = useState<{ rows?: Rows; keyOfRow?: RowsOptions['keyOfRow'] }>({});
  const isChanged = drawn.rows && drawn.keyOfRow !== keyOfRow;
  const standIn = isChanged && keepsPlace && !opensAtEnd ? findStandIn(drawn.rows!, options) : undefined;
  /** A chat opens with the rows in view alone: those before them come once these show. */
  const [isShown, setShown] = useState(false);
  useEffect(() => {
    if (!opensAtEnd) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const frame = requestAnimationFrame(() => (timer = setTimeout(setShown, 0, true)));
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [opensAtEnd]);
  const settings: RowsSettings = {
    count,
    getScrollElement: () => scroller.current,
    estimateSize: lengthOfRow,
    getItemKey: keyOfRow,
    horizontal,
    overscan: isShown || !opensAtEnd ? rowsAhead : 0,
    scrollMargin: margin,
    paddingStart: headerLength,
    initialRect: firstSize,
    initialOffset: opensAtEnd && count ? count * lengthOfRow(0) : 0,
    anchorTo: keepsPlace && !standIn ? 'end' : 'start',
    scrollEndThreshold: opensAtEnd ? NEAR_END : -1,
    onChange(changed, isUrgent) {
      (changed as Rows).follow(isUrgent);
      onChange();
    },
  };
  const [rows] = useState(() => new Rows(settings, onScroll));
  rows.change(settings);

  useLayoutEffect(() => {
    // the rows were drawn before there was an element to scroll
    rows.settle();
    return rows._didMount();
  }, [rows]);
  useLayoutEffect(() => {
    Object.assign(drawn, { rows, keyOfRow });
    const moved = standIn && rows.getVirtualItems().find(({ key }) => key === standIn.key);
    if (moved && moved.start !== standIn.start) rows.moveView(moved.start - standIn.start);
  });
  return rows;
}
