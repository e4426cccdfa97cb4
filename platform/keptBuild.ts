// The page's side of the service worker that stores the app's files on the phone.
import { whenIdle } from './idle';
import { loadedLater, reportFaultyScript } from './scripts';

/** Whether loading data may cost the user money. False if the browser doesn't know. */
function isMetered(): boolean {
  const { connection } = navigator as { connection?: { type?: string; saveData?: boolean } };
  return Boolean(connection?.saveData) || connection?.type === 'cellular';
}

/** URL of the main script. The worker identifies a build by it. */
const runningEntry = Array.from(document.querySelectorAll('script[type=module]')).at(-1)?.getAttribute('src');

interface NextBuild {
  entry: string;
  /** Scripts that the first taps after a start probably need. Dependencies come first. */
  likelyScripts: string[];
}

/**
 * Tells the worker which build is running and which of its files were used. Resolves to the build for the next start.
 */
function reportToWorker(worker: ServiceWorker): Promise<NextBuild> {
  const { port1, port2 } = new MessageChannel();
  const used = performance.getEntriesByType('resource').map(({ name }) => name);
  worker.postMessage({ runningEntry, used }, [port2]);
  return new Promise((resolve) => {
    port1.onmessage = ({ data }: MessageEvent<NextBuild>) => resolve(data);
  });
}

async function whenInstalled(worker: ServiceWorker): Promise<void> {
  while (!['activated', 'redundant'].includes(worker.state)) {
    await new Promise((resolve) => worker.addEventListener('statechange', resolve, { once: true }));
  }
}

/** How long a busy phone can delay preloading, in ms. */
const LONGEST_WAIT = 5000;

/** Loads the scripts one after the other. Scripts that fail are loaded again when they are needed. */
function loadAhead(): void {
  const [load] = loadedLater;
  if (!load) return;
  loadedLater.delete(load);
  whenIdle(async () => {
    try {
      await load();
    } catch (failure) {
      reportFaultyScript(failure);
    }
    loadAhead();
  }, LONGEST_WAIT);
}

/** Runs stored scripts one by one, so that the page stays responsive. */
function runAhead([script, ...others]: string[]): void {
  if (!script) return;
  whenIdle(async () => {
    await import(/* @vite-ignore */ script).catch(() => undefined);
    runAhead(others);
  }, Infinity);
}

/** Stores all scripts on the phone, or only the used ones on a metered connection. */
export async function keepBuild(): Promise<void> {
  const isSparing = isMetered();
  try {
    if (__DEV__) throw new Error('Scripts that still change are not kept');
    const registration = await navigator.serviceWorker.register(isSparing ? '/worker.js?sparing' : '/worker.js');
    if (registration.installing) await whenInstalled(registration.installing);
    const next = registration.active && (await reportToWorker(registration.active));
    if (next && next.entry === runningEntry && !isSparing) runAhead(next.likelyScripts);
  } catch {
    if (!isSparing) loadAhead();
  }
}

/**
 * Asks the server for a newer build. Resolves, after its files are loaded, to whether the next start uses another
 * build.
 */
export async function findNewerBuild(): Promise<boolean> {
  const registration = await navigator.serviceWorker.getRegistration();
  if (!registration?.active) return false;
  // offline, a build that was found earlier still counts
  await registration.update().catch(() => undefined);
  if (registration.installing) await whenInstalled(registration.installing);
  return (await reportToWorker(registration.active)).entry !== runningEntry;
}
