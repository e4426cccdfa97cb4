import { useEffect, useRef, type CSSProperties, type MouseEvent, type TouchEvent } from 'react';
import { isField, blurField } from 'platform/keyboard';
import { axisOf } from './axis';
import type { ScrollProps } from './types';

/** How far a finger moves sideways before it counts as a swipe, in points. */
const SWIPE_START = 10;

function scrollerStyle(props: ScrollProps, horizontal: boolean): CSSProperties {
  const { bounces = true, scrollEnabled = true } = props;
  const indicator = horizontal ? props.showsHorizontalScrollIndicator : props.showsVerticalScrollIndicator;
  const overflow = scrollEnabled ? 'auto' : 'hidden';
  return {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: 0,
    minHeight: 0,
    position: 'relative',
    display: 'flex',
    flexDirection: horizontal ? 'row' : 'column',
    overflowX: horizontal ? overflow : 'hidden',
    overflowY: horizontal ? 'hidden' : overflow,
    // also disables the browser's own pull to refresh
    [horizontal ? 'overscrollBehaviorX' : 'overscrollBehaviorY']: bounces ? 'contain' : 'none',
    // the list keeps the reader's position itself
    overflowAnchor: 'none',
    scrollbarWidth: indicator === false ? 'none' : undefined,
  };
}

/** Shared by lists and scroll views: the style of the scroll element, scroll events, touches and the keyboard. */
export function useScroller(props: ScrollProps) {
  const { horizontal = false, keyboardDismissMode = 'none', keyboardShouldPersistTaps, scrollEventThrottle = 0 } = props;
  const state = useRef({
    touched: false,
    reportedAt: 0,
    timer: undefined as ReturnType<typeof setTimeout> | undefined,
  });
  const latest = useRef(props);
  useEffect(() => {
    latest.current = props;
  });
  useEffect(() => () => clearTimeout(state.current.timer), []);

  function report(element: HTMLElement) {
    const axis = axisOf(horizontal);
    state.current.reportedAt = Date.now();
    latest.current.onScroll?.({
      offset: element[axis.offset],
      topInset: 0,
      contentLength: element[axis.contentLength],
      viewLength: element[axis.viewLength],
    });
  }

  return {
    isTouched: () => state.current.touched,
    style: scrollerStyle(props, horizontal),
    onScroll(element: HTMLElement) {
      const { touched, reportedAt, timer } = state.current;
      if (touched) {
        if (keyboardDismissMode !== 'none') blurField();
        props.onTouchStart?.();
      }
      if (!props.onScroll) return;
      clearTimeout(timer);
      const wait = reportedAt + scrollEventThrottle - Date.now();
      if (wait <= 0) report(element);
      else state.current.timer = setTimeout(report, wait, element);
    },
    touch: {
      onTouchStart({ target, touches }: TouchEvent) {
        state.current.touched = true;
        const { clientX = 0 } = touches[0] ?? {};
        // the end of the touch is sent only to the touched row, which may have been removed by then
        const touchEnd = new AbortController();
        // a swipe that turns the surrounding page neither scrolls the list nor causes a click
        const swipe = (event: Event) => {
          const finger = (event as globalThis.TouchEvent).touches[0];
          if (!finger || Math.abs(finger.clientX - clientX) < SWIPE_START) return;
          target.removeEventListener('touchmove', swipe);
          latest.current.onTouchStart?.();
        };
        if (latest.current.onTouchStart) {
          target.addEventListener('touchmove', swipe, { signal: touchEnd.signal, passive: true });
        }
        const end = ({ type }: Event) => {
          touchEnd.abort();
          state.current.touched = false;
          if (type === 'touchend') latest.current.onTouchEnd?.();
        };
        for (const type of ['touchend', 'touchcancel']) target.addEventListener(type, end, { signal: touchEnd.signal });
      },
      onClickCapture: props.onTouchStart,
      onMouseDown(event: MouseEvent) {
        if (isField(event.target as Element) || keyboardShouldPersistTaps === 'handled') return;
        // keeps the focus and the keyboard; the tap is still sent
        if (keyboardShouldPersistTaps === 'always') event.preventDefault();
        else blurField();
      },
    },
  };
}
