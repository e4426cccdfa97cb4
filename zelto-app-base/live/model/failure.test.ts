/*
 * Checks that failures of the service, the gateway and the browser become sentences for users.
 */
import { expect, it } from 'vitest';
import { ApiError } from 'zelto-app-base/service-client/request';
import { setLanguage } from 'zelto-app-base/strings/language';
import { explainStreamError } from './failure';

// The first two rows are both ApiErrors, but the network status is checked before the name. The
// gateway's failure has no code, name or status, so it gets the default sentence.
it.each([
  [new ApiError({ status: 'ERROR_NETWORK_REQUEST', message: 'fetch failed' }), 'No Internet'],
  [new ApiError({ status: 500, message: 'NullPointerException' }), 'That could not be done. Please try again later.'],
  [{ code: 7, message: 7 }, 'Your account is not allowed to do this.'],
  [{ message: 'Lost connection to the gateway (is it down?)' }, 'The video server can’t be reached.'],
  [new TypeError('RTCPeerConnection is not a constructor'), 'This browser can’t play live video.'],
  [
    new DOMException('Could not start video source', 'NotReadableError'),
    'Camera or microphone could not be opened. Another app may be using them.',
  ],
])('explains %s for users', (failure, text) => {
  // The expected sentences are English, so the language is set before they are looked up.
  setLanguage('en');
  expect(explainStreamError(failure)).toBe(text);
});
