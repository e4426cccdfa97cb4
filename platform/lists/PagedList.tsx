import {
  useCallback,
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
/** Takes no part in the scrolling, so that a swipe still can't pass a neighbour. */
const KEPT_PAGE: CSSProperties = { display: 'none' };
/** How long a browser that doesn't tell the end of a scroll has to be still, in ms. */
const STILL = 150;

/**
 * Pages as wide as the view, turned by swipes. Only the page on screen and its neighbours can be scrolled to, so that a
 * swipe can't pass more than one: Chromium skips pages on a fast one, whatever the snap points say.
 */
export function PagedList<Item>(props: PagedListProps<Item>): ReactElement {
  const { data, keyOf, renderItem, startIndex = 0, scrollEnabled = true, keeps, extraData } = props;
  const lastIndex = Math.max(0, data.length - 1);
  const scroller = useRef<HTMLDivElement>(null);
  const [chosen, choose] = useState(startIndex);
  /** The page that was asked for last, to be shown as soon as it exists. */
  const [jump, setJump] = useState<{ target: number }>();
  /** The neighbour that the view glides to. */
  const aim = useRef<number>(undefined);
  const current = Math.min(chosen, lastIndex);
  const first = Math.max(0, current - 1);
  /** Where the view stands, in pages of the whole list. */
  const position = useRef(startIndex);
  /** Whether the view has moved since a page was told. Standing up after a rotation is no move. */
  const hasMoved = useRef(false);
  const still = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isTouched = useRef(false);
  const end = useRef<Edge>({});
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });

  const showPage = useCallback((target: number) => {
    aim.current = undefined;
    position.current = target;
    choose(target);
    setJump({ target });
  }, []);
  useLayoutEffect(() => {
    const element = scroller.current!;
    // standing up ends a glide
    if (aim.current !== undefined) showPage(Math.min(aim.current, lastIndex));
    position.current = Math.min(position.current, lastIndex);
    let width: number;
    const stand = () => {
      width = element.clientWidth;
      element.scrollLeft = (position.current - first) * width;
    };
    stand();
    // also a page that was turned or had been hidden; another height alone must not stop it on its way
    return observeSizes([element], () => element.clientWidth !== width && stand());
  }, [first, lastIndex, showPage]);
  const land = useEffectEvent((target: number) => {
    const element = scroller.current!;
    element.scrollLeft = (target - first) * element.clientWidth;
    hasMoved.current = false;
    props.onScroll?.(target);
    props.onSettled?.(target);
  });
  useLayoutEffect(() => {
    if (jump) land(jump.target);
  }, [jump]);
  useEffect(() => {
    const last = data[lastIndex];
    if (last === undefined) return;
    // pages may have come in before the last one
    reachEdge(end.current, current >= lastIndex - 1, `${lastIndex} ${keyOf(last)}`, props.onEndReached);
  });
  const hasPages = data.length > 0;
  useEffect(() => {
    if (hasPages) latest.current.onSettled?.(Math.round(position.current));
  }, [hasPages]);
  useEffect(() => () => clearTimeout(still.current), []);

  /** Takes the page that fills most of the view as the current one, so that its neighbours exist. */
  function centre(): number {
    const nearest = Math.round(position.current);
    flushSync(() => choose(nearest));
    return nearest;
  }
  function settle() {
    aim.current = undefined;
    const page = centre();
    if (hasMoved.current) latest.current.onSettled?.(page);
    hasMoved.current = false;
  }

  /** Takes the place of the scroll's end in a browser that doesn't tell it. A finger may rest on its way. */
  function settleOnceStill() {
    if ('onscrollend' in scroller.current!) return;
    clearTimeout(still.current);
    if (!isTouched.current) still.current = setTimeout(settle, STILL);
  }
  function touch({ type, touches }: TouchEvent) {
    isTouched.current = touches.length > 0;
    aim.current = undefined;
    if (type === 'touchstart') centre();
    settleOnceStill();
  }

  function scroll() {
    const element = scroller.current!;
    if (!element.clientWidth) return;
    settleOnceStill();
    const now = first + element.scrollLeft / element.clientWidth;
    if (Math.abs(now - position.current) < 0.001) return;
    position.current = now;
    hasMoved.current = true;
    props.onScroll?.(now);
  }

  useImperativeHandle(
    props.ref,
    () => ({
      scrollToIndex({ index, animated = false }) {
        const element = scroller.current!;
        const target = Math.min(Math.max(0, index), lastIndex);
        if (animated && Math.abs(target - current) === 1) {
          aim.current = target;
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
        onScrollEnd={settle}
      >
        {data.slice(keeps ? 0 : first, keeps ? undefined : current + 2).map((item, offset) => {
          const index = keeps ? offset : first + offset;
          const isNear = Math.abs(index - current) <= 1;
          if (!isNear && !keeps?.(item)) return null;
          return (
            <div key={keyOf(item)} data-page={keyOf(item)} style={isNear ? PAGE : KEPT_PAGE} inert={index !== current}>
              <DrawnItem {...{ item, index, renderItem, extraData }} />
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
