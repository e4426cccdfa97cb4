/*
 * Checks how `onLine` and the optional connection type become one connection, and which events
 * announce it. The module reads `navigator.connection` while it loads, so each case stubs
 * `navigator` first and then imports a fresh copy.
 */
import { expect, test, vi } from 'vitest';
import type { Connection } from './network';

test.each<[{ onLine: boolean; type?: string }, Connection]>([
  [{ onLine: true }, { type: 'wifi', connected: true }],
  [
    { onLine: true, type: 'unknown' },
    { type: 'wifi', connected: true },
  ],
  [
    { onLine: true, type: 'cellular' },
    { type: 'other', connected: true },
  ],
  [
    { onLine: true, type: 'wimax' },
    { type: 'wimax', connected: true },
  ],
  [
    { onLine: true, type: 'none' },
    { type: 'other', connected: false },
  ],
  [
    { onLine: false, type: 'wifi' },
    { type: 'other', connected: false },
  ],
])('maps the browser’s data %o to the connection %o', async ({ onLine, type }, expected) => {
  const information = Object.assign(new EventTarget(), { type });
  vi.stubGlobal('navigator', { onLine, connection: type === undefined ? undefined : information });
  vi.resetModules();
  const { connection, onConnection } = await import('./network');
  expect(await connection()).toEqual(expected);
  const listener = vi.fn();
  onConnection(listener);
  // The event only triggers a new reading. The stubbed `onLine` hasn't changed, so even `offline`
  // announces the expected connection.
  window.dispatchEvent(new Event('offline'));
  expect(listener).toHaveBeenCalledExactlyOnceWith(expected);
  // a phone that leaves its Wi-Fi can still be online
  information.dispatchEvent(new Event('change'));
  // Without a type there was no `connection` object to listen to, so the count stays at 1.
  expect(listener).toHaveBeenCalledTimes(type === undefined ? 1 : 2);
});
