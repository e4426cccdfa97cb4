import { takeLaunchValue } from './launchValue';
import { phoneTest } from './phoneTest';
import { Listeners, type Subscription } from './subscription';

declare global {
  interface PhoneTest {
    links?: { send(address: string): void };
  }
}

/** A browser doesn't know which apps are installed, so this includes only schemes that every phone can open. */
const OPENABLE = /^(https?|mailto|tel|sms):/i;
const WEB = /^https?:/i;
const listeners = new Listeners<[string]>();

if (phoneTest) phoneTest.links = { send: (address) => listeners.emit(address) };

/** The link that launched the app, from "?link=zelto%3A%2F%2F…" in the page's URL. Returned only once. */
export async function launchLink(): Promise<string | undefined> {
  return takeLaunchValue('link');
}

export function onLink(listener: (address: string) => void): Subscription {
  return listeners.add(listener);
}

export async function canOpen(address: string): Promise<boolean> {
  return OPENABLE.test(address);
}

/**
 * Opens a web page next to the app, or a phone number or mail address in the phone's own app. Rejects if nothing was
 * opened.
 */
export async function open(address: string): Promise<void> {
  if (!OPENABLE.test(address)) throw new Error(`Nothing opens ${address}`);
  if (!WEB.test(address)) {
    location.assign(address);
    return;
  }
  const page = window.open(address, '_blank');
  if (!page) throw new Error(`The browser kept ${address} from opening`);
  page.opener = null;
}
