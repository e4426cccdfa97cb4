import { start } from 'platform/navigation';
import { auth } from './index';

declare global {
  /** What the form called back with, for the test that opened it. */
  var signedIn: { token?: string }[];
}

start(document.getElementById('root')!);
globalThis.signedIn = [];
const { searchParams } = new URL(location.href);
void auth.signInWithPhoneNumber(
  { phoneNumber: searchParams.get('number') ?? '+84', languageCode: searchParams.get('language') ?? 'vi' },
  (result) => globalThis.signedIn.push(result),
);
