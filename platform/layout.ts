import { loadWhenIdle } from './scripts';
import { subscription, type Subscription } from './subscription';

export interface Measured {
  x: number;
  y: number;
  width: number;
  height: number;
  pageX: number;
  pageY: number;
}

/**
 * Measures a view, given as the `current` value of its ref: its position in the parent, and its position on the page
 * including all transforms.
 */
export async function measure(view: unknown): Promise<Measured | undefined> {
  if (!(view instanceof HTMLElement) || !view.isConnected) return undefined;
  const { left, top } = view.getBoundingClientRect();
  return {
    x: view.offsetLeft,
    y: view.offsetTop,
    width: view.offsetWidth,
    height: view.offsetHeight,
    pageX: left,
    pageY: top,
  };
}

/** The current width. A layout effect can use it before the page is painted. */
export function widthOf(view: unknown): number {
  return view instanceof HTMLElement ? view.offsetWidth : 0;
}

/** The current height. A layout effect can use it before the page is painted. */
export function heightOf(view: unknown): number {
  return view instanceof HTMLElement ? view.offsetHeight : 0;
}

const widthListeners = new WeakMap<Element, (width: number) => void>();
let widths: ResizeObserver | undefined;

/** Reports the width of a view, now and after each change. All callers share one observer. */
export function onWidth(view: unknown, changed: (width: number) => void): Subscription {
  if (!(view instanceof HTMLElement) || typeof ResizeObserver === 'undefined') return subscription(() => {});
  widths ??= new ResizeObserver((entries) => {
    for (const { target, borderBoxSize } of entries) widthListeners.get(target)?.(borderBoxSize[0]!.inlineSize);
  });
  widthListeners.set(view, changed);
  widths.observe(view);
  return subscription(() => {
    widthListeners.delete(view);
    widths?.unobserve(view);
  });
}

let animation: typeof import('./layoutAnimation') | undefined;

/** Layout changes are animated only after this has loaded. */
export async function loadLayoutAnimation(): Promise<void> {
  animation ??= await import('./layoutAnimation').catch(() => undefined);
}
loadWhenIdle(loadLayoutAnimation);

/** Animates the next layout change: existing elements slide to their new position, and new ones fade in. */
export function animateNextLayout(): void {
  if (animation) animation.animate();
  else void loadLayoutAnimation();
}

/** The longest time to wait for the next frame of a visible page, in ms. */
const LONGEST_FRAME = 100;

/** Runs a callback with the next frame. Hidden pages draw no frames, so a timer is used there. */
export function nextFrame(run: () => void): Subscription {
  const end = subscription(() => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  });
  const start = () => {
    end();
    run();
  };
  const frame = requestAnimationFrame(start);
  const timer = setTimeout(start, document.hidden ? 0 : LONGEST_FRAME);
  return end;
}

/**
 * Resolves when the browser has painted what is drawn now. After a tap, browsers start another frame before they run
 * timers. What follows should be part of that frame, and not come one later.
 */
export const nextPaint = () =>
  new Promise<void>((resolve) => {
    nextFrame(() => {
      setTimeout(resolve);
      requestAnimationFrame(() => resolve());
    });
  });
