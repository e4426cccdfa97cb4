import { correctClock } from 'platform/clock';
import { request as sendRequest } from 'platform/http';
import { isConnected, whenConnected } from 'platform/network';
import { configs } from 'zelto-app-base/model/configs';
import { TIME_SEC } from 'zelto-app-base/model/domain';
import type { AppStore } from 'zelto-app-base/store/types';
import { type Answer, askAgain } from './askAgain';
import { keepReadable } from './records';

/** HTTP status codes, values of `ApiError.status`, and codes in room and stream replies. */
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

/** Requests without a token are sent without its header. */
export type AccessToken = string | null | undefined;

/** A request to the service. Subclasses override what differs. */
export class ApiRequest<Reply = unknown> {
  /** Returns the fields of the JSON body. Undefined fields are left out; undefined as a whole means no body. */
  encode(): object | undefined {
    return undefined;
  }

  /** Converts the body of a successful reply into the result. */
  decode(_body: unknown): Reply {
    return undefined as Reply;
  }

  getPath(): string {
    return '';
  }

  /** Full address, if it differs from the service address and path. */
  getFullPath(): string | undefined {
    return undefined;
  }

  getMethod(): string {
    return 'POST';
  }

  /** In milliseconds, if it differs from the default. */
  getTimeout(): number | undefined {
    return undefined;
  }

  /** Whether the request must arrive even if the app is closed meanwhile. */
  isKeepalive(): boolean {
    return false;
  }

  /** Whether to wait for a connection, and to send the request again without an answer or if the service failed. */
  isPatient(): boolean {
    return false;
  }

  /** Whether a failure is irrelevant for the session and the network state, so that the hooks are not called. */
  isIgnoreFail(): boolean {
    return false;
  }
}

/** A request that ends something on the service and must arrive even if the app is being closed. */
export class KeepaliveRequest<Reply> extends ApiRequest<Reply> {
  override isKeepalive() {
    return true;
  }
}

/** A request that the user would never repeat themselves, for example to report what they have seen or liked. */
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

/** Every failed request rejects with this error. */
export class ApiError extends Error {
  override readonly name = 'ApiError';
  /** Undefined if no readable reply arrived in time. */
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

/** Whether the service has answered. If not, it may have done what was asked. */
export const isAnswered = ({ status }: ApiError): boolean => typeof status === 'number';

/** Timeout, too large, too early, too many requests: the service may accept the same request later. */
const PASSING_STATUSES: readonly ApiError['status'][] = [408, 413, 425, 429];

/** Whether the service refuses the request permanently, so that repeating it is useless. */
export const isRefusal = ({ status }: ApiError): boolean =>
  typeof status === 'number' && status < 500 && !PASSING_STATUSES.includes(status);

interface ApiClientConfig {
  /** Called when the service has refused the token of a request. */
  onTokenInvalid?(ctx: ApiContext | undefined, token: AccessToken, path: string, message: string): void;
  onNetworkRequestFailed?(ctx: ApiContext | undefined): void;
  /** In milliseconds. */
  timeout: number;
  /** Passed on to the hooks. */
  ctx?: ApiContext;
}

export type ApiContext = Pick<AppStore, 'dispatch' | 'getState'>;

let config: ApiClientConfig = { timeout: 15_000 };

/** Fields that are not given stay unchanged. */
export function setApiConfig(fields: Partial<ApiClientConfig>): void {
  config = { ...config, ...fields };
}

/** Replaces the parser's own message, because that quotes the body, which may contain a token. */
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
    ...(request.isKeepalive() && { keepalive: true }),
    ...(fields && { body: JSON.stringify(fields) }),
  });
  if (reply.date && !request.getFullPath()) correctClock(reply.date, sentTime);
  const body = keepReadable(await reply.json().catch(refuseBody));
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

/** Pauses before a patient request is sent again. */
const PAUSES = [TIME_SEC, 3 * TIME_SEC, 10 * TIME_SEC, 30 * TIME_SEC];

async function sendPatiently<Reply>(send: () => Promise<Reply>): Promise<Reply> {
  for (const pause of PAUSES) {
    if (!isConnected()) await whenConnected();
    try {
      return await send();
    } catch (failure) {
      if (isRefusal(failure as ApiError)) throw failure;
    }
    await new Promise((resolve) => setTimeout(resolve, pause));
  }
  return send();
}

/** Resolves to the decoded reply, or rejects with an `ApiError`. Only patient requests are repeated. */
export function sendApiRequest<Reply>(request: ApiRequest<Reply>, token?: AccessToken): Answer<Reply> {
  // encode only once, so that a repeated request has the same id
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
  return askAgain(request.getPath(), fields, token ?? '', () => (request.isPatient() ? sendPatiently(send) : send()));
}
