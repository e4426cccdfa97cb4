import { whenIdle } from './idle';
import { phoneTest } from './phoneTest';
import { storeChanges } from './storage';

export type UpdateStatus = 'upToDate' | 'installed' | 'error';

export interface SyncOptions {
  deploymentKey?: string;
  installMode: 'immediate' | 'nextRestart' | 'nextResume';
  onStatus?(status: UpdateStatus): void;
  onProgress?(progress: { receivedBytes: number; totalBytes: number }): void;
  /** A package that doesn't fit the installed app. */
  onMismatch?(description?: object): void;
}

declare global {
  interface PhoneTest {
    updates?: { status: UpdateStatus };
  }
}

async function findNewerBuild(): Promise<boolean> {
  // a page that came from the server is the newest
  if (!navigator.serviceWorker?.controller) return false;
  const kept = await import('./keptBuild');
  return kept.findNewerBuild();
}

/** How long a busy phone puts off the search, in ms. */
const LONGEST_WAIT = 10_000;

/** Answers at once, since the start waits for it: what is newer is reported when it is ready for the next one. */
export async function sync({ onStatus }: SyncOptions): Promise<UpdateStatus> {
  const status = phoneTest?.updates?.status ?? 'upToDate';
  onStatus?.(status);
  whenIdle(() => {
    findNewerBuild().then(
      (isFound) => isFound && onStatus?.('installed'),
      () => undefined,
    );
  }, LONGEST_WAIT);
  return status;
}

/** How long a restart waits for a storage that may never answer, in ms. */
const PATIENCE = 1000;

/** Loads the page anew, with all that has been changed in it. */
export function restart(): void {
  const patience = new Promise((resolve) => setTimeout(resolve, PATIENCE));
  void Promise.race([storeChanges(), patience]).then(() => location.reload());
}

/** Whether the server has delivered another page since this one was loaded. */
async function isReplaced(): Promise<boolean> {
  const scripts = Array.from(document.querySelectorAll('script[src]'), (script) => script.getAttribute('src')!);
  const page = await fetch(location.pathname, { cache: 'no-store' });
  if (!page.ok) return false;
  const text = await page.text();
  return scripts.some((script) => !text.includes(script));
}

/**
 * Scripts that load on demand are gone from the server once newer ones have been delivered. A page that misses one then
 * starts anew; while there is only no connection, it stays.
 */
export function restartWhenReplaced(): void {
  addEventListener('vite:preloadError', () => {
    isReplaced()
      .then(async (replaced) => {
        if (!replaced) return;
        // or the worker would start the same page again
        await findNewerBuild();
        restart();
      })
      .catch(() => undefined);
  });
}
