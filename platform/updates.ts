import { phoneTest } from './phoneTest';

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

/** The browser loads the newest scripts with the page, so there is never more to fetch. */
export async function sync({ onStatus }: SyncOptions): Promise<UpdateStatus> {
  const status = phoneTest?.updates?.status ?? 'upToDate';
  onStatus?.(status);
  return status;
}

export function restart(): void {
  location.reload();
}
