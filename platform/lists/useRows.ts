import { measureElement, observeElementRect, useVirtualizer, type Virtualizer } from '@tanstack/react-virtual';
import { type RefObject, useState } from 'react';
import { pageSize } from 'platform/device';
import { axisOf } from './axis';

export type Rows = Virtualizer<HTMLDivElement, HTMLDivElement, string>;

/** Within this distance the reader counts as being at the end. */
export const NEAR_END = 40;

const axisOfRows = (rows: Rows) => axisOf(rows.options.horizontal);

// A screen hidden with `display: none` measures 0 everywhere, and rows without a size would be mounted without end:
// its last sizes stand.
function observeView(rows: Rows, report: (size: { width: number; height: number }) => void) {
  return observeElementRect(rows, (size) => {
    if (size.height && size.width) report(size);
  });
}

function measureRow(element: HTMLDivElement, entry: ResizeObserverEntry | undefined, rows: Rows) {
  if (rows.scrollElement?.[axisOfRows(rows).viewLength]) return measureElement(element, entry, rows);
  const index = rows.indexFromElement(element);
  return rows.itemSizeCache.get(rows.options.getItemKey(index)) ?? rows.options.estimateSize(index);
}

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
  onChange(): void;
}

/** Decides which rows exist, and keeps the reader's place while rows come, go and change size. */
export function useRows(options: RowsOptions): Rows & { containerRef(element: HTMLElement | null): void } {
  const { scroller, count, keyOfRow, lengthOfRow, rowsAhead = 4, horizontal, opensAtEnd } = options;
  const { margin, headerLength, keepsPlace, onChange } = options;
  // asked for once: the browser would lay out the page for each answer
  const [firstSize] = useState(pageSize);
  // oxlint-disable-next-line react/incompatible-library -- no compiler memoizes what it returns
  const rows = useVirtualizer<HTMLDivElement, HTMLDivElement, string>({
    count,
    getScrollElement: () => scroller.current,
    estimateSize: lengthOfRow,
    getItemKey: keyOfRow,
    horizontal,
    overscan: rowsAhead,
    scrollMargin: margin,
    paddingStart: headerLength,
    initialRect: firstSize,
    initialOffset: opensAtEnd && count ? count * lengthOfRow(0) : 0,
    anchorTo: keepsPlace ? 'end' : 'start',
    scrollEndThreshold: opensAtEnd ? NEAR_END : -1,
    directDomUpdates: true,
    // transforms would give every row a layer of its own, which costs more frames than it saves
    directDomUpdatesMode: 'position',
    onChange,
    measureElement: measureRow,
    observeElementRect: observeView,
  });
  // by default rows that grow above the reader are not made up for on the way up, so loading pictures push the text away
  rows.shouldAdjustScrollPositionOnItemSizeChange = (row, _delta, { scrollOffset, itemSizeCache }) =>
    (itemSizeCache.has(row.key) ? row.end : row.start + 1) <= (scrollOffset ?? 0);
  return rows;
}
