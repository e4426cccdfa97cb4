import { currentTime } from 'platform/clock';
import { TIME_DAY, TIME_HOUR, TIME_MIN } from 'zelto-app-base/model/domain';
import { timeStrings } from 'zelto-app-base/strings/common';

/** How long ago a person was online, for example "5m" or "2h". Null after a day. */
export function getOnlineTimeInString(lastOnlineInMs: number | null | undefined): string | null {
  if (!lastOnlineInMs) return null;
  const elapsed = currentTime() - lastOnlineInMs;
  if (elapsed <= 0) return `1${timeStrings.m}`;
  if (elapsed >= TIME_DAY) return null;
  const hours = Math.round(elapsed / TIME_HOUR);
  return hours > 0 ? `${hours}${timeStrings.h}` : `${Math.ceil(elapsed / TIME_MIN)}${timeStrings.m}`;
}
