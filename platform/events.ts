import { phoneTest } from './phoneTest';

type EventParameters = Record<string, string | number | boolean>;

declare global {
  interface PhoneTest {
    /** Every event logged so far, oldest first. */
    events?: { name: string; parameters?: EventParameters }[];
  }
}

/** Records an event. There is no analytics service: events stay on the phone, and only tests read them. */
export function logEvent(name: string, parameters?: EventParameters): void {
  if (phoneTest) (phoneTest.events ??= []).push({ name, parameters });
}
