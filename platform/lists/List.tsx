/*
 * Draws a scrolling list whose rows are absolutely positioned in a body, with the header above
 * them and the footer after it. Items are grouped into rows of `columns`, and `rows` decides which
 * of these are drawn and where. A scroll event reaches `scrolled`, which updates the passage, the
 * remembered place and `isAtStart` before it reports to the caller. `isAtStart` in turn decides
 * whether `rows` keeps the reader's place when rows change. Layout effects renew the functions
 * behind the callbacks, so that they see the latest props.
 */
import { useCallback, useContext, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import type { CSSProperties, ReactElement } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { elementProps } from 'platform/components/plain';
import { axisOf } from './axis';
import { CoveredEnd } from './coveredEnd';
import { DrawnItem } from './DrawnItem';
import { DrawnRows } from './DrawnRows';
import { Passage } from './passage';
import type { ListHandle, ListProps } from './types';
import { useKeptPlace } from './useKeptPlace';
import { usePullToRefresh } from './usePullToRefresh';
import { useReports } from './useReports';
import { useRows } from './useRows';
import { useScroller } from './useScroller';

/**
 * In px, for rows with neither a fixed size nor an `estimatedItemSize`.
 */
const DEFAULT_LENGTH = 120;
const ALIGNMENTS = { 0: 'start', 0.5: 'center', 1: 'end' } as const;
/** Measuring new rows shifts the target position, so the list scrolls to it again, at most this often. */
const MOST_TRIES = 5;
/**
 * If the visible part of the header fills less of the view than this, the reader is considered to have scrolled past
 * it.
 */
const READ_SHARE = 0.25;

/**
 * `Rows` sets the position of each row. Containment avoids repainting a row when it moves because of the size of
 * earlier rows.
 */
const CELL = { position: 'absolute', display: 'flex', contain: 'layout style' };
const CELLS = StyleSheet.create({
  row$raw: { ...CELL, left: 0, right: 0, flexDirection: 'column' },
  gridRow$raw: { ...CELL, left: 0, right: 0, flexDirection: 'row' },
  column$raw: { ...CELL, top: 0, bottom: 0, flexDirection: 'column' },
} as Record<string, ViewStyle>);
/**
 * Without `minWidth: 0`, wide content would make its column wider than the others.
 */
const GRID_CELL: CSSProperties = { flex: '1 1 0', minWidth: 0, display: 'flex', flexDirection: 'column' };
/**
 * The header takes no space in the body, so the rows have to be told to begin below it, which
 * `onResize` does.
 */
const HEADERS = {
  row: { position: 'absolute', display: 'flex', flexDirection: 'column', left: 0, right: 0, top: 0 },
  column: { position: 'absolute', display: 'flex', flexDirection: 'column', left: 0, top: 0, bottom: 0 },
} satisfies Record<string, CSSProperties>;
/**
 * `position: relative` makes the body the reference for its absolute header and rows.
 */
const PART: CSSProperties = { flex: 'none', position: 'relative', display: 'flex', flexDirection: 'column' };

/** Draws only the rows around the visible area, however many there are. */
export function List<Item>(props: ListProps<Item>): ReactElement {
  const {
    data,
    renderItem,
    renderPassing,
    typeOf,
    sizes,
    columns = 1,
    horizontal = false,
    inverted = false,
    isCounted,
    extraData,
  } = props;
  const axis = axisOf(horizontal);
  const coveredEnd = useContext(CoveredEnd);
  const scroller = useRef<HTMLDivElement>(null);
  const header = useRef<HTMLDivElement>(null);
  const footer = useRef<HTMLDivElement>(null);
  /** Whether the reader is looking at the part before the rows. Then changes of the rows don't move it, except in a chat. */
  const [isAtStart, setAtStart] = useState(true);
  // Only the first `keyOf` is used. A function written inline would otherwise change `keyOfRow`
  // with each draw.
  const [keyOf] = useState(() => props.keyOf);

  // The first item of a row stands for the whole row: with 3 columns, row 2 is looked up by item
  // 6. Without a size for its type the result is `undefined`, and an estimate is used.
  const fixedLengthOf = (row: number) => {
    const first = data[row * columns];
    return sizes && first !== undefined ? sizes[typeOf?.(first, row * columns) ?? ''] : undefined;
  };
  // `rows` needs these callbacks before the functions they call exist, as those need `rows`
  // themselves. The refs are filled in layout effects.
  const scrolled = useRef(() => {});
  const rowsChanged = useRef(() => {});
  const rows = useRows({
    scroller,
    header,
    count: Math.ceil(data.length / columns),
    keyOfRow: useCallback((row: number) => keyOf(data[row * columns]!), [data, keyOf, columns]),
    lengthOfRow: (row) => fixedLengthOf(row) ?? props.estimatedItemSize ?? DEFAULT_LENGTH,
    rowsAhead: props.rowsAhead,
    horizontal,
    opensAtEnd: inverted,
    keepsPlace: inverted || !isAtStart,
    onScroll: useCallback(() => scrolled.current(), []),
    onChange: useCallback(() => rowsChanged.current(), []),
  });
  // Reads the range at the time of each call, since it changes while scrolling.
  const [passage] = useState(() => new Passage(() => rows.range));
  const report = useReports({ ...props, keyOf }, scroller, axis, rows);
  useLayoutEffect(() => {
    rowsChanged.current = report;
  }, [report]);

  // Compared as text, so a new object with the same sizes doesn't cause the rows to be measured
  // again.
  const sizesKey = JSON.stringify(sizes);
  const measuredFor = useRef(sizesKey);
  useLayoutEffect(() => {
    if (measuredFor.current !== sizesKey) rows.measure();
    measuredFor.current = sizesKey;
  }, [rows, sizesKey]);

  const scrolling = useScroller(props);
  const rememberPlace = useKeptPlace({
    rows,
    axis,
    scroller,
    header,
    footer,
    data,
    followsEnd: inverted,
    isTouched: scrolling.isTouched,
    onResize() {
      rows.beginBelow(header.current!);
      updateAtStart();
      report();
    },
  });

  // For a view of 600px the limit is 150px: a header of 200px still counts as being read at offset
  // 40, with 160px visible, but not at offset 60, with 140px. Inverted lists keep their place
  // anyway.
  function updateAtStart() {
    const element = scroller.current;
    if (!element || inverted) return;
    const offset = element[axis.offset];
    const headerInView = header.current![axis.length] - offset;
    setAtStart(offset <= 0 || headerInView > READ_SHARE * element[axis.viewLength]);
  }

  useImperativeHandle(
    props.ref,
    (): ListHandle => {
      const behaviorOf = (animated = false) => (animated ? 'smooth' : 'auto');
      return {
        scrollToIndex({ index, animated, viewPosition = 0 }) {
          const align = ALIGNMENTS[viewPosition];
          // Callers count items, but `rows` counts rows: with 3 columns, item 7 is in row 2.
          rows.scrollToIndex(Math.floor(index / columns), { align, behavior: behaviorOf(animated) });
        },
        scrollToOffset({ offset, animated }) {
          // Only the first try may be smooth; corrections jump. An offset that can't be reached is
          // given up after `MOST_TRIES`.
          const scrollTo = (tries: number) =>
            rows.scrollToOffset(offset, {
              behavior: behaviorOf(animated && tries === 1),
              onSettled(arrived) {
                // also called after the list was removed
                const element = arrived && scroller.current;
                // A difference of up to 1px is accepted, as browsers may round scroll positions.
                const missed = element && Math.abs(element[axis.offset] - offset) > 1;
                if (missed && tries < MOST_TRIES) scrollTo(tries + 1);
              },
            });
          scrollTo(1);
        },
        scrollToEnd: ({ animated } = {}) => rows.scrollToEnd({ behavior: behaviorOf(animated) }),
      };
    },
    [rows, columns, axis],
  );

  const { spinner, frame } = usePullToRefresh(scroller, props);

  useLayoutEffect(() => {
    scrolled.current = () => {
      const element = scroller.current!;
      // A view without a length, such as a hidden one, has no meaningful offset, so the place
      // remembered before is kept.
      if (!element[axis.viewLength]) return;
      if (renderPassing) passage.move(element[axis.offset]);
      rememberPlace();
      updateAtStart();
      report();
      scrolling.onScroll(element);
    };
  });

  const drawItem = (index: number, isLight: boolean) => {
    // The last row of a grid may be incomplete: 7 items in 3 columns leave indexes 7 and 8 without
    // an item. Their empty cells are still drawn, so item 6 keeps its width.
    const item = data[index];
    if (item === undefined) return null;
    return <DrawnItem {...{ item, index, extraData }} renderItem={(isLight && renderPassing) || renderItem} />;
  };
  const drawItems = (row: number, isLight: boolean) =>
    columns === 1
      ? drawItem(row, isLight)
      : Array.from({ length: columns }, (_, column) => (
          <div key={column} style={GRID_CELL}>
            {drawItem(row * columns + column, isLight)}
          </div>
        ));
  const cell = horizontal ? CELLS.column$raw : columns > 1 ? CELLS.gridRow$raw : CELLS.row$raw;
  // The rows are plain divs, so the style is turned into a class name once for all of them.
  const { className } = elementProps('div', { style: cell }) as { className: string };

  // The footer leaves room for the covered end in vertical lists. The content gets a `CoveredEnd`
  // of 0, so that lists inside it don't add the same room again.
  return (
    <View {...frame} testID={props.testID} style={[styles.list, horizontal && styles.strip, props.style]}>
      <div ref={scroller} style={scrolling.style} {...scrolling.touch}>
        <CoveredEnd value={0}>
          <View style={[styles.content, horizontal && styles.across, inverted && styles.atEnd, props.contentContainerStyle]}>
            <div ref={rows.holdBody} role={isCounted && data.length ? 'list' : undefined} style={PART}>
              <div ref={header} style={horizontal ? HEADERS.column : HEADERS.row}>
                {props.ListHeaderComponent}
              </div>
              <DrawnRows
                rows={rows}
                passage={passage}
                drawRow={({ key, index }, isLight) => (
                  <div
                    key={key}
                    data-index={index}
                    {...(isCounted && { role: 'listitem', 'aria-posinset': index + 1, 'aria-setsize': data.length })}
                    ref={rows.measureElement}
                    className={className}
                    style={sizes && { [axis.cssLength]: fixedLengthOf(index) }}
                  >
                    {drawItems(index, isLight)}
                  </div>
                )}
              />
            </div>
            {data.length === 0 && props.ListEmptyComponent}
            <div ref={footer} style={coveredEnd && !horizontal ? { ...PART, paddingBottom: coveredEnd } : PART}>
              {props.ListFooterComponent}
            </div>
          </View>
        </CoveredEnd>
      </div>
      {spinner}
    </View>
  );
}

/**
 * A basis of 0 and `minHeight: 0` let the list be shorter than its content. Otherwise it could
 * grow with its rows instead of scrolling.
 */
const styles = StyleSheet.create({
  list: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minHeight: 0, overflow: 'hidden' },
  // uses the height of its style
  strip: { flexGrow: 0, flexBasis: 'auto' },
  // parts that extend beyond the last row, such as touch margins, don't add to the scroll length
  content: { flexShrink: 0, overflow: 'clip' } as unknown as ViewStyle,
  across: { flexDirection: 'row' },
  atEnd: { marginTop: 'auto' },
});
