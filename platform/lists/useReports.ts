import { useCallback, useLayoutEffect, useRef, type RefObject } from 'react';
import type { Axis } from './axis';
import { reachEdge, type Edge } from './edges';
import type { ListProps } from './types';
import { useInView } from './useInView';
import type { Rows } from './Rows';

/** How long a moving list waits before it checks its rows, in ms. */
const LOOK_TIME = 50;

/** Reports which end is near and which rows are in view. Returns a function that requests another check. */
export function useReports<Item>(
  props: ListProps<Item>,
  scroller: RefObject<HTMLElement | null>,
  axis: Axis,
  rows: Rows,
): () => void {
  const { data, columns = 1 } = props;
  const edges = useRef<Record<'start' | 'end', Edge>>({ start: {}, end: {} });
  const reportInView = useInView(props.inView);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const look = useRef(() => {});

  const lookLater = useCallback(() => {
    // not in every frame; by then the rows are measured and the position is corrected
    timer.current ??= setTimeout(() => {
      timer.current = undefined;
      look.current();
    }, LOOK_TIME);
  }, []);
  useLayoutEffect(
    () => () => {
      clearTimeout(timer.current);
      timer.current = undefined;
    },
    [],
  );

  useLayoutEffect(() => {
    look.current = () => {
      const element = scroller.current!;
      const from = element[axis.offset];
      const viewLength = element[axis.viewLength];
      const first = data[0];
      const last = data[data.length - 1];
      // nothing is in view on a hidden screen
      if (!viewLength || first === undefined || last === undefined) return reportInView([], 0, 0);
      const left = element[axis.contentLength] - viewLength - from;
      // on iPhones, the element's offset is corrected for new rows only after the touch has ended
      const passed = (rows.scrollOffset ?? from) - rows.options.paddingStart;
      reachEdge(edges.current.start, passed <= viewLength, props.keyOf(first), props.onStartReached);
      reachEdge(edges.current.end, left <= viewLength, props.keyOf(last), props.onEndReached);
      if (!props.inView?.length) return;
      const items = rows.getVirtualItems().flatMap(({ index: row, start, end }) =>
        data.slice(row * columns, (row + 1) * columns).map((item, column) => {
          return { key: props.keyOf(item), index: row * columns + column, start, end };
        }),
      );
      reportInView(items, from, from + viewLength);
    };
    lookLater();
  });
  return lookLater;
}
