/*
 * Tests the wrappers around the phone's own functions on both systems. The system is chosen while
 * the modules load, so `load` sets it first and then imports fresh copies. The tests put their own
 * functions on the manager that it returns.
 */
import type { AutoRotateSetting } from 'native/ZeltoUtilManager';
import { afterEach, expect, test, vi } from 'vitest';

const upright = { portrait: true, autoRotate: true };
const locked = { portrait: true, autoRotate: false };

async function load(os: 'android' | 'ios') {
  // Without this, a second call would get the cached modules, still set up for the earlier system.
  vi.resetModules();
  globalThis.phoneTest = { device: { os } };
  // Imported after the same reset, so `nativeDevice` shares this manager object and sees the
  // functions that a test assigns to it.
  const { ZeltoUtilManager } = await import('platform/system');
  return { manager: ZeltoUtilManager, device: await import('./nativeDevice') };
}

afterEach(() => {
  globalThis.phoneTest = undefined;
});

test('reports the rotation setting at once and at changes, until the listener is removed', async () => {
  const { manager, device } = await load('android');
  let answer: (setting: AutoRotateSetting) => void = () => undefined;
  manager.isAutoRotate = () => new Promise((resolve) => (answer = resolve));
  const listener = vi.fn();

  device.addChangeAutoRotateSettingListener(listener);
  answer(upright);
  await vi.waitFor(() => expect(listener.mock.calls).toEqual([[upright]]));

  const late = vi.fn();
  const subscription = device.addChangeAutoRotateSettingListener(late);
  // The change arrives before the answer, so the older answer must not be reported after it.
  globalThis.phoneTest?.sendNativeEvent?.('changeAutoRotateSetting', locked);
  answer(upright);
  // Lets the pending promises finish before the removal, which would otherwise suppress a late
  // answer by itself.
  await new Promise((resolve) => setTimeout(resolve));
  subscription?.remove();
  globalThis.phoneTest?.sendNativeEvent?.('changeAutoRotateSetting', upright);
  expect(late.mock.calls).toEqual([[locked]]);
});

test('missing operations do nothing, and Android’s own operations run only on Android', async () => {
  const android = await load('android');
  android.device.minimizeApp();
  expect(await Promise.all([android.device.isAutoRotate(), android.device.isAutoStartChecked()])).toEqual([false, true]);

  const { manager, device } = await load('ios');
  manager.minimizeApp = vi.fn();
  // Answers false, so the expected true below proves that it isn't asked on iOS.
  manager.isAutoStartChecked = () => Promise.resolve(false);
  device.minimizeApp();
  expect(manager.minimizeApp).not.toHaveBeenCalled();
  expect(await device.isAutoStartChecked()).toBe(true);
  expect(device.addChangeAutoRotateSettingListener(vi.fn())).toBeNull();
});
