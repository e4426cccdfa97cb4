import { expect, test, vi } from 'vitest';
import { whenIdle } from './idle';

test('what waits for a quiet page runs on a busy one too, after half a second', () => {
  let look: IdleRequestCallback | undefined;
  vi.stubGlobal('requestIdleCallback', (callback: IdleRequestCallback) => (look = callback));
  const now = vi.spyOn(performance, 'now').mockReturnValue(0);
  const ran: string[] = [];
  const pause = (remaining: number) => {
    const callback = look!;
    look = undefined;
    callback({ didTimeout: false, timeRemaining: () => remaining });
    return ran.splice(0);
  };

  whenIdle(() => ran.push('early'));
  whenIdle(() => ran.push('patient'), 5000);
  whenIdle(() => ran.push('removed')).remove();
  expect(pause(3)).toEqual([]);
  now.mockReturnValue(400);
  whenIdle(() => ran.push('late'));
  now.mockReturnValue(500);
  expect(pause(3)).toEqual(['early']);
  expect(pause(30)).toEqual(['patient', 'late']);
  expect(look).toBeUndefined();
});
