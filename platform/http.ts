export interface HttpOptions {
  method: string;
  headers?: Record<string, string>;
  body?: string;
  /** In milliseconds, for the whole exchange with the reply's body. */
  timeout?: number;
  credentials?: 'include' | 'omit';
  /** Arrives also when the page closes meanwhile. */
  keepalive?: boolean;
}

export interface HttpReply {
  status: number;
  /** When the other side made it, by its own clock. Missing where it doesn't show that to pages. */
  date?: number;
  /** The body; rejects when it isn't JSON. */
  json(): Promise<unknown>;
}

const NETWORK_FAILURE = 'Network request failed';
const TIMED_OUT = 'The request timed out';

/** Sends one request. Callers tell a network failure from everything else by its message. */
export async function request(address: string, options: HttpOptions): Promise<HttpReply> {
  const { method, body, timeout, credentials = 'include', keepalive } = options;
  const headers = new Headers(options.headers);
  // The browser alone decides how a reply may be packed.
  headers.delete('Accept-Encoding');
  const controller = new AbortController();
  const timer = timeout === undefined ? undefined : setTimeout(() => controller.abort(), timeout);
  try {
    const response = await fetch(address, { method, headers, body, credentials, keepalive, signal: controller.signal });
    const text = await response.text();
    const date = Date.parse(response.headers.get('Date') ?? '') || undefined;
    return { status: response.status, date, json: async () => JSON.parse(text) as unknown };
  } catch (cause) {
    throw new Error(controller.signal.aborted ? TIMED_OUT : NETWORK_FAILURE, { cause });
  } finally {
    clearTimeout(timer);
  }
}
