/*
 * Tracks whether the page is visible and tells listeners when that changes. Both the browser's
 * `visibilitychange` event and the test hook go through `change`, which updates `current` before
 * it emits, so `appState()` already returns the new state inside a listener. Memory warnings are
 * sent only by the test hook.
 */
import { phoneTest } from 'platform/phoneTest';
import { Listeners, subscription, type Subscription } from 'platform/subscription';

export type AppState = 'active' | 'inactive' | 'background';

declare global {
  interface PhoneTest {
    /** Browsers don't report transitions or low memory, so tests send these states. */
    changeAppState?(state: AppState): void;
    warnOfMemory?(): void;
  }
}

/**
 * Without a `document` the state counts as active. 'inactive' can only come from `changeAppState`.
 */
const readPage = (): AppState => (globalThis.document?.visibilityState === 'hidden' ? 'background' : 'active');

let current = readPage();
const stateListeners = new Listeners<[AppState]>();
const memoryListeners = new Listeners<[]>();

function change(state: AppState): void {
  // Listeners hear only real transitions, even if a test sends 'background' twice.
  if (state === current) return;
  current = state;
  stateListeners.emit(state);
}

globalThis.document?.addEventListener('visibilitychange', () => change(readPage()));

if (phoneTest) {
  phoneTest.changeAppState = change;
  phoneTest.warnOfMemory = () => memoryListeners.emit();
}

export function appState(): AppState {
  return current;
}

export function onAppState(listener: (state: AppState) => void): Subscription {
  return stateListeners.add(listener);
}

/** Called when the page closes or is replaced by another one. */
export function onPageEnd(listener: () => void): Subscription {
  globalThis.addEventListener?.('pagehide', listener);
  return subscription(() => globalThis.removeEventListener?.('pagehide', listener));
}

export function onMemoryWarning(listener: () => void): Subscription {
  return memoryListeners.add(listener);
}
