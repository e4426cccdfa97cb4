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

/** Measures a view by its reference's current value: its place in the parent and, with every transform, on the page. */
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

/** As it stands now: a layout effect that draws by it does so before anything is seen. */
export function widthOf(view: unknown): number {
  return view instanceof HTMLElement ? view.offsetWidth : 0;
}

/** Likewise. */
export function heightOf(view: unknown): number {
  return view instanceof HTMLElement ? view.offsetHeight : 0;
}

const widthListeners = new WeakMap<Element, (width: number) => void>();
let widths: ResizeObserver | undefined;

/** Tells how wide a view is, now and after each change. All that ask share one look at the page. */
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

/** Until then changes of layout are not animated. */
export async function loadLayoutAnimation(): Promise<void> {
  animation ??= await import('./layoutAnimation').catch(() => undefined);
}
loadWhenIdle(loadLayoutAnimation);

/** Has the next change of layout glide into place, and what is new fade in. */
export function animateNextLayout(): void {
  if (animation) animation.animate();
  else void loadLayoutAnimation();
}

/** The longest that a page on screen is waited for, in ms. */
const LONGEST_FRAME = 100;

/** Runs something with the next frame. A hidden page draws none, so a timer stands in. */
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
