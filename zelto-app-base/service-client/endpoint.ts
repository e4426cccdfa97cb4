import { randomText } from 'platform/randomText';
import type { Answer } from './askAgain';
import { findIds } from './effects';
import { type AccessToken, ApiRequest, sendApiRequest } from './request';

/**
 * Creates a function that calls an endpoint. It takes the access token and then the arguments of `encode`. `encode`
 * returns the body with its fields in the order they are sent; undefined fields are left out, null is sent. `Request`
 * can be given for a special kind of request.
 *
 * @__NO_SIDE_EFFECTS__
 */
export function endpoint<Values extends unknown[], Reply>(
  path: string,
  encode: (...values: Values) => object | undefined,
  decode: (body: never) => Reply = wholeBody,
  Request: typeof ApiRequest = ApiRequest,
): (token: AccessToken, ...values: Values) => Answer<Reply> {
  class EndpointRequest extends Request<Reply> {
    private readonly values: Values;

    constructor(values: Values) {
      super();
      this.values = values;
    }

    override encode() {
      return encode(...this.values);
    }

    override decode(body: unknown) {
      return decode(body as never);
    }

    override getPath() {
      return path;
    }
  }
  return (token, ...values) => sendApiRequest(new EndpointRequest(values), token);
}

/**
 * Like `endpoint`, for a call that creates something. If the answer gets lost and the user tries again, it sends the same
 * `cid` again, so that the service creates only one.
 *
 * @__NO_SIDE_EFFECTS__
 */
export function creation<Values, Reply>(path: string, encode: (values: Values) => object, decode: (body: never) => Reply) {
  const send = endpoint(path, (body: object) => body, decode);
  let unconfirmed: { content: string; cid: string } | undefined;
  return async (token: AccessToken, values: Values): Promise<Reply> => {
    const body = encode(values);
    const content = JSON.stringify(body);
    const attempt = unconfirmed?.content === content ? unconfirmed : { content, cid: randomText() };
    unconfirmed = attempt;
    const reply = await send(token, { ...body, cid: attempt.cid });
    if (unconfirmed === attempt && findIds(reply).size) unconfirmed = undefined;
    return reply;
  };
}

/** Leaves out a field that is undefined, null, false, zero or an empty text. An empty list is sent. */
export const ifSet = <Value>(value: Value) => value || undefined;

type Name<Values> = keyof Values & string;

/**
 * Sends these fields of a record, in this order. A field that ends in "?" is sent only if it is set; see `ifSet`.
 *
 * @__NO_SIDE_EFFECTS__
 */
export function fields<Values extends object>(...names: (Name<Values> | `${Name<Values>}?`)[]) {
  const entry = (name: string, values: Values) => {
    const field = name.replace('?', '') as Name<Values>;
    return [field, field === name ? values[field] : ifSet(values[field])];
  };
  return (values: Values): object => Object.fromEntries(names.map((name) => entry(name, values)));
}

/**
 * For requests that must not be processed twice, for example because they count something. Browsers repeat a request by
 * themselves if the connection is lost before the answer. The service detects repetitions by the `cid`. It is new unless
 * `encode` returns one.
 *
 * @__NO_SIDE_EFFECTS__
 */
export const once =
  <Values extends unknown[]>(encode: (...values: Values) => object) =>
  (...values: Values): object => {
    const { cid = randomText(), ...body } = encode(...values) as { cid?: string };
    return { ...body, cid };
  };

export const noFields = () => ({});
export const idField = fields<{ id: string }>('id');
export const idsField = fields<{ ids: string[] }>('ids');

export const wholeBody = <Body>(body: Body) => body;

/** Undefined if the reply has no payload. */
export const payload = <Payload>(body: { payload?: Payload } | null) => body?.payload;

export interface PayloadItem<Payload> {
  id: string;
  /** Undefined if there is no record with this id. */
  payload?: Payload;
}

export const payloads = <Payload>(body: { payloads?: PayloadItem<Payload>[] } | null) => body?.payloads;

/** A reply with its own code: `RESPONSE_CODE_OK`, or the reason for a refusal. */
export interface CodedReply<Data> {
  code: number;
  data?: Data;
}
