/*
 * Pins the limits between the units of getTimeAgoString, in the long and the short form, using
 * English texts and a frozen clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TIME_DAY, TIME_HOUR, TIME_MIN, TIME_WEEK } from 'zelto-app-base/model/domain';
import { setLanguage } from './language';
import { getTimeAgoString } from './relativeTime';

beforeEach(() => {
  // Month 0 is January, so this is 0:07 on 31 January 2020 in local time. Thirty days earlier is 1
  // January, and the minute 7 shows that minutes are padded but hours are not.
  vi.useFakeTimers({ now: new Date(2020, 0, 31, 0, 7) });
  setLanguage('en');
});

afterEach(() => {
  vi.useRealTimers();
  setLanguage('vi');
});

// Each limit is tested on both sides. The first row lies too far ahead for any Date, and must be
// answered before a date is formatted. Sixty days make 8 full weeks in the short form.
test.each([
  [-1e300, 'Just now', 'Just now'],
  [-TIME_DAY, 'Just now', 'Just now'],
  [TIME_MIN, 'Just now', 'Just now'],
  [TIME_MIN + 1, '1 min ago', '1m'],
  [TIME_HOUR - 1, '59 mins ago', '59m'],
  [TIME_HOUR, '1 hour ago', '1h'],
  [TIME_DAY - 1, '23 hours ago', '23h'],
  [TIME_DAY, '1 day ago', '1d'],
  [TIME_WEEK - 1, '6 days ago', '6d'],
  [TIME_WEEK, '1 week ago', '1w'],
  [30 * TIME_DAY - 1, '4 weeks ago', '4w'],
  [30 * TIME_DAY, '0:07 1/1/2020', '4w'],
  [60 * TIME_DAY, '0:07 2/12/2019', '8w'],
])('shows an age of %i ms', (age, long, short) => {
  expect(getTimeAgoString(Date.now() - age)).toBe(long);
  expect(getTimeAgoString(Date.now() - age, true)).toBe(short);
});

test('returns nothing without a time', () => {
  expect([0, -1, null, undefined, NaN].map((timeMs) => getTimeAgoString(timeMs))).toEqual(Array(5).fill(null));
});
