/*
 * Wraps the optional functions of the phone's native module, so callers need not check whether one
 * exists. A missing function does nothing or gives a default answer. Functions meant for Android
 * go through a manager that is empty elsewhere, the others use the module directly. Events are
 * handed out as subscriptions, which the caller has to remove.
 */
import type { AutoRotateSetting, ZeltoUtilManagerModule } from 'native/ZeltoUtilManager';
import { subscription, type Subscription } from 'platform/subscription';
import { nativeEvents, ZeltoUtilManager } from 'platform/system';
import { DeviceInfo } from 'zelto-app-base/model/device';

const androidManager: ZeltoUtilManagerModule = DeviceInfo.isAndroid ? ZeltoUtilManager : {};

/** Makes the phone report volume changes. */
export function prepareAudioVolumeChange(): void {
  ZeltoUtilManager.prepareAudioVolumeChange?.();
}

export function fixAppWindows(): void {
  ZeltoUtilManager.fixAppWindows?.();
}

/** False if the phone doesn't support it. */
export async function isAutoRotate(): Promise<AutoRotateSetting | false> {
  return (await ZeltoUtilManager.isAutoRotate?.()) ?? false;
}

export function setImmersive(on: boolean): void {
  androidManager.setImmersive?.(on);
}

export function minimizeApp(): void {
  androidManager.minimizeApp?.();
}

export function openPermissionSettings(): void {
  androidManager.openPermissionSettings?.();
}

/** Whether the app may start automatically. True on phones without this restriction. */
export async function isAutoStartChecked(): Promise<boolean> {
  // With `??` a real false from the phone is kept; only a missing answer becomes true.
  return (await androidManager.isAutoStartChecked?.()) ?? true;
}

export function openAutoStartList(): void {
  androidManager.openAutoStartList?.();
}

/** Reports the rotation setting now and at every change. Only on Android. */
export function addChangeAutoRotateSettingListener(
  listener?: ((setting: AutoRotateSetting) => void) | null,
): Subscription | null {
  if (!DeviceInfo.isAndroid || !listener) return null;
  // True until the first change or the removal. After that the answer to the initial question is
  // out of date.
  let isAwaited = true;
  // Listens before asking, so that a change in the meantime isn't missed.
  const changes = nativeEvents.on('changeAutoRotateSetting', (setting) => {
    isAwaited = false;
    listener(setting as AutoRotateSetting);
  });
  void isAutoRotate().then((setting) => {
    if (setting && isAwaited) listener(setting);
  });
  // Stopping the events isn't enough, because the initial answer may still be on its way.
  return subscription(() => {
    isAwaited = false;
    changes.remove();
  });
}

export function addVolumeChangeListener(listener: (payload: unknown) => void): Subscription {
  return nativeEvents.on('onChangeVolume', listener);
}
