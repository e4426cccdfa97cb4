/*
 * Turns a time in milliseconds into a phrase for its age. getTimeAgoString answers missing and
 * very recent times itself, then hands the age to shortAge or longAge, or an old time to
 * localMoment. The words are read from timeStrings at each call, so a phrase already returned does
 * not follow a change of language.
 */
import { currentTime, toPhoneTime } from 'platform/clock';
import { TIME_DAY, TIME_HOUR, TIME_MIN, TIME_WEEK } from 'zelto-app-base/model/domain';
import { timeStrings } from './common';

/** The short form, such as "5m", is never replaced by a date. */
function shortAge(age: number): string {
  // The caller has already handled ages up to one minute, so the count is at least 1.
  if (age < TIME_HOUR) return Math.floor(age / TIME_MIN) + timeStrings.m;
  if (age < TIME_DAY) return Math.floor(age / TIME_HOUR) + timeStrings.h;
  if (age < TIME_WEEK) return Math.floor(age / TIME_DAY) + timeStrings.d;
  return Math.floor(age / TIME_WEEK) + timeStrings.w;
}

function longAge(age: number): string {
  const count = (unit: number, one: string, many: string) => {
    // Rounds down, so 90 minutes are "1 hour ago". Each branch below starts at one full unit, so 0
    // cannot appear.
    const units = Math.floor(age / unit);
    return `${units} ${units > 1 ? many : one} ${timeStrings.ago}`;
  };
  if (age < TIME_HOUR) return count(TIME_MIN, timeStrings.min, timeStrings.mins);
  if (age < TIME_DAY) return count(TIME_HOUR, timeStrings.hour, timeStrings.hours);
  if (age < TIME_WEEK) return count(TIME_DAY, timeStrings.day, timeStrings.days);
  // The caller sends only ages below 30 days here, so this ends at 4 weeks.
  return count(TIME_WEEK, timeStrings.week, timeStrings.weeks);
}

function localMoment(timeMs: number): string {
  const date = new Date(toPhoneTime(timeMs));
  const minutes = String(date.getMinutes()).padStart(2, '0');
  // The day comes before the month, and getMonth counts from 0.
  return `${date.getHours()}:${minutes} ${date.getDate()}/${date.getMonth() + 1}/${date.getFullYear()}`;
}

/** How long ago the time was, in the current language. Returns null without a valid time. */
export function getTimeAgoString(timeMs: number | null | undefined, short = false): string | null {
  // Zero and NaN are falsy, so they end here as well.
  if (!timeMs || timeMs < 0) return null;
  const age = currentTime() - timeMs;
  // A time ahead of the clock has a negative age and ends here too. Further down, one day ahead
  // would become "-1440m" in the short form.
  if (age <= TIME_MIN) return timeStrings.justNow;
  if (short) return shortAge(age);
  return age < 30 * TIME_DAY ? longAge(age) : localMoment(timeMs);
}
