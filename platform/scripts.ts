import { type ComponentType, lazy } from 'react';
import { build } from './device';

/**
 * The messages of Chromium, Firefox and Safari if an `import()` can't load a script, and that of the bundler for style
 * sheets.
 */
const UNREACHABLE = /dynamically imported module|Importing a module script failed|Unable to preload CSS/;

/** Whether a script couldn't be loaded, for example without a connection. */
export const isUnreachable = (failure: unknown): boolean => failure instanceof Error && UNREACHABLE.test(failure.message);

/** For errors of scripts that were loaded on demand. Reports errors in their code, but not those of the connection. */
export function reportFaultyScript(failure: unknown): void {
  // missing in older browsers
  if (!isUnreachable(failure)) globalThis.reportError?.(failure);
}

/** How long a touch can stay without an effect until a spinner appears, in ms. */
const PATIENCE = 400;

/** Returns a function that removes the spinner. */
function showSign(): () => void {
  const sign = document.createElement('div');
  sign.role = 'progressbar';
  sign.style.cssText = `position: fixed; inset: 0; margin: auto; width: 32px; height: 32px; border: 4px solid white;
    border-top-color: ${build.APP_PRIMARY_COLOR ?? 'gray'}; border-radius: 50%; background: white; pointer-events: none;
    box-shadow: 0 1px 8px rgba(0, 0, 0, 0.4)`;
  const turning = sign.animate({ rotate: ['0turn', '1turn'] }, { duration: 800, iterations: Infinity });
  document.body.append(sign);
  return () => {
    // a running animation would keep the page busy even without its element
    turning.cancel();
    sign.remove();
  };
}

/** For scripts that may have been requested by a touch: shows a spinner on a slow connection. */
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

/** Functions that load scripts when they are first needed. */
export const loadedLater = new Set<Load>();

/** For browsers without stored scripts: loads the script in advance while the phone is idle. */
export function loadWhenIdle(load: Load): void {
  loadedLater.add(load);
}

/** How long to wait before loading a script again, in ms. */
const RETRY_PAUSE = 3000;

// the bundler requests a style sheet only once, even if its script is loaded again
globalThis.document?.addEventListener(
  'error',
  ({ target: sheet }) => {
    if (sheet instanceof HTMLLinkElement) setTimeout(() => sheet.replaceWith(sheet.cloneNode()), RETRY_PAUSE);
  },
  true,
);

/** Without a connection, tries again until the script can be loaded. */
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
 * A part of a screen that is loaded when it is first drawn, or earlier. Without a connection it stays suspended until
 * the phone is back online. A plain `lazy` would fail permanently and break the whole screen.
 */
export function lazyPart<Props>(load: () => Promise<ComponentType<Props>>) {
  loadWhenIdle(load);
  return lazy(async () => ({ default: await loadOnceReachable(load) }));
}
