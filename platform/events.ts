import { phoneTest } from './phoneTest';

export type EventParameters = Record<string, string | number | boolean>;

declare global {
  interface PhoneTest {
    /** Every event logged so far, oldest first. */
    events?: { name: string; parameters?: EventParameters }[];
  }
}

/** Counts an event. There is no analytics service behind it: the events stay on the phone, where only tests read them. */
export function logEvent(name: string, parameters?: EventParameters): void {
  if (phoneTest) (phoneTest.events ??= []).push({ name, parameters });
}
