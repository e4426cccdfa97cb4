/*
 * Opens the sign-in form as soon as the page loads, with number and language from its query, and
 * collects each result.
 */
import { start } from 'platform/navigation';
import { auth } from './index';

declare global {
  /** The results of the form, for the test. */
  var signedIn: { token?: string }[];
}

start(document.getElementById('root')!);
globalThis.signedIn = [];
const { searchParams } = new URL(location.href);
void auth.signInWithPhoneNumber(
  { phoneNumber: searchParams.get('number') ?? '+84', languageCode: searchParams.get('language') ?? 'vi' },
  (result) => globalThis.signedIn.push(result),
);
