import { TIME_SEC } from './domain';

/** By how much the phone's clock is ahead of the service's, in milliseconds. */
let lead = 0;

/** Replies name whole seconds, and clocks that differ by no more do no harm. */
const TOLERANCE = 5 * TIME_SEC;

/** Learns the difference from a reply, which was made at some time since its call went out. */
export function noteServiceTime(serviceTime: number, sentTime: number): void {
  const [least, most] = [sentTime - serviceTime - TOLERANCE, Date.now() - serviceTime + TOLERANCE];
  if (lead < least || lead > most) lead = most - TOLERANCE;
}

/** When something happened by the phone's clock, which all else here goes by. */
export const toPhoneTime = (serviceTime: number) => serviceTime + lead;
