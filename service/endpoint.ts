import type { IncomingMessage } from 'node:http';
import type { paths } from 'zelto-app-base/service-client/paths';
import type { Gateway } from './gateway';
import type { Pushes } from './pushes';
import type { Data, User } from './records';

/** What every endpoint works with. */
export interface Context {
  data: Data;
  pushes: Pushes;
  /** Absent where none runs: then nobody can be live. */
  gateway?: Gateway;
}

/** One call by a signed-in person or a guest. `request` is the body as it came: nothing checks it. */
export interface Call<Request = unknown> extends Context {
  user: User;
  request: Request;
}

/** Gives the reply's body; nothing becomes `{}`. */
export type Endpoint = (call: Call<never>) => unknown;

/** What answers the client's calls, under the names that its table of paths gives them. */
export type Endpoints = { [Name in keyof typeof paths]?: Endpoint };

/** A call the service turns down. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly status = 400,
  ) {
    super(message);
  }
}

/**
 * Stands in every address of our own until the reply goes out and it becomes the address that the asker used. Addresses
 * that come in go the other way.
 */
export const OWN_ADDRESS = 'http://service.invalid';

/** The same for WebSockets. */
export const OWN_SOCKET_ADDRESS = 'ws://service.invalid';

/** The same for the address of the app. */
export const APP_ADDRESS = 'http://app.invalid';

/** The address that the asker knows us by, maybe through a proxy. */
export function addressOf({ headers }: IncomingMessage): string {
  const { 'x-forwarded-proto': protocol = 'http', 'x-forwarded-prefix': prefix = '' } = headers;
  return `${protocol}://${headers.host}${prefix}`;
}

export const payload = (payload: unknown) => ({ payload });

/** One entry for each id. Records that are gone leave an entry with the id alone. */
export function payloads<Item>(ids: readonly string[], find: (id: string) => Item | undefined) {
  return { payloads: ids.map((id) => ({ id, payload: find(id) })) };
}

/** The reply of calls that may be turned down by a code: 0 is "done". */
export const done = (data: unknown = {}) => ({ code: 0, data });

export const isoTime = (time: number) => new Date(time).toISOString();

/** Ages start at 1, since the client takes 0 for "unknown". */
export const ageInMs = (time: number) => Math.max(1, Math.round(Date.now() - time));
