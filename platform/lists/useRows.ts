import { type RefObject, useEffect, useLayoutEffect, useState } from 'react';
import { pageSize } from 'platform/device';
import { Rows, type RowsSettings } from './Rows';

/** Within this distance, the reader counts as being at the end, in points. */
export const NEAR_END = 40;

/** How long a new screen slides in, in ms. */
const OPENING_TIME = 300;

interface RowsOptions {
  scroller: RefObject<HTMLDivElement | null>;
  header: RefObject<HTMLDivElement | null>;
  count: number;
  keyOfRow(row: number): string;
  lengthOfRow(row: number): number;
  /** How many rows are drawn before and after the visible ones. */
  rowsAhead?: number;
  horizontal: boolean;
  /** Whether the list opens at its end. */
  opensAtEnd: boolean;
  /** Whether the reader's row keeps its position when the header or earlier rows change. */
  keepsPlace: boolean;
  /** Called before the rows react to a scroll, so that reading sizes doesn't force a layout. */
  onScroll(): void;
  onChange(): void;
}

/**
 * The position depends on the first row in view. If that row alone moves up, for example to the top because it has
 * news, the next row has to be used instead. Otherwise the view would follow the moved row.
 */
function findNextAnchor(rows: Rows, { count, keyOfRow }: Pick<RowsOptions, 'count' | 'keyOfRow'>) {
  const first = rows.getVirtualItemForOffset(rows.scrollOffset ?? 0);
  const next = first && rows.getVirtualItemForOffset(first.end + 1);
  if (!next || next === first) return undefined;
  const isBetween = (key: unknown, from: number, to: number) => {
    for (let row = from; row < to; row += 1) if (keyOfRow(row) === key) return true;
    return false;
  };
  return isBetween(first.key, 0, Math.min(first.index, count)) && isBetween(next.key, next.index, count) ? next : undefined;
}

/** Decides which rows exist, and keeps the reader's position while rows change. */
export function useRows(options: RowsOptions): Rows {
  const { scroller, header, count, keyOfRow, lengthOfRow, rowsAhead = 4, horizontal, opensAtEnd } = options;
  const { keepsPlace, onScroll, onChange } = options;
  // read only once, since each call would force a layout
  const [firstSize] = useState(pageSize);
  /** The state at the last rendering. */
  const [drawn] = useState<{ rows?: Rows; keyOfRow?: RowsOptions['keyOfRow'] }>({});
  const isChanged = drawn.rows && drawn.keyOfRow !== keyOfRow;
  const nextAnchor = isChanged && keepsPlace && !opensAtEnd ? findNextAnchor(drawn.rows!, options) : undefined;
  /** A chat first draws only the visible rows, and the others when it has opened. */
  const [isOpen, setOpen] = useState(!opensAtEnd);
  useEffect(() => {
    if (isOpen) return undefined;
    const timer = setTimeout(setOpen, OPENING_TIME, true);
    return () => clearTimeout(timer);
  }, [isOpen]);
  const settings: RowsSettings = {
    count,
    getScrollElement: () => scroller.current,
    estimateSize: lengthOfRow,
    getItemKey: keyOfRow,
    horizontal,
    overscan: isOpen ? rowsAhead : 0,
    // otherwise they would be removed, and drawn again when the chat has opened
    keepsDrawn: !isOpen,
    initialRect: firstSize,
    initialOffset: opensAtEnd && count ? count * lengthOfRow(0) : 0,
    anchorTo: keepsPlace && !nextAnchor ? 'end' : 'start',
    scrollEndThreshold: opensAtEnd ? NEAR_END : -1,
    onChange(changed, isUrgent) {
      (changed as Rows).follow(isUrgent);
      onChange();
    },
  };
  const [rows] = useState(() => new Rows(settings, onScroll));
  rows.change(settings);

  useLayoutEffect(() => {
    rows.beginBelow(header.current!);
    // the scroll element didn't exist yet when the rows were drawn
    rows.settle();
    return rows._didMount();
  }, [rows, header]);
  useLayoutEffect(() => {
    Object.assign(drawn, { rows, keyOfRow });
    const moved = nextAnchor && rows.getVirtualItems().find(({ key }) => key === nextAnchor.key);
    if (moved && moved.start !== nextAnchor.start) rows.moveView(moved.start - nextAnchor.start);
  });
  return rows;
}
