import { request } from 'platform/http';
import { expect, it, vi } from 'vitest';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { TIME_MIN, TIME_SEC } from 'zelto-app-base/model/domain';
import { getSettings } from './people';

vi.mock('platform/http');

const NOON = Date.parse('2026-03-05T12:00:00Z');

/** A call that takes a second, by a phone whose clock is ahead. Gives how much later a time of the service reads there. */
async function callAhead(by: number): Promise<number> {
  vi.setSystemTime(NOON + by);
  vi.mocked(request).mockImplementation(async () => {
    vi.setSystemTime(NOON + by + TIME_SEC);
    return { status: 200, date: NOON, json: async () => ({}) };
  });
  await getSettings('lan.test');
  return toMsFromIso8601('2026-03-05T12:00:00Z')! - NOON;
}

it('reads the times of the service by the clock of the phone, however wrong that is', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  expect(await callAhead(0)).toBe(0);
  expect(await callAhead(10 * TIME_MIN)).toBe(10 * TIME_MIN + TIME_SEC);
  // times keep their order while the clocks run alike
  expect(await callAhead(10 * TIME_MIN + 2 * TIME_SEC)).toBe(10 * TIME_MIN + TIME_SEC);
  expect(await callAhead(-TIME_MIN)).toBe(TIME_SEC - TIME_MIN);
  vi.useRealTimers();
});
