import { request as sendRequest } from 'platform/http';
import { whenConnected } from 'platform/network';
import { configs } from 'zelto-app-base/model/configs';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import { noteServiceTime } from 'zelto-app-base/model/serviceClock';
import type { AppStore } from 'zelto-app-base/store/types';

/** Status codes of replies, `ApiError.status` and the codes inside room and stream replies. */
export const ApiErrorCode = {
  OK: 200,
  ERROR_BAD_REQUEST: 400,
  ERROR_UNAUTH: 401,
  ERROR_FORBIDDEN: 403,
  ERROR_REQUEST_TIMEOUT: 408,
  ERROR_INVALID_USERNAME_PASSWORD: 'Forbidden',
  ERROR_NETWORK_REQUEST: 'ERROR_NETWORK_REQUEST',
  ERROR_NO_TOKEN: 'ERROR_NO_TOKEN',
  ERROR_NO_VISA: 'ERROR_NO_VISA',
  ERROR_NO_DEVICE_ID: 'ERROR_NO_DEVICE_ID',
  RESPONSE_CODE_OK: 0,
  RESPONSE_CODE_ROOM_NOT_FOUND: 1,
  RESPONSE_CODE_ROOM_IS_FULL: 3,
  RESPONSE_CODE_ATTEND_FORBIDDEN: 7,
} as const;

/** Calls made without one go out without the token's header. */
export type AccessToken = string | null | undefined;

/** One call of the service. A kind of call overrides what differs. */
export class ApiRequest<Reply = unknown> {
  /** The fields of the JSON body: undefined ones are left out. Without a record there is no body. */
  encode(): object | undefined {
    return undefined;
  }

  /** Makes the result of the body of a successful reply. */
  decode(_body: unknown): Reply {
    return undefined as Reply;
  }

  getPath(): string {
    return '';
  }

  /** An address that stands in for that of the service and the path. */
  getFullPath(): string | undefined {
    return undefined;
  }

  getMethod(): string {
    return 'POST';
  }

  /** In milliseconds, where a reply may take another time than usual. */
  getTimeout(): number | undefined {
    return undefined;
  }

  /** Whether it has to arrive even when the app closes meanwhile. */
  isFarewell(): boolean {
    return false;
  }

  /** Whether it waits for a connection, and is sent again when no answer comes. */
  isPatient(): boolean {
    return false;
  }

  /** Whether a failure says nothing about the session or the network, and is kept from the hooks. */
  isIgnoreFail(): boolean {
    return false;
  }
}

/** A call that ends something, which would go on at the service if it got lost. */
export class Farewell<Reply> extends ApiRequest<Reply> {
  override isFarewell() {
    return true;
  }
}

/** A call that nobody would think of making again, as one that tells what the user has seen or likes. */
export class PatientRequest<Reply> extends ApiRequest<Reply> {
  override isPatient() {
    return true;
  }
}

interface Failure {
  status?: number | string;
  error?: string;
  message?: string;
  path?: string;
}

/** What every failed call rejects with. */
export class ApiError extends Error {
  override readonly name = 'ApiError';
  /** Absent when there was no reply in time, or none that could be read. */
  readonly status?: number | string;
  readonly error?: string;
  readonly path?: string;

  constructor({ status, error, message, path }: Failure) {
    super(message);
    this.status = status;
    this.error = error;
    this.path = path;
  }
}

/** Too slow, too large, too early, too often: the service may take the same call another time. */
const PASSING_STATUSES: readonly ApiError['status'][] = [408, 413, 425, 429];

/** Whether the service won't do it for this person, however often it is asked. */
export const isRefusal = ({ status }: ApiError): boolean =>
  typeof status === 'number' && status < 500 && !PASSING_STATUSES.includes(status);

interface ApiClientConfig {
  /** The service has refused the token of a call. */
  onTokenInvalid?(ctx: ApiContext | undefined, token: AccessToken, path: string, message: string): void;
  onNetworkRequestFailed?(ctx: ApiContext | undefined): void;
  /** In milliseconds. */
  timeout: number;
  /** For the hooks. */
  ctx?: ApiContext;
}

export type ApiContext = Pick<AppStore, 'dispatch' | 'getState'>;

let config: ApiClientConfig = { timeout: 15_000 };

/** Fields that aren't named stay as they are. */
export function setApiConfig(fields: Partial<ApiClientConfig>): void {
  config = { ...config, ...fields };
}

/** A parser's own message quotes the text around the fault, which may be a token. */
function refuseBody(): never {
  throw new Error('The reply is not JSON');
}

async function exchange<Reply>(request: ApiRequest<Reply>, fields: object | undefined, token: AccessToken): Promise<Reply> {
  const sentTime = Date.now();
  const reply = await sendRequest(request.getFullPath() || configs.serviceUrl + request.getPath(), {
    method: request.getMethod(),
    headers: {
      Accept: '*/*',
      'Accept-Encoding': 'deflate, gzip',
      'Content-Type': 'application/json',
      ...(token && { 'X-ACCESS-TOKEN': token }),
    },
    credentials: 'include',
    timeout: request.getTimeout() ?? config.timeout,
    ...(request.isFarewell() && { keepalive: true }),
    ...(fields && { body: JSON.stringify(fields) }),
  });
  if (reply.date && !request.getFullPath()) noteServiceTime(reply.date, sentTime);
  const body = await reply.json().catch(refuseBody);
  if (reply.status === ApiErrorCode.OK) return request.decode(body);
  throw new ApiError({ ...(body as Failure | null), status: reply.status });
}

function toApiError(failure: ApiError | Failure): ApiError {
  if (failure instanceof ApiError) return failure;
  const { status, message } = failure;
  return new ApiError({
    status: message === 'Network request failed' ? ApiErrorCode.ERROR_NETWORK_REQUEST : status,
    message,
  });
}

function reportFailure({ status, message }: ApiError, token: AccessToken, path: string): void {
  if (status === ApiErrorCode.ERROR_UNAUTH || status === ApiErrorCode.ERROR_FORBIDDEN) {
    config.onTokenInvalid?.(config.ctx, token, path, message);
  } else if (status === ApiErrorCode.ERROR_NETWORK_REQUEST) {
    config.onNetworkRequestFailed?.(config.ctx);
  }
}

/** Before a patient call is sent again. */
const PAUSES = [TIME_SEC, 3 * TIME_SEC, 10 * TIME_SEC, 30 * TIME_SEC];

async function insist<Reply>(send: () => Promise<Reply>): Promise<Reply> {
  for (const pause of PAUSES) {
    await whenConnected();
    try {
      return await send();
    } catch (failure) {
      const isAnswered = typeof (failure as ApiError).status === 'number';
      if (isAnswered) throw failure;
    }
    await new Promise((resolve) => setTimeout(resolve, pause));
  }
  return send();
}

/** Gives what the request makes of the reply, or rejects with an `ApiError`. Only patient requests are tried again. */
export async function sendApiRequest<Reply>(request: ApiRequest<Reply>, token?: AccessToken): Promise<Reply> {
  // the same each time: by its id the service tells that a call comes again
  const fields = request.encode();
  const send = async () => {
    try {
      return await exchange(request, fields, token);
    } catch (failure) {
      const error = toApiError(failure as Failure);
      if (!request.isIgnoreFail()) reportFailure(error, token, request.getPath() || request.getFullPath() || '');
      throw error;
    }
  };
  return request.isPatient() ? insist(send) : send();
}
