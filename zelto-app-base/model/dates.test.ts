/*
 * Checks the formatting and parsing of durations, dates and counts against literal texts. Expected
 * local times are built with the local Date constructor, so the results don't depend on the time
 * zone of the machine.
 */
import { afterEach, expect, test, vi } from 'vitest';
import {
  durationToHhMmSs,
  getDurationHhMm,
  getDurationHhMmSs,
  getHhMmDdMm,
  msFromIsoDate,
  toDuration,
  toIsoDate,
  toMsFromIso8601,
} from './dates';
import { numberToDecimal, shortenNumber, shortenNumberWithPlusIndicator } from './numbers';

afterEach(() => {
  vi.useRealTimers();
});

// The columns follow the order of the calls below. 3_903_000 is 1 h 5 min 3 s, and toDuration
// alone leaves its minutes unpadded after the hour. Zero and values beyond the longest duration
// give each function's placeholder.
test.each([
  [0, '0:00', '--:--', '00:00', '00:00'],
  [7_900, '0:07', '0:07', '00:07', '0:00'],
  [300_000, '5:00', '5:00', '05:00', '0:05'],
  [3_903_000, '1:5:03', '1:05:03', '1:05:03', '1:05'],
  [36_000_000, '10:0:00', '10:00:00', '10:00:00', '10:00'],
  [1e300, '0:00', '--:--', '00:00', '00:00'],
  [Infinity, '0:00', '--:--', '00:00', '00:00'],
])('formats %i ms', (ms, ...texts) => {
  expect([toDuration(ms), durationToHhMmSs(ms), getDurationHhMmSs(ms), getDurationHhMm(ms)]).toEqual(texts);
});

test('dates are in local time', () => {
  // Freezing the clock makes the comparison with Date.now() below exact. On a 31st, code that only
  // changed the month of today's date would overflow in February.
  vi.useFakeTimers({ now: new Date(2024, 0, 31, 12) });
  const date = new Date(1990, 1, 28).getTime();
  expect(msFromIsoDate('1990-02-28')).toBe(date);
  expect(toIsoDate(date)).toBe('1990-02-28');
  expect(msFromIsoDate('1990-02')).toBe(Date.now());
  expect(getHhMmDdMm(new Date(2024, 2, 5, 9, 7).getTime())).toBe('9:07 5/03');
  // 0 counts as no time, and 1e300 is beyond the range of Date.
  for (const time of [0, NaN, 1e300]) expect([getHhMmDdMm(time), toIsoDate(time)]).toEqual(['--:--', null]);
});

test('reads times with their offset, and as local times without one', () => {
  const time = Date.UTC(2024, 2, 5, 9, 7, 3, 120);
  // All name the same instant: 16:07 at +07:00 and 05:37 at -03:30 are both 09:07 UTC. Digits
  // after the milliseconds are cut off.
  const spellings = ['09:07:03.120Z', '16:07:03.120456+0700', '16:07:03.12+07:00', '16:07:03.120+07', '05:37:03.120-03:30'];
  expect(spellings.map((spelling) => toMsFromIso8601(`2024-03-05T${spelling}`))).toEqual(spellings.map(() => time));
  expect(toMsFromIso8601('2024-03-05T09:07:03')).toBe(new Date(2024, 2, 5, 9, 7, 3).getTime());
  expect(toMsFromIso8601('2024-03-05')).toBe(new Date(2024, 2, 5).getTime());
  // The last text fits the pattern, but month 13 makes Date.parse return NaN.
  expect(['', 'yesterday', '5 March 2024', '2024-13-05T09:07'].map(toMsFromIso8601)).toEqual([
    null,
    Number.NaN,
    Number.NaN,
    Number.NaN,
  ]);
});

test('shortens counts to one decimal, and badges to one digit', () => {
  expect([undefined, -0, 999, 1000, 1250, 15_300, 999_950, 2_000_000, -1500, 3.2e9].map(shortenNumber)).toEqual([
    '0',
    '0',
    '999',
    '1K',
    '1.3K',
    '15.3K',
    '1000K',
    '2M',
    '-1.5K',
    '3.2B',
  ]);
  // Huge counts are capped with their sign kept, and NaN reads as 0.
  expect([9.994e11, 1e15, 1e308, Infinity, -1e15, NaN].map(shortenNumber)).toEqual([
    '999.4B',
    '999B+',
    '999B+',
    '999B+',
    '-999B+',
    '0',
  ]);
  // Zero gives an empty text, and 10 is already shortened.
  expect([0, 9, 10].map(shortenNumberWithPlusIndicator)).toEqual(['', '9', '9+']);
  expect([1234567, 123, null, 1e300].map(numberToDecimal)).toEqual(['1,234,567', '123', 'null', '999B+']);
});
