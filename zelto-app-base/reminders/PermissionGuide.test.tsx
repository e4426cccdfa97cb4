/*
 * Touches the guide's button once for each permission status and checks what follows: the phone's
 * question, its settings or nothing. The timers are fake, so the moment at which the page closes
 * can be checked to the millisecond.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { permissions } from 'platform/permissions';
import { changePermissions, type PermissionStatus } from 'zelto-app-base/permissions/state';
import { store } from 'zelto-app-base/store/store';
import { TurnOnNotificationGuide } from './TurnOnNotificationGuide';

// Hoisted code runs before the imports, so the modules find this phone when they load.
vi.hoisted(() => (globalThis.phoneTest = { device: { os: 'ios' }, permissions: { check: { notification: 'blocked' } } }));

const pass = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));

beforeEach(() => {
  vi.useFakeTimers();
  return () => vi.useRealTimers();
});

it.each<{ status: PermissionStatus; asks: boolean; opensSettings: boolean; closesAfter?: number }>([
  { status: 'undetermined', asks: true, opensSettings: false, closesAfter: 300 },
  { status: 'denied', asks: false, opensSettings: true, closesAfter: 500 },
  { status: 'authorized', asks: false, opensSettings: false },
])('touching it with $status notifications asks: $asks, opens the settings: $opensSettings', async (expected) => {
  const { status, asks, opensSettings, closesAfter = 10_000 } = expected;
  const ask = vi.spyOn(permissions, 'requestNotifications').mockResolvedValue({ status: 'blocked', settings: {} });
  const openSettings = vi.spyOn(permissions, 'openSettings').mockResolvedValue();
  const close = vi.fn();
  store.dispatch(changePermissions({ notification: status }));
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <TurnOnNotificationGuide onDismissModal={close} />
    </Provider>,
  );
  // The page around it reacts to touches too. The label's button comes last in the document.
  const button = Array.from(container.querySelectorAll('[role=button]')).at(-1) as HTMLElement;
  act(() => button.click());
  // Stops one millisecond early: for 300, the page must still be open at 299 and closed at 300.
  // Without `closesAfter`, it must stay open for the whole 10 seconds.
  await pass(closesAfter - 1);
  expect([ask.mock.calls.length, openSettings.mock.calls.length, close.mock.calls.length]).toEqual([+asks, +opensSettings, 0]);
  await pass(1);
  expect(close).toHaveBeenCalledTimes(expected.closesAfter ? 1 : 0);
});
