/*
 * Tests the permission operations against the real store, with a simulated phone whose answers are
 * set for each test. `load` builds a fresh app for the chosen system, and the tests then dispatch
 * operations and compare the stored statuses with the calls that reached the phone. Fake timers
 * control the pause after a prompt, so tests that pass through it must advance the clock
 * themselves.
 */
import type { NotificationAnswer, PermissionResult } from 'platform/permissions';
import { afterEach, describe, expect, it, vi } from 'vitest';

/** Loads the app on a phone with this system, where only the permissions in `results` are granted. */
async function load(os: 'android' | 'ios', results: Record<string, PermissionResult> = {}) {
  // Modules keep state, such as the store and the open notification prompt, and PermissionTypes
  // picks its names while loading. Without the reset, a second test would inherit the first one's
  // system and statuses.
  vi.resetModules();
  vi.useFakeTimers();
  // Set before the imports, so that modules which look at the phone while loading find it. Checks
  // and requests share one `results` object, so changing an entry later changes both.
  globalThis.phoneTest = { device: { os }, permissions: { check: results, request: results } };
  const { permissions } = await import('platform/permissions');
  const { push } = await import('platform/push');
  const { ZeltoUtilManager } = await import('platform/system');
  const { store } = await import('zelto-app-base/store/store');
  const { resetGlobal } = await import('zelto-app-base/model/globalActions');
  const { PermissionTypes } = await import('./state');
  const operations = await import('./operations');
  const state = () => store.getState().permissionState;
  return { operations, permissions, PermissionTypes, push, resetGlobal, state, store, ZeltoUtilManager };
}

afterEach(() => {
  vi.useRealTimers();
  globalThis.phoneTest = undefined;
});

describe('reading the phone’s permissions', () => {
  it('distinguishes refused from undecided, and treats failed checks as undecided', async () => {
    const { operations, permissions, resetGlobal, state, store } = await load('android', {
      ACCESS_FINE_LOCATION: 'granted',
      WRITE_EXTERNAL_STORAGE: 'denied',
      CAMERA: 'blocked',
      RECORD_AUDIO: 'unavailable',
      notification: 'denied',
    });
    // Keeps the original function, since the replacement still calls it for every permission
    // except contacts.
    const { check } = permissions;
    permissions.check = (id) => (id === 'WRITE_CONTACTS' ? Promise.reject(new Error('No answer')) : check(id));
    const statuses = await store.dispatch(operations.updatePermissions());
    // Traces the mapping: the phone's "denied" can still be asked and becomes undetermined, while
    // "blocked" becomes denied. The rejected contacts check ends as undetermined and doesn't spoil
    // the other results.
    expect(statuses).toEqual({
      notification: 'undetermined',
      location: 'authorized',
      photo: 'undetermined',
      camera: 'denied',
      microphone: 'unavailable',
      contacts: 'undetermined',
    });
    expect(state()).toMatchObject(statuses!);
    // Permissions belong to the phone, so the global reset must leave them in place.
    store.dispatch(resetGlobal());
    expect(state().location).toBe('authorized');
  });

  const SILENT = { alert: false, badge: false, lockScreen: false, notificationCenter: false };
  // Settings matter only for a granted answer: with all four off it counts as denied, and one that
  // is on, here the lock screen, is enough for authorized. The last case has the same silent
  // settings but stays undetermined.
  it.each<[string, NotificationAnswer, string]>([
    ['granted but never shown', { status: 'granted', settings: SILENT }, 'denied'],
    ['granted for the lock screen', { status: 'granted', settings: { ...SILENT, lockScreen: true } }, 'authorized'],
    ['undecided', { status: 'denied', settings: SILENT }, 'undetermined'],
  ])('%s notifications have the right status', async (_name, answer, status) => {
    const { operations, permissions, state, store } = await load('ios');
    permissions.checkNotifications = () => Promise.resolve(answer);
    await store.dispatch(operations.updatePermissions());
    expect(state().notification).toBe(status);
  });
});

describe('asking for permission', () => {
  it('stores the answer at once, and continues after the phone’s dialog has closed', async () => {
    const { operations, push, state, store } = await load('android', { notification: 'granted' });
    const getToken = vi.spyOn(push, 'token').mockResolvedValue('push');
    const onDone = vi.fn(() => expect(getToken).toHaveBeenCalledOnce());
    const asked = store.dispatch(operations.requestNotificationPermission()).then(onDone);
    // One millisecond before the 300 ms pause ends: the status is already stored, but neither the
    // token request nor the caller has run.
    await vi.advanceTimersByTimeAsync(299);
    expect([state().notification, getToken.mock.calls, onDone.mock.calls]).toEqual(['authorized', [], []]);
    await vi.advanceTimersByTimeAsync(1);
    await asked;
    expect(onDone).toHaveBeenCalledExactlyOnceWith('authorized');

    // The stored status is now authorized, so this returns without a prompt and the token isn't
    // fetched again.
    await store.dispatch(operations.requestNotificationPermissionIfNeccessary());
    expect(getToken).toHaveBeenCalledOnce();
  });

  it('asks only once about notifications, even for several screens', async () => {
    const { operations, permissions, store } = await load('android');
    const ask = vi.spyOn(permissions, 'requestNotifications');
    // Neither call is awaited, so the second starts while the first prompt is open and has to
    // share its promise.
    for (let count = 0; count < 2; count += 1) void store.dispatch(operations.requestNotificationPermissionIfNeccessary());
    await vi.runAllTimersAsync();
    expect(ask).toHaveBeenCalledOnce();
  });

  it('shows the way to the settings only if the permission has not been changed there already', async () => {
    const { operations, permissions, state, store } = await load('ios', { CAMERA: 'blocked' });
    const advise = vi.spyOn(permissions, 'openSettings').mockResolvedValue();
    await store.dispatch(operations.updatePermissions());
    await store.dispatch(operations.openPermissionSettings());
    expect(advise).toHaveBeenCalledOnce();
    // Mimics a change made in the settings. The store still says denied, so the next call sees the
    // difference, stores it and skips the settings.
    globalThis.phoneTest!.permissions!.check!.CAMERA = 'granted';
    await store.dispatch(operations.openPermissionSettings());
    expect([advise.mock.calls.length, state().camera]).toEqual([1, 'authorized']);
  });

  it('treats a failed request as refused', async () => {
    const { operations, permissions, PermissionTypes, state, store } = await load('ios');
    permissions.request = () => Promise.reject(new Error('No dialog'));
    // A failed request returns before the pause, so no timer has to be advanced here.
    expect(await store.dispatch(operations.requestPermission(PermissionTypes.camera))).toBeUndefined();
    expect(state()).toMatchObject({ camera: 'denied', photo: 'undetermined' });
  });
});

it('checks on Android whether the app may start automatically, until it may', async () => {
  const { operations, state, store, ZeltoUtilManager } = await load('android');
  const answers = [Promise.reject(new Error('No answer')), Promise.resolve(false), Promise.resolve(true)];
  const isAutoStartChecked = vi.fn(() => answers.shift()!);
  ZeltoUtilManager.isAutoStartChecked = isAutoStartChecked;
  const known = [];
  for (let launch = 1; launch <= 4; launch += 1) {
    await store.dispatch(operations.checkAndroidAutoStart());
    known.push(state().autoStartChecked);
  }
  // The failed first check stores nothing, the second stores false and the third true. The fourth
  // launch skips the check, which leaves three calls.
  expect(known).toEqual([undefined, false, true, true]);
  expect(isAutoStartChecked).toHaveBeenCalledTimes(3);
});
