/*
 * Tests LoadFailure with fake timers and simulated connection events, by counting the calls of a
 * mock load and reading the drawn text.
 */
import { act } from 'react';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { setLanguage } from 'zelto-app-base/strings/language';
import { LoadFailure } from './LoadFailure';

beforeEach(() => {
  setLanguage('en');
  vi.useFakeTimers();
  // Vitest runs the returned function after each test, which brings the real timers back.
  return () => vi.useRealTimers();
});

function changeConnection(connected: boolean): void {
  // The getter must change before the event is sent, because listeners may read it as soon as they
  // are called.
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(connected);
  act(() => void window.dispatchEvent(new Event(connected ? 'online' : 'offline')));
}

it('distinguishes a lost connection from a failing service, and reloads when either may be back', () => {
  const load = vi.fn(async () => undefined);
  const { container, draw, clear } = newDrawing();
  changeConnection(false);
  draw(<LoadFailure load={load} />);
  expect(container.textContent).toContain('No Internet');
  // Four retry intervals of 30 s pass without a load while offline.
  act(() => vi.advanceTimersByTime(120_000));
  expect(load).not.toHaveBeenCalled();

  changeConnection(true);
  expect(load).toHaveBeenCalledOnce();
  expect(container.textContent).toContain('Error! Cannot display content');
  act(() => vi.advanceTimersByTime(30_000));
  expect(load).toHaveBeenCalledTimes(2);

  // Once unmounted, neither the event nor two more intervals may add to the two calls so far.
  clear();
  changeConnection(true);
  act(() => vi.advanceTimersByTime(60_000));
  expect(load).toHaveBeenCalledTimes(2);
});

it('waits for the requested load to end', async () => {
  let end = () => {};
  const load = vi.fn(() => new Promise<void>((resolve) => (end = resolve)));
  const { container, draw } = newDrawing();
  draw(<LoadFailure load={load} />);
  const button = () => container.querySelector<HTMLElement>('[role="button"]');
  act(() => button()!.click());
  expect([load.mock.calls.length, button()]).toEqual([1, null]);
  await act(async () => end());
  expect(button()).not.toBeNull();
});
