import type { ZeltoUtilManagerModule } from 'native/ZeltoUtilManager';
import { holdPage } from 'platform/frontPage';
import { leavePage } from 'platform/history';
import { Listeners, type Subscription } from 'platform/subscription';
import { onAppState } from './appState';

let isImmersive = false;
/** Whether the page has been in full screen since the last request. */
let hasEntered = false;
const leaveListeners = new Listeners<[]>();
let orientation: 'portrait' | 'landscape' | undefined;
let keepsScreenOn = false;
let pageHold: Subscription | undefined;
let wakeLock: Promise<WakeLockSentinel | undefined> | undefined;

/** Waits for entering first, since the browser may still be doing that when the page should leave full screen. */
async function applyImmersive(): Promise<void> {
  try {
    if (isImmersive) await document.documentElement.requestFullscreen({ navigationUI: 'hide' });
    if (!isImmersive && document.fullscreenElement) await document.exitFullscreen();
  } catch {
    // refused without a recent touch; the page stays as it is
  }
}

export const ZeltoUtilManager: ZeltoUtilManagerModule = {
  setImmersive(on) {
    isImmersive = on;
    hasEntered &&= Boolean(document.fullscreenElement);
    void applyImmersive();
  },
  // a page can't minimise the browser, only go back
  minimizeApp: leavePage,
  openPermissionSettings: () => void import('platform/settingsHelp').then((help) => help.showWayToSettings()),
};

/** Whether the user has chosen reduced motion on the phone. Then nothing should move by itself. */
export const isMotionReduced = () => globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false;

/** Phones rotate a page on request only in full screen, so the orientation is stored until then. */
async function applyOrientation(): Promise<void> {
  const screenOrientation = globalThis.screen?.orientation as
    | (ScreenOrientation & { lock?(to: 'portrait' | 'landscape'): Promise<void> })
    | undefined;
  if (!document.fullscreenElement || !screenOrientation?.lock) return;
  try {
    if (orientation) await screenOrientation.lock(orientation);
    else screenOrientation.unlock();
  } catch {
    // desktop computers can't rotate the screen
  }
}

globalThis.document?.addEventListener('fullscreenchange', () => {
  void applyOrientation();
  if (document.fullscreenElement) {
    hasEntered = isImmersive;
  } else if (hasEntered && isImmersive) {
    hasEntered = false;
    isImmersive = false;
    leaveListeners.emit();
  }
});

/**
 * Called when the user leaves full screen with the phone's own controls. The phone doesn't pass that back press on to
 * the app.
 */
export function onLeaveImmersive(listener: () => void): Subscription {
  return leaveListeners.add(listener);
}

export function lockOrientation(to?: 'portrait' | 'landscape'): void {
  if (to === orientation) return;
  orientation = to;
  void applyOrientation();
}

function holdWakeLock(): void {
  wakeLock = navigator.wakeLock?.request('screen').catch(() => undefined);
}

/** Only the last call counts. */
export function setKeepScreenOn(on: boolean): void {
  if (on === keepsScreenOn) return;
  keepsScreenOn = on;
  // the screen is kept on for live streams, which would end if the page reloaded
  if (on) pageHold = holdPage();
  else pageHold?.remove();
  if (on) holdWakeLock();
  else void wakeLock?.then((held) => held?.release());
}

// browsers release the lock whenever the page is hidden
onAppState((state) => {
  if (state === 'active' && keepsScreenOn) holdWakeLock();
});
