import { type ComponentType, lazy } from 'react';
import { build } from './device';

/** As Chromium, Firefox and Safari say that an `import()` found no way to the script, and the build to its styles. */
const UNREACHABLE = /dynamically imported module|Importing a module script failed|Unable to preload CSS/;

/** Whether a script that is loaded on demand is out of reach, as without a connection. */
export const isUnreachable = (failure: unknown): boolean =>
  failure instanceof Error && UNREACHABLE.test(failure.message);

/** Runs where scripts were loaded on demand and failed: it reports their own faults, not those of the connection. */
export function reportFaultyScript(failure: unknown): void {
  // older browsers lack it
  if (!isUnreachable(failure)) globalThis.reportError?.(failure);
}

/** How long a touch may go unanswered before a sign says that the answer is on its way, in ms. */
const PATIENCE = 400;

/** Gives back what takes it away. */
function showSign(): () => void {
  const sign = document.createElement('div');
  sign.role = 'progressbar';
  sign.style.cssText = `position: fixed; inset: 0; margin: auto; width: 32px; height: 32px; border: 4px solid white;
    border-top-color: ${build.APP_PRIMARY_COLOR ?? 'gray'}; border-radius: 50%; background: white; pointer-events: none;
    box-shadow: 0 1px 8px rgba(0, 0, 0, 0.4)`;
  const turning = sign.animate({ rotate: ['0turn', '1turn'] }, { duration: 800, iterations: Infinity });
  document.body.append(sign);
  return () => {
    // it would keep the page at work, frame by frame, even without its element
    turning.cancel();
    sign.remove();
  };
}

/** For scripts that a touch may have asked for: on a slow line the user sees that they come. */
export async function awaitScript<Script>(loading: Promise<Script>): Promise<Script> {
  let hideSign: (() => void) | undefined;
  const isAskedFor = globalThis.navigator?.userActivation?.isActive;
  const timer = isAskedFor ? setTimeout(() => (hideSign = showSign()), PATIENCE) : undefined;
  try {
    return await loading;
  } finally {
    clearTimeout(timer);
    hideSign?.();
  }
}

type Load = () => unknown;

/** What is loaded when somebody first needs it. */
export const loadedLater = new Set<Load>();

/** For browsers that keep no scripts: the phone loads it before somebody needs it, if it finds the time. */
export function loadWhenIdle(load: Load): void {
  loadedLater.add(load);
}

/** How long until a script that was out of reach is asked for again, in ms. */
const RETRY_PAUSE = 3000;

// the build asks for a style sheet once only, also when the script that needs it is loaded again
globalThis.document?.addEventListener(
  'error',
  ({ target: sheet }) => {
    if (sheet instanceof HTMLLinkElement) setTimeout(() => sheet.replaceWith(sheet.cloneNode()), RETRY_PAUSE);
  },
  true,
);

/** Without a connection it waits until there is one again. */
export async function loadOnceReachable<Result>(load: () => Promise<Result>): Promise<Result> {
  try {
    return await load();
  } catch (failure) {
    if (!isUnreachable(failure)) throw failure;
    await new Promise((resolve) => setTimeout(resolve, RETRY_PAUSE));
    return loadOnceReachable(load);
  }
}

/**
 * A part of a screen that is loaded when it is first drawn, or before. Without a connection it stays in suspense until
 * there is one again, where a plain `lazy` would fail for good and take its screen along.
 */
export function lazyPart<Props>(load: () => Promise<ComponentType<Props>>) {
  loadWhenIdle(load);
  return lazy(async () => ({ default: await loadOnceReachable(load) }));
}
