import type { ZeltoUtilManagerModule } from 'native/ZeltoUtilManager';
import { holdPage } from 'platform/frontPage';
import { leavePage } from 'platform/history';
import { Listeners, type Subscription } from 'platform/subscription';
import { onAppState } from './appState';

let isImmersive = false;
/** Whether the page has been in full screen since it was last asked for. */
let hasEntered = false;
const leaveListeners = new Listeners<[]>();
let orientation: 'portrait' | 'landscape' | undefined;
let keepsScreenOn = false;
let pageHold: Subscription | undefined;
let wakeLock: Promise<WakeLockSentinel | undefined> | undefined;

/** The browser may still be entering full screen when it is to leave again. */
async function applyImmersive(): Promise<void> {
  try {
    if (isImmersive) await document.documentElement.requestFullscreen({ navigationUI: 'hide' });
    if (!isImmersive && document.fullscreenElement) await document.exitFullscreen();
  } catch {
    // refused without a touch just before: the page stays as it is
  }
}

export const ZeltoUtilManager: ZeltoUtilManagerModule = {
  setImmersive(on) {
    isImmersive = on;
    hasEntered &&= Boolean(document.fullscreenElement);
    void applyImmersive();
  },
  // a browser can't be put away by a page, only led on
  minimizeApp: leavePage,
  openPermissionSettings: () => void import('platform/settingsHelp').then((help) => help.showWayToSettings()),
};

/** Whether the user has asked the phone for as little motion as can be: then nothing should move by itself. */
export const isMotionReduced = () => globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false;

/** Phones turn a page on demand in full screen only, so the wish is kept until then. */
async function applyOrientation(): Promise<void> {
  const screenOrientation = globalThis.screen?.orientation as
    | (ScreenOrientation & { lock?(to: 'portrait' | 'landscape'): Promise<void> })
    | undefined;
  if (!document.fullscreenElement || !screenOrientation?.lock) return;
  try {
    if (orientation) await screenOrientation.lock(orientation);
    else screenOrientation.unlock();
  } catch {
    // desktops have nothing to turn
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

/** The user has left full screen by the phone's own means, which keep a press on back from the app. */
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

/** The last call wins. */
export function setKeepScreenOn(on: boolean): void {
  if (on === keepsScreenOn) return;
  keepsScreenOn = on;
  // it is kept on for live pictures, which end with the page
  if (on) pageHold = holdPage();
  else pageHold?.remove();
  if (on) holdWakeLock();
  else void wakeLock?.then((held) => held?.release());
}

// The browser drops the lock whenever the page is out of sight.
onAppState((state) => {
  if (state === 'active' && keepsScreenOn) holdWakeLock();
});
