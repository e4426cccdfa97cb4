import {
  useCallback,
  useDeferredValue,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
  type CSSProperties,
  type ReactElement,
  type TouchEvent,
} from 'react';
import { flushSync } from 'react-dom';
import { StyleSheet, View } from 'react-native';
import { nextFrame } from 'platform/layout';
import { subscription, type Subscription } from 'platform/subscription';
import { DrawnItem } from './DrawnItem';
import { reachEdge, type Edge } from './edges';
import { observeSizes } from './observeSizes';
import type { PagedListProps } from './types';

const SCROLLER: CSSProperties = {
  flex: '1 1 0',
  minHeight: 0,
  display: 'flex',
  overflowY: 'hidden',
  scrollSnapType: 'x mandatory',
  scrollbarWidth: 'none',
};
const PAGE: CSSProperties = {
  flex: '0 0 100%',
  minWidth: 0,
  display: 'flex',
  flexDirection: 'column',
  scrollSnapAlign: 'start',
  scrollSnapStop: 'always',
};
/** Hidden pages take no space, so that a swipe still can't skip a page. */
const KEPT_PAGE: CSSProperties = { display: 'none' };
/** For browsers without the `scrollend` event: how long nothing may move until a scroll counts as finished, in ms. */
const STILL = 150;
/** In pages. Less than that doesn't count as a movement. */
const LEAST_MOVE = 0.01;

/**
 * Pages with the width of the view that are turned by swiping. Only the current page and its neighbours can be reached
 * by scrolling. Otherwise, fast swipes would skip pages in Chromium in spite of the snap points.
 */
