import type { StreamError } from 'zelto-app-base/live/state';
import type { ApiErrorCode } from 'zelto-app-base/service-client/request';
import { sentences } from 'zelto-app-base/strings/app';
import { liveStrings } from 'zelto-app-base/strings/live';

const OFFLINE: typeof ApiErrorCode.ERROR_NETWORK_REQUEST = 'ERROR_NETWORK_REQUEST';
const FORBIDDEN: typeof ApiErrorCode.RESPONSE_CODE_ATTEND_FORBIDDEN = 7;

/** The stream is live according to the service, but sends no video. */
export const NO_PICTURE = 'NoPicture';

/** Describes a stream error for users. The messages of service, gateway and browser are for developers. */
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
