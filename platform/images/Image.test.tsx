/*
 * Mounts the component with fake timers and follows the img element through a change of URL and
 * through failures with their retries.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { Image } from './Image';

test('shows the picture of the latest URL, and releases the previous one', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('fetch', async () => new Response('picture'));
  let pictures = 0;
  // Numbered addresses show which download an img displays.
  URL.createObjectURL = () => `blob:${++pictures}`;
  URL.revokeObjectURL = vi.fn();
  const { container, draw } = newDrawing();
  const show = async (uri: string) => {
    await act(async () => draw(<Image source={{ uri, headers: { 'X-ACCESS-TOKEN': 'token' } }} />));
    return container.querySelector('img')?.src;
  };
  expect([await show('/lan'), await show('/minh')]).toEqual(['blob:1', 'blob:2']);
  vi.advanceTimersByTime(60_000);
  // The first picture lost its only view and was freed after 10 seconds. The second is still in
  // view, so it must stay.
  expect(URL.revokeObjectURL).toHaveBeenCalledExactlyOnceWith('blob:1');
  vi.useRealTimers();
});

test('loads a failed picture again three times, with pauses, and whenever the phone is back online', () => {
  vi.useFakeTimers();
  const { container, draw, clear } = newDrawing();
  draw(<Image source={{ uri: '/lan' }} />);
  const picture = () => container.querySelector('img');
  const fail = () => act(() => picture()!.dispatchEvent(new Event('error')));
  const wait = (time: number) => act(() => vi.advanceTimersByTime(time));
  function failAgain() {
    fail();
    wait(2999);
    expect(picture()).toBeNull();
    wait(1);
  }
  for (let retries = 1; retries <= 3; retries += 1) {
    failAgain();
    expect(picture()).not.toBeNull();
  }
  // The fourth failure exceeds the three retries, so no timer is started and the picture stays
  // away.
  failAgain();
  wait(60_000);
  expect(picture()).toBeNull();

  // Being online again resets the count, so the next failure counts as the first and is followed
  // by a retry after 3 seconds.
  act(() => dispatchEvent(new Event('online')));
  failAgain();
  expect(picture()).not.toBeNull();
  // Leaves a retry pending, which unmounting has to cancel.
  fail();
  clear();
  expect(vi.getTimerCount()).toBe(0);
  vi.useRealTimers();
});
