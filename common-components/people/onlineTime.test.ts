/*
 * Checks the short text for the time since a person was online, with the clock held still so that
 * the limits are exact.
 */
import { expect, test, vi } from 'vitest';
import { TIME_HOUR, TIME_MIN } from 'zelto-app-base/model/domain';
import { timeStrings } from 'zelto-app-base/strings/common';
import { getOnlineTimeInString } from './onlineTime';

test('the badge of an offline person shows minutes, then hours, and disappears after a day', () => {
  const now = Date.now();
  vi.spyOn(Date, 'now').mockReturnValue(now);
  const { m, h } = timeStrings;
  // 29 minutes are 0.48 hours and round to 0, so minutes are shown; 30 are 0.5 and round up to 1,
  // and 90 are 1.5 and give 2.
  expect([-5, 0, 0.5, 29, 30, 31, 89, 90].map((minutes) => getOnlineTimeInString(now - minutes * TIME_MIN))).toEqual([
    `1${m}`,
    `1${m}`,
    `1${m}`,
    `29${m}`,
    `1${h}`,
    `1${h}`,
    `1${h}`,
    `2${h}`,
  ]);
  expect(getOnlineTimeInString(now - 23.7 * TIME_HOUR)).toBe(`24${h}`);
  expect([getOnlineTimeInString(now - 24 * TIME_HOUR), getOnlineTimeInString(0)]).toEqual([null, null]);
});
