/*
 * Plays the browser's part for the idle queue: the test holds the requested callback, sets the
 * clock and decides how much time a pause has left.
 */
import { expect, test, vi } from 'vitest';
import { whenIdle } from './idle';

test('runs waiting callbacks on a busy page after half a second, except during a fast scroll', () => {
  let look: IdleRequestCallback | undefined;
  vi.stubGlobal('requestIdleCallback', (callback: IdleRequestCallback) => (look = callback));
  const now = vi.spyOn(performance, 'now').mockReturnValue(0);
  const ran: string[] = [];
  const pause = (remaining: number) => {
    const callback = look!;
    // Cleared before the call, because the callback may request the next one, which must not be
    // lost.
    look = undefined;
    callback({ didTimeout: false, timeRemaining: () => remaining });
    return ran.splice(0);
  };

  whenIdle(() => ran.push('early'));
  whenIdle(() => ran.push('patient'), 5000);
  whenIdle(() => ran.push('removed')).remove();
  // 3 ms are less than the 8 ms of spare time, and no callback is due yet.
  expect(pause(3)).toEqual([]);
  now.mockReturnValue(400);
  whenIdle(() => ran.push('late'));
  now.mockReturnValue(500);
  // The first callback was due at 500, whereas the others can wait until 5000 and 900.
  expect(pause(3)).toEqual(['early']);
  expect(pause(30)).toEqual(['patient', 'late']);
  expect(look).toBeUndefined();

  const list = document.body.appendChild(document.createElement('div'));
  const scroll = (time: number, offset: number) => {
    now.mockReturnValue(time);
    list.scrollTop = offset;
    list.dispatchEvent(new Event('scroll'));
  };
  whenIdle(() => ran.push('of a row'));
  scroll(2000, 1000);
  scroll(2016, 1100);
  // 100 pixels in 16 ms are about 6 pixels per ms, well above the reading speed of 1.5, so even an
  // overdue callback has to wait.
  expect(pause(30)).toEqual([]);
  scroll(2032, 1110);
  // 10 pixels in 16 ms count as slow. The callback was due at 1000, so it runs although only 3 ms
  // are left.
  expect(pause(3)).toEqual(['of a row']);
});
