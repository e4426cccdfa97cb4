import { Listeners } from './subscription';

const KEY = 'clock-lead';

/** Reply times are rounded to seconds, and smaller differences do no harm. */
const TOLERANCE = 5000;

function readLead(): number {
  try {
    return Number(localStorage.getItem(KEY)) || 0;
  } catch {
    return 0;
  }
}

/** How far the phone's clock is ahead of the service's, in ms. Stored, because the app may start without a connection. */
let lead = readLead();

const corrections = new Listeners<[]>();
export const onClockCorrection = (listener: () => void) => corrections.add(listener);

/** The time of the service in ms. Doesn't jump when somebody sets the phone's clock, so it can be stored and compared. */
export const currentTime = () => Date.now() - lead;

/** Converts a time to the phone's own clock, which the user compares it with. */
export const toPhoneTime = (time: number) => time + lead;

/** Corrects the clock by the time of a reply, which must lie between the request and now. */
export function correctClock(serviceTime: number, sentTime: number): void {
  const [least, most] = [sentTime - serviceTime, Date.now() - serviceTime];
  const isPossible = (value: number) => value >= least - TOLERANCE && value <= most + TOLERANCE;
  if (isPossible(lead)) return;
  lead = isPossible(0) ? 0 : most;
  try {
    localStorage.setItem(KEY, String(lead));
  } catch {
    // the next start will correct the clock itself
  }
  corrections.emit();
}
