import { isPageHeld } from './frontPage';
import { whenIdle } from './idle';
import { phoneTest } from './phoneTest';
import { storeChanges } from './storage';

export type UpdateStatus = 'upToDate' | 'installed' | 'error';

interface SyncOptions {
  deploymentKey?: string;
  installMode: 'immediate' | 'nextRestart' | 'nextResume';
  onStatus?(status: UpdateStatus): void;
  onProgress?(progress: { receivedBytes: number; totalBytes: number }): void;
  /** Called if an update doesn't fit the installed app. */
  onMismatch?(description?: object): void;
}

declare global {
  interface PhoneTest {
    updates?: { status: UpdateStatus };
  }
}

async function findNewerBuild(): Promise<boolean> {
  // without a worker, the page came from the server and is up to date
  if (!navigator.serviceWorker?.controller) return false;
  const kept = await import('./keptBuild');
  return kept.findNewerBuild();
}

/** How long a busy phone can delay the search, in ms. */
const LONGEST_WAIT = 10_000;

/** Whether a newer version is ready for the next start. */
let isNewerReady = false;

/**
 * Resolves immediately, since the start waits for it. A newer version is reported later, when it is ready for the next
 * start.
 */
export async function sync({ onStatus }: SyncOptions): Promise<UpdateStatus> {
  const status = phoneTest?.updates?.status ?? (isNewerReady ? 'installed' : 'upToDate');
  onStatus?.(status);
  whenIdle(() => {
    findNewerBuild().then(
      (isFound) => {
        if (!isFound) return;
        isNewerReady = true;
        onStatus?.('installed');
      },
      () => undefined,
    );
  }, LONGEST_WAIT);
  return status;
}

/** How long a restart waits for storage, which may never answer, in ms. */
const PATIENCE = 1000;

/** Stores all changes and reloads the page. */
export function restart(): void {
  const patience = new Promise((resolve) => setTimeout(resolve, PATIENCE));
  void Promise.race([storeChanges(), patience]).then(() => location.reload());
}

/** For restarts that the user hasn't asked for. Does nothing if that would end an upload or a live video. */
export function restartIfIdle(): boolean {
  if (isPageHeld()) return false;
  restart();
  return true;
}

/** Whether the server has a newer page than this one. */
async function isReplaced(): Promise<boolean> {
  const scripts = Array.from(document.querySelectorAll('script[src]'), (script) => script.getAttribute('src')!);
  const page = await fetch(location.pathname, { cache: 'no-store' });
  if (!page.ok) return false;
  const text = await page.text();
  return scripts.some((script) => !text.includes(script));
}

/**
 * After an update, the server no longer has the old scripts. If loading one fails for this reason, the page restarts.
 * If only the connection is missing, it doesn't.
 */
export function restartWhenReplaced(): void {
  addEventListener('vite:preloadError', () => {
    isReplaced()
      .then(async (replaced) => {
        if (!replaced) return;
        // otherwise the worker would start the same version again
        await findNewerBuild();
        restartIfIdle();
      })
      .catch(() => undefined);
  });
}
