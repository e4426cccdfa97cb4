import { useEffect, useRef, type RefObject } from 'react';
import { StyleSheet, View } from 'react-native';

/** How far down the spinner is while refreshing, and how far it can be pulled. */
const REST = 56;
const LONGEST_PULL = 96;
/** The finger moves this many times further than the spinner. */
const RESISTANCE = 2;
/** How long the spinner waits for `refreshing` after a pull, in ms. */
const PATIENCE = 400;
const SIZE = 36;
const DEFAULT_TINT = '#757575';

function place(spinner: HTMLElement | null, distance: number, slides: boolean) {
  if (!spinner) return;
  spinner.style.transition = slides ? 'transform 0.2s, opacity 0.2s' : '';
  spinner.style.transform = `translateY(${distance}px)`;
  const arc = spinner.firstElementChild as HTMLElement;
  arc.style.rotate = `${distance * 3}deg`;
  spinner.style.opacity = String(Math.min(1, distance / REST));
}

/** Handles pulling at the top of a scroll view. Returns the spinner, and properties for the view around both. */
export function usePullToRefresh(
  scroller: RefObject<HTMLElement | null>,
  { refreshing = false, onRefresh, tintColor = DEFAULT_TINT }: { refreshing?: boolean; onRefresh?(): void; tintColor?: string },
) {
  const spinner = useRef<HTMLDivElement>(null);
  /** How far the spinner has been pulled in the current touch. */
  const pulled = useRef(0);
  const latest = useRef({ refreshing, onRefresh });
  const isOn = onRefresh !== undefined;
  useEffect(() => {
    latest.current = { refreshing, onRefresh };
  });
  useEffect(() => place(spinner.current, refreshing ? REST : 0, true), [refreshing, isOn]);

  useEffect(() => {
    const element = scroller.current;
    if (!element || !isOn || refreshing) return;
    const end = new AbortController();
    const options = { passive: true, signal: end.signal };
    let from: Touch | undefined;
    pulled.current = 0;

    const start = ({ touches }: TouchEvent) => {
      if (touches.length === 1) from = element.scrollTop <= 0 ? touches[0] : undefined;
    };
    const move = ({ touches }: TouchEvent) => {
      const touch = touches[0];
      if (!from || !touch) return;
      const down = touch.clientY - from.clientY;
      // horizontal swipes belong to a paged list around this one
      if (pulled.current === 0 && Math.abs(touch.clientX - from.clientX) > Math.abs(down)) {
        from = undefined;
        return;
      }
      pulled.current = element.scrollTop > 0 ? 0 : Math.min(LONGEST_PULL, Math.max(0, down / RESISTANCE));
      place(spinner.current, pulled.current, false);
    };
    const cancel = () => {
      if (from) place(spinner.current, 0, true);
      from = undefined;
      pulled.current = 0;
    };
    const release = () => {
      const isFar = pulled.current >= REST;
      cancel();
      if (!isFar) return;
      place(spinner.current, REST, true);
      latest.current.onRefresh?.();
      // the caller may have nothing to refresh
      setTimeout(() => !latest.current.refreshing && place(spinner.current, 0, true), PATIENCE);
    };
    element.addEventListener('touchstart', start, options);
    element.addEventListener('touchmove', move, options);
    element.addEventListener('touchend', release, options);
    element.addEventListener('touchcancel', cancel, options);
    return () => end.abort();
  }, [scroller, isOn, refreshing]);

  // cancels the press of the row below the finger
  const frame = { onMoveShouldSetResponderCapture: () => pulled.current > 0 };
  if (!isOn) return { spinner: null, frame };
  const disc = (
    <div ref={spinner} role="progressbar" aria-hidden={!refreshing} style={DISC}>
      <View style={refreshing && styles.turning}>
        <svg width={20} height={20} viewBox="0 0 20 20" fill="none" stroke={tintColor} strokeWidth={2.4}>
          <path d="M10 2a8 8 0 1 1-7.6 5.5" strokeLinecap="round" />
        </svg>
      </View>
    </div>
  );
  return { spinner: disc, frame };
}

const DISC = {
  position: 'absolute',
  top: -SIZE - 8,
  left: '50%',
  marginLeft: -SIZE / 2,
  width: SIZE,
  height: SIZE,
  borderRadius: SIZE / 2,
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  background: 'white',
  boxShadow: '0 0 6px rgba(0, 0, 0, 0.25)',
  pointerEvents: 'none',
  opacity: 0,
} as const;

const styles = StyleSheet.create({
  turning: {
    animationKeyframes: { from: { transform: 'rotate(0deg)' }, to: { transform: 'rotate(360deg)' } },
    animationDuration: '0.9s',
    animationIterationCount: 'infinite',
    animationTimingFunction: 'linear',
  },
});
