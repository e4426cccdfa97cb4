import { randomText } from 'platform/randomText';
import { type AccessToken, ApiRequest, sendApiRequest } from './request';

/**
 * The function that calls an endpoint: it takes the access token and then what `encode` takes. `encode` gives the
 * body's fields in the order in which they are sent; an undefined one is left out, null is sent. `Request` is the kind of
 * call, where that isn't the usual one.
 *
 * @__NO_SIDE_EFFECTS__
 */
export function endpoint<Values extends unknown[], Reply>(
  path: string,
  encode: (...values: Values) => object | undefined,
  decode: (body: never) => Reply = wholeBody,
  Request: typeof ApiRequest = ApiRequest,
): (token: AccessToken, ...values: Values) => Promise<Reply> {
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

/** Leaves a field out when its value is absent, null, false, zero or an empty text. An empty list is sent. */
export const ifSet = <Value>(value: Value) => value || undefined;

type Name<Values> = keyof Values & string;

/**
 * Sends these fields of a record, in this order. One that ends in "?" goes out only when it is set, as `ifSet` says.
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
 * For calls that create or count something, or are refused the second time. Browsers repeat a call by themselves when the
 * connection ends before the answer: the service tells by the call's own id that it has done it already.
 *
 * @__NO_SIDE_EFFECTS__
 */
export const once =
  <Values extends unknown[]>(encode: (...values: Values) => object) =>
  (...values: Values): object => ({ ...encode(...values), cid: randomText() });

export const noFields = () => ({});
export const idField = fields<{ id: string }>('id');
export const idsField = fields<{ ids: string[] }>('ids');

export const wholeBody = <Body>(body: Body) => body;

/** Absent when the reply has none. */
export const payload = <Payload>(body: { payload?: Payload } | null) => body?.payload;

export interface PayloadItem<Payload> {
  id: string;
  /** Absent when there is nothing under this id. */
  payload?: Payload;
}

export const payloads = <Payload>(body: { payloads?: PayloadItem<Payload>[] } | null) => body?.payloads;

/** A reply with a code of its own: `RESPONSE_CODE_OK`, or why the call was turned down. */
export interface CodedReply<Data> {
  code: number;
  data?: Data;
}