export function PagedList<Item>(props: PagedListProps<Item>): ReactElement {
  const { data, keyOf, renderItem, startIndex = 0, scrollEnabled = true, keeps, extraData } = props;
  const lastIndex = Math.max(0, data.length - 1);
  const scroller = useRef<HTMLDivElement>(null);
  const [chosen, choose] = useState(startIndex);
  /** The last requested page, shown as soon as it exists. */
  const [jump, setJump] = useState<{ target: number }>();
  /** The neighbour to which the view is scrolling. */
  const scrollTarget = useRef<number>(undefined);
  /** At first only the current page is drawn, and right after it its neighbours, in small steps. */
  const hasNeighbours = useDeferredValue(true, false);
  const current = Math.min(chosen, lastIndex);
  const first = Math.max(0, current - 1);
  const firstKey = data[first] && keyOf(data[first]);
  /** The scroll position, in pages of the whole list. */
  const position = useRef(startIndex);
  /**
   * Whether the view has moved since a page was last reported. Adjusting the position after a rotation doesn't count.
   */
  const hasMoved = useRef(false);
  const still = useRef<Subscription>(undefined);
  const isTouched = useRef(false);
  const end = useRef<Edge>({});
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });

  const showPage = useCallback((target: number) => {
    scrollTarget.current = undefined;
    position.current = target;
    choose(target);
    setJump({ target });
  }, []);
  useLayoutEffect(() => {
    const element = scroller.current!;
    // adjusting the position would interrupt a smooth scroll
    if (scrollTarget.current !== undefined) showPage(Math.min(scrollTarget.current, lastIndex));
    position.current = Math.min(position.current, lastIndex);
    let width: number;
    const restorePosition = () => {
      width = element.clientWidth;
      element.scrollLeft = (position.current - first) * width;
    };
    restorePosition();
    // also after a rotation or when shown again; a change of height alone must not interrupt a scroll
    return observeSizes([element], () => element.clientWidth !== width && restorePosition());
    // browsers would follow the page that they show to its new place
  }, [first, firstKey, lastIndex, showPage]);
  const finishJump = useEffectEvent((target: number) => {
    const element = scroller.current!;
    element.scrollLeft = (target - first) * element.clientWidth;
    hasMoved.current = false;
    props.onScroll?.(target);
    props.onSettled?.(target);
  });
  useLayoutEffect(() => {
    if (jump) finishJump(jump.target);
  }, [jump]);
  useEffect(() => {
    const last = data[lastIndex];
    if (last === undefined) return;
    // pages may have been added before the last one
    reachEdge(end.current, current >= lastIndex - 1, `${lastIndex} ${keyOf(last)}`, props.onEndReached);
  });
  const hasPages = data.length > 0;
  useEffect(() => {
    if (hasPages) latest.current.onSettled?.(Math.round(position.current));
  }, [hasPages]);
  useEffect(() => () => still.current?.remove(), []);

  /** Makes the most visible page the current one, so that its neighbours are drawn. */
  function chooseNearest(): number {
    const nearest = Math.round(position.current);
    flushSync(() => choose(nearest));
    return nearest;
  }
  function stopWaiting() {
    still.current?.remove();
    still.current = undefined;
  }
  function settleLater() {
    stopWaiting();
    const timer = setTimeout(() => {
      // a busy page notices movements only in its next frame
      still.current = nextFrame(() => settle(true));
    }, STILL);
    still.current = subscription(() => clearTimeout(timer));
  }
  /** `isStill` says that nothing has moved for a while. */
  function settle(isStill: boolean) {
    stopWaiting();
    const target = scrollTarget.current;
    // the end of an earlier scroll can be reported while this one starts
    if (target !== undefined && Math.round(position.current) !== target) {
      showPage(target);
      // the interrupted scroll may still move the view by a few pixels, without reporting its end
      settleLater();
      return;
    }
    scrollTarget.current = undefined;
    const element = scroller.current!;
    const pages = element.scrollLeft / element.clientWidth;
    // the next scroll may have started, and moving the view would end it
    if (!isStill && Math.abs(pages - Math.round(pages)) * element.clientWidth > 1) {
      if (!isTouched.current) settleLater();
      return;
    }
    const page = chooseNearest();
    const left = page > 0 ? element.clientWidth : 0;
    // a smooth scroll that was interrupted can end a few pixels away
    if (Math.abs(element.scrollLeft - left) > 1) element.scrollLeft = left;
    if (hasMoved.current) latest.current.onSettled?.(page);
    hasMoved.current = false;
  }

  /**
   * Replaces the `scrollend` event in browsers without it. Others sometimes leave it out after an interrupted scroll, and
   * the visible page would then ignore touches. A finger may pause during the swipe.
   */
  function settleOnceStill() {
    const isReported = 'onscrollend' in scroller.current! && Math.round(position.current) === current;
    const isWaiting = still.current !== undefined;
    if ((isWaiting || !isReported) && !isTouched.current) settleLater();
  }
  function touch({ type, touches }: TouchEvent) {
    isTouched.current = touches.length > 0;
    scrollTarget.current = undefined;
    stopWaiting();
    if (type === 'touchstart') chooseNearest();
    settleOnceStill();
  }

  function scroll() {
    const element = scroller.current!;
    if (!element.clientWidth) return;
    const now = first + element.scrollLeft / element.clientWidth;
    if (Math.abs(now - position.current) >= LEAST_MOVE) {
      position.current = now;
      hasMoved.current = true;
      props.onScroll?.(now);
    }
    settleOnceStill();
  }

  useImperativeHandle(
    props.ref,
    () => ({
      scrollToIndex({ index, animated = false }) {
        const element = scroller.current!;
        const target = Math.min(Math.max(0, index), lastIndex);
        if (animated && Math.abs(target - current) === 1) {
          scrollTarget.current = target;
          element.scrollTo({ left: (target - first) * element.clientWidth, behavior: 'smooth' });
        } else {
          showPage(target);
        }
      },
    }),
    [current, first, lastIndex, showPage],
  );

  return (
    <View style={[styles.frame, props.style]}>
      <div
        ref={scroller}
        style={{ ...SCROLLER, overflowX: scrollEnabled ? 'auto' : 'hidden' }}
        onTouchStart={touch}
        onTouchEnd={touch}
        onTouchCancel={touch}
        onScroll={scroll}
        onScrollEnd={() => settle(false)}
      >
        {data.slice(keeps ? 0 : first, keeps ? undefined : current + 2).map((item, offset) => {
          const index = keeps ? offset : first + offset;
          const isNear = Math.abs(index - current) <= 1;
          if (!isNear && !keeps?.(item)) return null;
          return (
            <div key={keyOf(item)} data-page={keyOf(item)} style={isNear ? PAGE : KEPT_PAGE} inert={index !== current}>
              {index === current || hasNeighbours ? <DrawnItem {...{ item, index, renderItem, extraData }} /> : null}
            </div>
          );
        })}
      </div>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minHeight: 0, overflow: 'hidden' },
});
