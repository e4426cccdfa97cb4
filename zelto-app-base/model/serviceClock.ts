import { TIME_SEC } from './domain';

/** How far the phone's clock is ahead of the service's, in milliseconds. */
let lead = 0;

/** Reply times are rounded to seconds, and smaller differences do no harm. */
const TOLERANCE = 5 * TIME_SEC;

/** Updates the difference from a reply, whose time must lie between the request and now. */
export function noteServiceTime(serviceTime: number, sentTime: number): void {
  const [least, most] = [sentTime - serviceTime - TOLERANCE, Date.now() - serviceTime + TOLERANCE];
  if (lead < least || lead > most) lead = most - TOLERANCE;
}

/** Converts a time of the service to the phone's clock, which the rest of the app uses. */
export const toPhoneTime = (serviceTime: number) => serviceTime + lead;
