import type { RootName } from 'zelto-app-base/model/screenNames';

/** The root on the screen. */
export let rootName: RootName | undefined;

export async function showRootHome(): Promise<boolean> {
  rootName = 'ROOT_HOME';
  return true;
}

export async function showTerm(): Promise<void> {}

export function showRootError(): void {}

export function flushReduxStore(): void {}

export function isMemoryRunOut(): boolean {
  return false;
}
