/*
 * Checks how the app's time follows the dates in the service's replies. `getSettings` merely
 * serves to make a request: the mocked reply carries the true time, from which the clock takes its
 * correction. A correction outlasts the call that made it, so the order of the calls in a test
 * matters.
 */
import { currentTime, toPhoneTime } from 'platform/clock';
import { request } from 'platform/http';
import { expect, it, onTestFinished, vi } from 'vitest';
import { getHhMm } from 'zelto-app-base/model/dates';
import { TIME_DAY, TIME_MIN, TIME_SEC } from 'zelto-app-base/model/domain';
import { getSettings } from './people';

vi.mock('platform/http');

const NOON = new Date(2026, 2, 5, 12).getTime();

/** Makes a request that takes a second, on a phone whose clock is ahead. Returns how wrong the app's time is afterwards. */
async function callAhead(by: number): Promise<number> {
  vi.setSystemTime(NOON + by);
  vi.mocked(request).mockImplementation(async () => {
    vi.setSystemTime(NOON + by + TIME_SEC);
    return { status: 200, date: NOON, json: async () => ({}) };
  });
  await getSettings('lan.test');
  return currentTime() - NOON;
}

it('corrects the phone’s clock by the time of the replies, and shows times by the phone’s clock', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  expect(await callAhead(0)).toBe(TIME_SEC);
  for (const by of [10 * TIME_MIN, -TIME_MIN, 365 * TIME_DAY]) expect(await callAhead(by)).toBe(0);
  // small differences change nothing, so that times keep their order
  expect(await callAhead(365 * TIME_DAY + 2 * TIME_SEC)).toBe(2 * TIME_SEC);
  expect(await callAhead(-5 * TIME_MIN)).toBe(0);
  expect([toPhoneTime(NOON) - NOON, getHhMm(NOON)]).toEqual([TIME_SEC - 5 * TIME_MIN, '11:55']);
  // The phone is now just a second off, so the old correction is dropped, not replaced: the result
  // is one second, not zero.
  expect(await callAhead(0)).toBe(TIME_SEC);
});

it('knows the correction at the next start, before the first reply', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  await callAhead(TIME_DAY);
  // A fresh module remembers nothing, so the correction must have been stored.
  vi.resetModules();
  expect((await import('platform/clock')).currentTime()).toBe(NOON);
});
