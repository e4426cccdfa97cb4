import type { StreamError } from 'zelto-app-base/live/state';
import type { ApiErrorCode } from 'zelto-app-base/service-client/request';
import { sentences } from 'zelto-app-base/strings/app';
import { liveStrings } from 'zelto-app-base/strings/live';

const OFFLINE: typeof ApiErrorCode.ERROR_NETWORK_REQUEST = 'ERROR_NETWORK_REQUEST';
const FORBIDDEN: typeof ApiErrorCode.RESPONSE_CODE_ATTEND_FORBIDDEN = 7;

/** What somebody's stream fails with that is on air, as far as the service knows, and sends nothing. */
export const NO_PICTURE = 'NoPicture';

/** Says to people why a stream can't be sent or watched: service, gateway and browser put it in words for developers. */
export function explainStreamError({ code, name, status }: StreamError = {}): string {
  if (status === OFFLINE) return sentences.noInternetConnection;
  if (code === FORBIDDEN) return sentences.notAllowed;
  switch (name) {
    case NO_PICTURE:
      return liveStrings.noPicture;
    case 'ApiError':
      return sentences.notDone;
    case 'NotAllowedError':
      return liveStrings.cameraNotAllowed;
    case 'AbortError':
    case 'NotFoundError':
    case 'NotReadableError':
    case 'OverconstrainedError':
      return liveStrings.cameraNotOpened;
    case 'NotSupportedError':
    case 'TypeError':
      return liveStrings.notSupported;
    default:
      return liveStrings.serverNotReached;
  }
}
