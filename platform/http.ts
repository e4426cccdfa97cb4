import { delay } from 'es-toolkit';

export interface HttpOptions {
  method: string;
  headers?: Record<string, string>;
  body?: string;
  /** In milliseconds, until the whole reply has been received. */
  timeout?: number;
  credentials?: 'include' | 'omit';
  /** Completes the request even if the page is closed. */
  keepalive?: boolean;
}

interface HttpReply {
  status: number;
  /** The server's time of the reply. Undefined if the server doesn't expose the header to pages. */
  date?: number;
  /** Rejects if the body isn't JSON. */
  json(): Promise<unknown>;
}

const NETWORK_FAILURE = 'Network request failed';
const TIMED_OUT = 'The request timed out';
/**
 * When a page ends, its requests fail a moment earlier, in ms. Callers must not see that, because they would store, for
 * example, that a message wasn't sent, and the next start wouldn't continue to send it.
 */
const LAST_MOMENT = 100;

/** Sends a request. Callers recognise a network failure by its error message. */
export async function request(address: string, options: HttpOptions): Promise<HttpReply> {
  const { method, body, timeout, credentials = 'include', keepalive } = options;
  const headers = new Headers(options.headers);
  // only the browser can set this header
  headers.delete('Accept-Encoding');
  const controller = new AbortController();
  const timer = timeout === undefined ? undefined : setTimeout(() => controller.abort(), timeout);
  try {
    const response = await fetch(address, { method, headers, body, credentials, keepalive, signal: controller.signal });
    const text = await response.text();
    const date = Date.parse(response.headers.get('Date') ?? '') || undefined;
    return { status: response.status, date, json: async () => JSON.parse(text) as unknown };
  } catch (cause) {
    if (controller.signal.aborted) throw new Error(TIMED_OUT, { cause });
    await delay(LAST_MOMENT);
    throw new Error(NETWORK_FAILURE, { cause });
  } finally {
    clearTimeout(timer);
  }
}
