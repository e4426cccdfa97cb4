import { request } from 'platform/http';
import { expect, it, vi } from 'vitest';
import { toMsFromIso8601 } from 'zelto-app-base/model/dates';
import { TIME_MIN, TIME_SEC } from 'zelto-app-base/model/domain';
import { getSettings } from './people';

vi.mock('platform/http');

const NOON = Date.parse('2026-03-05T12:00:00Z');

/**
 * Makes a request that takes a second, on a phone whose clock is ahead. Returns the difference between a converted
 * service time and the original.
 */
async function callAhead(by: number): Promise<number> {
  vi.setSystemTime(NOON + by);
  vi.mocked(request).mockImplementation(async () => {
    vi.setSystemTime(NOON + by + TIME_SEC);
    return { status: 200, date: NOON, json: async () => ({}) };
  });
  await getSettings('lan.test');
  return toMsFromIso8601('2026-03-05T12:00:00Z')! - NOON;
}

it('converts service times to the phone’s clock, however wrong it is', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  expect(await callAhead(0)).toBe(0);
  expect(await callAhead(10 * TIME_MIN)).toBe(10 * TIME_MIN + TIME_SEC);
  // small differences don't change the conversion, so that times keep their order
  expect(await callAhead(10 * TIME_MIN + 2 * TIME_SEC)).toBe(10 * TIME_MIN + TIME_SEC);
  expect(await callAhead(-TIME_MIN)).toBe(TIME_SEC - TIME_MIN);
  vi.useRealTimers();
});
