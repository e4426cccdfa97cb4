import type { IncomingMessage } from 'node:http';
import type { paths } from 'zelto-app-base/service-client/paths';
import type { Gateway } from './gateway';
import type { Pushes } from './pushes';
import type { Data, User } from './records';

/** The context for all endpoints. */
export interface Context {
  data: Data;
  pushes: Pushes;
  /** Undefined if no gateway is running. Then live streams aren't available. */
  gateway?: Gateway;
}

/** A call by a user or guest. `request` is the body without any validation. */
export interface Call<Request = unknown> extends Context {
  user: User;
  request: Request;
}

/** Returns the body of the reply. Undefined becomes `{}`. */
export type Endpoint = (call: Call<never>) => unknown;

/** The endpoints for the client's calls, with the names from its table of paths. */
export type Endpoints = { [Name in keyof typeof paths]?: Endpoint };

/** An error for calls that the service refuses. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly status = 400,
  ) {
    super(message);
  }
}

/**
 * Placeholder for the service's own URL. In replies it is replaced by the URL that the client has used, and in requests
 * the other way round.
 */
export const OWN_ADDRESS = 'http://service.invalid';

/** The same for WebSockets. */
export const OWN_SOCKET_ADDRESS = 'ws://service.invalid';

/** The same for the URL of the app. */
export const APP_ADDRESS = 'http://app.invalid';

/** The service's URL as seen by the client, possibly through a proxy. */
export function addressOf({ headers }: IncomingMessage): string {
  const { 'x-forwarded-proto': protocol = 'http', 'x-forwarded-prefix': prefix = '' } = headers;
  return `${protocol}://${headers.host}${prefix}`;
}

export const payload = (payload: unknown) => ({ payload });

/** Returns one entry per id. If there is no record, the entry contains only the id. */
export function payloads<Item>(ids: readonly string[], find: (id: string) => Item | undefined) {
  return { payloads: ids.map((id) => ({ id, payload: find(id) })) };
}

/** The reply of calls that can fail with a code. 0 means success. */
export const done = (data: unknown = {}) => ({ code: 0, data });

export const isoTime = (time: number) => new Date(time).toISOString();

/** Ages start at 1, since the client treats 0 as unknown. */
export const ageInMs = (time: number) => Math.max(1, Math.round(Date.now() - time));
