import {
  useCallback,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
  type CSSProperties,
  type ReactElement,
} from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { axisOf } from './axis';
import { DrawnItem } from './DrawnItem';
import { reachEdge, type Edge } from './edges';
import type { ListHandle, ListProps } from './types';
import { useInView, type RowSpan } from './useInView';
import { usePullToRefresh } from './usePullToRefresh';
import { NEAR_END, useRows } from './useRows';
import { useScroller } from './useScroller';

const DEFAULT_LENGTH = 120;
const ALIGNMENTS = { 0: 'start', 0.5: 'center', 1: 'end' } as const;
/** Rows measured on arrival move the place that was aimed at, so it is aimed at again, at most so often. */
const MOST_AIMS = 5;

const CELL: CSSProperties = { position: 'absolute', top: 0, left: 0, display: 'flex' };
const CELLS = {
  row: { ...CELL, right: 0, flexDirection: 'column' },
  gridRow: { ...CELL, right: 0, flexDirection: 'row' },
  column: { ...CELL, bottom: 0, flexDirection: 'column' },
} satisfies Record<string, CSSProperties>;
const GRID_CELL: CSSProperties = { flex: '1 1 0', minWidth: 0, display: 'flex', flexDirection: 'column' };
const PART: CSSProperties = { flex: 'none', position: 'relative', display: 'flex', flexDirection: 'column' };

