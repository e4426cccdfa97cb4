// The page's side of the worker that keeps the build on the phone.
import { whenIdle } from './idle';
import { loadedLater, reportFaultyScript } from './scripts';

/** Whether the user may have to pay for what is fetched. Where the browser doesn't tell, the line counts as a free one. */
function isMetered(): boolean {
  const { connection } = navigator as { connection?: { type?: string; saveData?: boolean } };
  return Boolean(connection?.saveData) || connection?.type === 'cellular';
}

/** The entry of the build that runs here, which is what the worker knows a build by. */
const runningEntry = Array.from(document.querySelectorAll('script[type=module]')).at(-1)?.getAttribute('src');

interface NextBuild {
  entry: string;
  /** What the first taps after a start likely need, each after what it needs itself. */
  likelyScripts: string[];
}

/** Tells the worker which build runs here and what of it has been used, and gives the one that the next start gets. */
function greet(worker: ServiceWorker): Promise<NextBuild> {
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

/** How long a busy phone puts off what nobody has asked for yet, in ms. */
const LONGEST_WAIT = 5000;

/** Loads the scripts one after the other. What can't be loaded is left to whoever needs it. */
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

/** Runs scripts that are at hand one by one, so that none of them keeps the page from answering a touch. */
function runAhead([script, ...others]: string[]): void {
  if (!script) return;
  whenIdle(async () => {
    await import(/* @vite-ignore */ script).catch(() => undefined);
    runAhead(others);
  }, Infinity);
}

/** Has the browser keep all scripts at hand, on a metered line only those that are used. */
export async function keepBuild(): Promise<void> {
  const isSparing = isMetered();
  try {
    if (__DEV__) throw new Error('Scripts that still change are not kept');
    const registration = await navigator.serviceWorker.register(isSparing ? '/worker.js?sparing' : '/worker.js');
    if (registration.installing) await whenInstalled(registration.installing);
    const next = registration.active && (await greet(registration.active));
    if (next && next.entry === runningEntry && !isSparing) runAhead(next.likelyScripts);
  } catch {
    if (!isSparing) loadAhead();
  }
}

/** Asks the server for a newer build. Gives, once its files are here, whether the next start has another one. */
export async function findNewerBuild(): Promise<boolean> {
  const registration = await navigator.serviceWorker.getRegistration();
  if (!registration?.active) return false;
  // without a connection, what came before it was lost still counts
  await registration.update().catch(() => undefined);
  if (registration.installing) await whenInstalled(registration.installing);
  return (await greet(registration.active)).entry !== runningEntry;
}
