import { currentTime, toPhoneTime } from 'platform/clock';
import { TIME_HOUR, TIME_MIN, TIME_SEC } from './domain';

type Maybe<Value> = Value | null | undefined;

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** Time since `time`, in ms. Infinite if the phone's clock was set back since then, so that nothing waits for it to catch up. */
export function elapsedSince(time: number): number {
  const elapsed = currentTime() - time;
  return elapsed < 0 ? Infinity : elapsed;
}

/** Hours, minutes and seconds of a duration. */
function split(durationInMs: number) {
  const hours = Math.floor(durationInMs / TIME_HOUR);
  const minutes = Math.floor((durationInMs % TIME_HOUR) / TIME_MIN);
  const seconds = Math.floor((durationInMs % TIME_MIN) / TIME_SEC);
  return { hours, minutes, mm: twoDigits(minutes), ss: twoDigits(seconds) };
}

/** Longer durations are errors. */
const LONGEST_DURATION = 1000 * TIME_HOUR;

const isDuration = (value: Maybe<number>): value is number => value != null && value > 0 && value < LONGEST_DURATION;

/** Whether `Date` can represent the time. */
const isTime = (value: Maybe<number>): value is number => Boolean(value) && !Number.isNaN(new Date(value!).getTime());

const isAfterEpoch = (value: Maybe<number>): value is number => isTime(value) && value > 0;

/** For example "0:07", "12:30" or "1:5:03". */
export function toDuration(durationInMs: Maybe<number>): string {
  if (!isDuration(durationInMs)) return '0:00';
  const { hours, minutes, ss } = split(durationInMs);
  return hours > 0 ? `${hours}:${minutes}:${ss}` : `${minutes}:${ss}`;
}

/** For example "0:07", "12:30" or "1:05:03". */
export function durationToHhMmSs(durationInMs: Maybe<number>): string {
  if (!isDuration(durationInMs)) return '--:--';
  const { hours, minutes, mm, ss } = split(durationInMs);
  return hours > 0 ? `${hours}:${mm}:${ss}` : `${minutes}:${ss}`;
}

/** For example "00:07", "12:30" or "1:05:03". */
export function getDurationHhMmSs(durationInMs: Maybe<number>): string {
  if (!isDuration(durationInMs)) return '00:00';
  const { hours, mm, ss } = split(durationInMs);
  return hours > 0 ? `${hours}:${mm}:${ss}` : `${mm}:${ss}`;
}

export function getDurationHhMm(durationInMs: Maybe<number>): string {
  if (!isDuration(durationInMs)) return '00:00';
  const { hours, mm } = split(durationInMs);
  return `${hours}:${mm}`;
}

/** Local time of day, for example "9:05". */
export function getHhMm(timeInMs: Maybe<number>): string {
  if (!isAfterEpoch(timeInMs)) return '--:--';
  const date = new Date(toPhoneTime(timeInMs));
  return `${date.getHours()}:${twoDigits(date.getMinutes())}`;
}

/** Local date, for example "5/03". */
export function getDdMm(timeInMs: Maybe<number>): string {
  if (!isAfterEpoch(timeInMs)) return '--/--';
  const date = new Date(toPhoneTime(timeInMs));
  return `${date.getDate()}/${twoDigits(date.getMonth() + 1)}`;
}

export function getHhMmDdMm(timeInMs: Maybe<number>): string {
  return isAfterEpoch(timeInMs) ? `${getHhMm(timeInMs)} ${getDdMm(timeInMs)}` : '--:--';
}

/** Local date, for example "1990-03-05". */
export function toIsoDate(timeInMs: Maybe<number>): string | null {
  if (!isTime(timeInMs)) return null;
  const date = new Date(timeInMs);
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

/** The start of a local date in ms. Returns the current time if the text doesn't have three parts. */
export function msFromIsoDate(text: Maybe<string>): number {
  const parts = text?.split('-') ?? [];
  if (parts.length !== 3) return currentTime();
  const [year, month, day] = parts.map((part) => Number.parseInt(part, 10)) as [number, number, number];
  return new Date(year, month - 1, day).getTime();
}

const ISO_TIME = /^(\d{4}-\d\d-\d\d)(?:[T ]([\d:.]+)(?:(Z)|([+-]\d\d):?(\d\d)?)?)?$/;

/** Completes the time first, because browsers disagree about shorter forms and read a date without a time as UTC. */
function parseIso8601(text: string): number {
  const [, date, time = '00:00', utc = '', hours, minutes = '00'] = ISO_TIME.exec(text) ?? [];
  return date ? Date.parse(`${date}T${time}${hours ? `${hours}:${minutes}` : utc}`) : Number.NaN;
}

/** Reads a time of the service. Returns null for an empty text and NaN for an invalid one. */
export function toMsFromIso8601(text: Maybe<string>): number | null {
  if (!text) return null;
  // fast path for the usual format, because a room may have thousands of members
  return text.endsWith('Z') ? Date.parse(text) : parseIso8601(text);
}