/** Draws the rows around the view only, however many there are. */
export function List<Item>(props: ListProps<Item>): ReactElement {
  const { data, renderItem, typeOf, sizes, columns = 1, horizontal = false, inverted = false, extraData } = props;
  const axis = axisOf(horizontal);
  const scroller = useRef<HTMLDivElement>(null);
  const header = useRef<HTMLDivElement>(null);
  const body = useRef<HTMLDivElement>(null);
  const footer = useRef<HTMLDivElement>(null);
  const [margin, setMargin] = useState(0);
  const [isAtStart, setAtStart] = useState(true);
  const [keyOf] = useState(() => props.keyOf);
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });
  // what scroll events told last; a hidden screen's element would say 0 and "at the end"
  const place = useRef({ offset: 0, isAtEnd: inverted });
  const edges = useRef<Record<'start' | 'end', Edge>>({ start: {}, end: {} });
  const pendingLook = useRef(0);

  const fixedLengthOf = (row: number) => {
    const first = data[row * columns];
    return sizes && first !== undefined ? sizes[typeOf?.(first, row * columns) ?? ''] : undefined;
  };
  const look = useRef(() => {});
  const lookLater = useCallback(() => {
    // in the task after the frame: by then the rows have been measured and the place corrected
    pendingLook.current ||= requestAnimationFrame(() => {
      pendingLook.current = 0;
      setTimeout(() => look.current());
    });
  }, []);
  const rows = useRows({
    scroller,
    count: Math.ceil(data.length / columns),
    keyOfRow: useCallback((row: number) => keyOf(data[row * columns]!), [data, keyOf, columns]),
    lengthOfRow: (row) => fixedLengthOf(row) ?? props.estimatedItemSize ?? DEFAULT_LENGTH,
    horizontal,
    opensAtEnd: inverted,
    margin,
    keepsPlace: inverted || !isAtStart,
    onChange: lookLater,
  });
  const holdBody = useCallback(
    (element: HTMLDivElement | null) => {
      body.current = element;
      rows.containerRef(element);
    },
    [rows],
  );
  const sizesKey = JSON.stringify(sizes);
  const measuredFor = useRef(sizesKey);
  useLayoutEffect(() => {
    if (measuredFor.current !== sizesKey) rows.measure();
    measuredFor.current = sizesKey;
  }, [rows, sizesKey]);

  const reportInView = useInView(props.inView);
  useLayoutEffect(() => {
    look.current = () => {
      const element = scroller.current;
      if (!element) return;
      const from = element[axis.offset];
      const viewLength = element[axis.viewLength];
      const first = data[0];
      const last = data[data.length - 1];
      if (!viewLength || first === undefined || last === undefined) return reportInView([], 0, 0);
      const left = element[axis.contentLength] - viewLength - from;
      reachEdge(edges.current.start, from <= viewLength, keyOf(first), props.onStartReached);
      reachEdge(edges.current.end, left <= viewLength, keyOf(last), props.onEndReached);
      if (!props.inView?.length) return;
      const spans = rows.getVirtualItems().flatMap(({ index: row, start, end }): RowSpan[] =>
        data.slice(row * columns, (row + 1) * columns).map((item, column) => {
          return { key: keyOf(item), index: row * columns + column, start, end };
        }),
      );
      reportInView(spans, from, from + viewLength);
    };
    lookLater();
  });

  const stayAtEnd = useCallback(() => {
    if (latest.current.inverted && place.current.isAtEnd && scroller.current?.[axis.viewLength]) rows.scrollToEnd();
  }, [rows, axis]);
  useLayoutEffect(stayAtEnd, [stayAtEnd, data]);

  useLayoutEffect(() => {
    const element = scroller.current!;
    let before = body.current![axis.start];
    let wasHidden = false;
    // the view (a keyboard came), the header or the footer (someone types) changed size
    const observer = new ResizeObserver(() => {
      lookLater();
      if (!element[axis.viewLength]) {
        wasHidden = true;
        return;
      }
      if (wasHidden) element[axis.offset] = place.current.offset;
      wasHidden = false;
      const growth = body.current![axis.start] - before;
      if (growth) {
        if (element[axis.offset] >= before) {
          element[axis.offset] += growth;
          // rows measured before the scroll event would be made up for from the old place
          rows.scrollOffset = element[axis.offset];
        }
        before += growth;
      }
      setMargin(before);
      stayAtEnd();
    });
    for (const part of [scroller, header, footer]) observer.observe(part.current!);
    return () => observer.disconnect();
  }, [rows, axis, lookLater, stayAtEnd]);
  useEffect(
    () => () => {
      cancelAnimationFrame(pendingLook.current);
      pendingLook.current = 0;
    },
    [],
  );

  useImperativeHandle(props.ref, (): ListHandle => {
    const behaviorOf = (animated = false) => (animated ? 'smooth' : 'auto');
    return {
      scrollToIndex({ index, animated, viewPosition = 0 }) {
        rows.scrollToIndex(Math.floor(index / columns), { align: ALIGNMENTS[viewPosition], behavior: behaviorOf(animated) });
      },
      scrollToOffset({ offset, animated }) {
        const aim = (aims: number) =>
          rows.scrollToOffset(offset, {
            behavior: behaviorOf(animated && aims === 1),
            onSettled(arrived) {
              const missed = Math.abs(scroller.current![axis.offset] - offset) > 1;
              if (arrived && missed && aims < MOST_AIMS) aim(aims + 1);
            },
          });
        aim(1);
      },
      scrollToEnd: ({ animated } = {}) => rows.scrollToEnd({ behavior: behaviorOf(animated) }),
    };
  }, [rows, columns, axis]);

  const scrolling = useScroller(props);
  const spinner = usePullToRefresh(scroller, props);

  function onScroll() {
    const element = scroller.current!;
    const viewLength = element[axis.viewLength];
    if (!viewLength) return;
    const offset = element[axis.offset];
    place.current = { offset, isAtEnd: element[axis.contentLength] - viewLength - offset <= NEAR_END };
    setAtStart(offset <= 0);
    lookLater();
    scrolling.onScroll(element);
  }

  const drawItem = (index: number) => {
    const item = data[index];
    return item === undefined ? null : <DrawnItem {...{ item, index, renderItem, extraData }} />;
  };
  const drawRow = (row: number) =>
    columns === 1
      ? drawItem(row)
      : Array.from({ length: columns }, (_, column) => (
          <div key={column} style={GRID_CELL}>
            {drawItem(row * columns + column)}
          </div>
        ));
  const cell = horizontal ? CELLS.column : columns > 1 ? CELLS.gridRow : CELLS.row;

  return (
    <View testID={props.testID} style={[styles.list, horizontal && styles.strip, props.style]}>
      <div ref={scroller} style={scrolling.style} onScroll={onScroll} {...scrolling.touch}>
        <View style={[styles.content, horizontal && styles.across, inverted && styles.atEnd, props.contentContainerStyle]}>
          <div ref={header} style={PART}>
            {props.ListHeaderComponent}
          </div>
          {data.length === 0 && props.ListEmptyComponent}
          <div ref={holdBody} style={PART}>
            {rows.getVirtualItems().map(({ key, index }) => (
              <div
                key={key}
                data-index={index}
                ref={rows.measureElement}
                style={sizes ? { ...cell, [axis.cssLength]: fixedLengthOf(index) } : cell}
              >
                {drawRow(index)}
              </div>
            ))}
          </div>
          <div ref={footer} style={PART}>
            {props.ListFooterComponent}
          </div>
        </View>
      </div>
      {spinner}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minHeight: 0, overflow: 'hidden' },
  // as high as its style says
  strip: { flexGrow: 0, flexBasis: 'auto' },
  // what sticks out of the last row, such as a touch margin, is not scrolled to
  content: { flexShrink: 0, overflow: 'clip' } as unknown as ViewStyle,
  across: { flexDirection: 'row' },
  atEnd: { marginTop: 'auto' },
});
