// @vitest-environment node
import { afterEach, expect, test, vi } from 'vitest';
import { changePresence, endSilentPresences } from './presence';
import { Pushes } from './pushes';
import { seed } from './seed/seed';

// Runs after a failed test too, so a faked clock can't leak into the next one.
afterEach(() => void vi.useRealTimers());

test('sets a user offline if their device stops responding, and notifies only their chat contacts', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const context = { data: seed(), pushes: new Pushes() };
  const send = vi.spyOn(context.pushes, 'send');
  const minh = context.data.users.get('minh')!;
  changePresence(context, minh, true);
  vi.setSystemTime(Date.now() + 50_000);
  // Moves the deadline from 75 s to 50 + 75 = 125 s, and sends nothing as the status is the same.
  changePresence(context, minh, true);
  // Now at 124 s, one second before the deadline.
  vi.setSystemTime(Date.now() + 74_000);
  endSilentPresences(context);
  expect(minh.online).toBe(true);
  // Exactly 125 s, which already counts as silent.
  vi.setSystemTime(Date.now() + 1000);
  endSilentPresences(context);

  expect(send.mock.calls.map(([, action, { status }]) => [action, status])).toEqual([
    ['online-status', 'online'],
    ['online-status', 'offline'],
  ]);
  expect(send.mock.calls[0]![0]).toEqual(['lan', 'huy', 'linh', 'duc', 'tuan', 'long']);
  // Has no `offlineAfter`, so silence doesn't matter.
  expect(context.data.users.get('hoa')!.online).toBe(true);
});
