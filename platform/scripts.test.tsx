/*
 * Checks that a part made by `lazyPart` stays suspended while its script can't be loaded and
 * appears once it can, with fake timers stepping through the pauses.
 */
import { act, Suspense } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { lazyPart } from './scripts';

afterEach(() => void vi.useRealTimers());

it('draws a part that couldn’t be loaded when the phone is back online', async () => {
  vi.useFakeTimers();
  // The message must match `UNREACHABLE`; any other error is thrown on without a retry.
  const offline = new TypeError('Failed to fetch dynamically imported module: /assets/photos.js');
  // Attempts run at 0, 3000 and 6000 ms, so only the third yields the component.
  const load = vi
    .fn()
    .mockRejectedValueOnce(offline)
    .mockRejectedValueOnce(offline)
    .mockResolvedValue(() => 'photos');
  const Photos = lazyPart(load);
  const { container, draw } = newDrawing();
  await act(async () =>
    draw(
      <Suspense fallback="loading">
        <Photos />
      </Suspense>,
    ),
  );
  await act(() => vi.advanceTimersByTimeAsync(3000));
  expect(container.textContent).toBe('loading');
  await act(() => vi.advanceTimersByTimeAsync(3000));
  expect(container.textContent).toBe('photos');
});
