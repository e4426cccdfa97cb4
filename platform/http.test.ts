/*
 * Tests `request` against a real local server, so that broken connections and slow replies come
 * from the network and not from a mock. Each test sets `answer` before it posts, and the server
 * calls whatever is set at that moment.
 */
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { request } from './http';

let answer: (response: ServerResponse) => void;
const server = createServer((_request, response) => answer(response));
let address: string;

beforeEach(async () => {
  // Port 0 lets the system choose a free one, which is read afterwards.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
});
afterEach(() => {
  // The timeout test leaves a reply unfinished, and its connection would keep the server from
  // closing.
  server.closeAllConnections();
  server.close();
});

const post = (timeout?: number) => request(address, { method: 'POST', body: '{}', timeout });

test('returns the status and the JSON of any reply', async () => {
  answer = (response) => response.writeHead(403).end('{"error": "Forbidden"}');
  const reply = await post(1000);
  expect([reply.status, await reply.json()]).toEqual([403, { error: 'Forbidden' }]);
});

test('rejects a reply without JSON only when its body is read', async () => {
  answer = (response) => response.end('<html>');
  const reply = await post();
  expect(reply.status).toBe(200);
  await expect(reply.json()).rejects.toThrow(SyntaxError);
});

test('distinguishes a lost connection from a timeout, also in the middle of the body', async () => {
  answer = (response) => response.destroy();
  await expect(post(1000)).rejects.toThrow(/^Network request failed$/);
  answer = (response) => {
    response.writeHead(200, { 'Content-Length': '100' });
    // Destroyed only after the first byte is written, while 99 of the promised 100 are still due.
    response.write('{', () => response.destroy());
  };
  await expect(post(1000)).rejects.toThrow(/^Network request failed$/);
  // The reply is never ended. `post` itself rejects, so the timeout also covers the body.
  answer = (response) => response.writeHead(200).write('{');
  await expect(post(100)).rejects.toThrow(/^The request timed out$/);
});
