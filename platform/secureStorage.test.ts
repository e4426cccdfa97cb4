/*
 * Checks what secure storage keeps across pages, using a simulated IndexedDB and the Web Crypto of
 * Node. Each test starts with an empty database, and `openPage` loads the module anew, so only the
 * database carries over from one page to the next. Faults come from replaced globals or from spies
 * on the IndexedDB prototypes, and `readDisk` looks at the records without going through the
 * module.
 */
import { IDBFactory, IDBObjectStore } from 'fake-indexeddb';
import { createStore, values } from 'idb-keyval';
import { webcrypto } from 'node:crypto';
import { beforeEach, expect, test, vi } from 'vitest';

beforeEach(() => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  vi.stubGlobal('crypto', webcrypto);
  // Vitest runs a function returned by `beforeEach` after the test, so fake timers don't reach the
  // next one.
  return () => vi.useRealTimers();
});

/** Simulates a reloaded page, which has only what is stored on the phone. */
async function openPage() {
  // Without this, the import would return the module that is already loaded, with its `memory` and
  // its key.
  vi.resetModules();
  return (await import('./secureStorage')).secureStorage;
}

/**
 * Uses the same database and store names as the module. A text stored unencrypted would show up
 * here as a readable string.
 */
const readDisk = async () => JSON.stringify(await values(createStore('secure-storage', 'texts')));

test('keeps a text encrypted after the page has ended', async () => {
  await (await openPage()).set('token', 'lan.secret');
  expect(await readDisk()).not.toContain('secret');
  const next = await openPage();
  expect(await next.get('token')).toBe('lan.secret');
  await next.remove('token');
  expect(await (await openPage()).get('token')).toBeUndefined();
});

test('lets two pages that start together read each other’s texts', async () => {
  // Neither page has touched the database yet, so both can find no key and generate their own.
  // Unless both end up with the key stored first, neither could decrypt the other's text.
  const [one, other] = [await openPage(), await openPage()];
  await Promise.all([one.set('token', 'first'), other.set('passcode', '1234')]);
  expect(await Promise.all([one.get('passcode'), other.get('token')])).toEqual(['1234', 'first']);
});

test('runs operations in the order of the calls', async () => {
  const storage = await openPage();
  // Encrypting 300,000 characters takes longer than the calls below, which could overtake this one
  // without the queue.
  void storage.set('token', 'old'.repeat(100_000));
  void storage.remove('token');
  void storage.set('token', 'new');
  expect(await storage.get('token')).toBe('new');
});

test('without encryption, keeps a text only until the page ends and deletes the stored one', async () => {
  await (await openPage()).set('token', 'minh.secret');
  // Without `subtle`, `seal` throws, so `keep` holds the text in `memory` and deletes the stored
  // record. `getRandomValues` is bound because it fails on any other `this`.
  vi.stubGlobal('crypto', { getRandomValues: webcrypto.getRandomValues.bind(webcrypto) });
  const storage = await openPage();
  await storage.set('token', 'lan.secret');
  expect(await storage.get('token')).toBe('lan.secret');
  expect(await readDisk()).not.toContain('secret');
  vi.stubGlobal('crypto', webcrypto);
  expect(await (await openPage()).get('token')).toBeUndefined();

  // Encryption works again, so this write succeeds and drops the copy in `memory`. Both pages then
  // read from the database.
  await storage.set('token', 'lan.newer');
  expect([await storage.get('token'), await (await openPage()).get('token')]).toEqual(['lan.newer', 'lan.newer']);
});

test.each([
  ['is full', () => vi.spyOn(IDBObjectStore.prototype, 'put')],
  ['can’t be opened', () => vi.spyOn(IDBFactory.prototype, 'open')],
])('stores a text later if storage %s', async (_state, spyOnFault) => {
  // Other timers stay real, so that the simulated database can still finish its requests.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const fault = spyOnFault().mockImplementation(() => {
    throw new DOMException('No way', 'UnknownError');
  });
  const storage = await openPage();
  await storage.set('token', 'lan.secret');
  await storage.set('passcode', '1234');
  // May reject, but the passcode has left `memory` before that, so no retry can bring it back.
  await storage.remove('passcode').catch(() => undefined);
  // Enough for several retries 10 seconds apart, each of which fails and schedules the next.
  await vi.advanceTimersByTimeAsync(30_000);
  expect(await storage.get('token')).toBe('lan.secret');
  fault.mockRestore();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await storage.get('token')).toBe('lan.secret');
  const next = await openPage();
  expect([await next.get('token'), await next.get('passcode')]).toEqual(['lan.secret', undefined]);
});

test('waits at most ten seconds for a database that never opens', async () => {
  vi.useFakeTimers();
  // Nobody ever calls the handlers set on this object, so the request to open stays pending.
  vi.stubGlobal('indexedDB', { open: () => ({}) });
  const storage = await openPage();
  const read = () => storage.get('token').catch(() => 'failed');
  const firstRead = read();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await firstRead).toBe('failed');
  // `openedInTime` stays rejected, so this fails without another wait and the text goes to
  // `memory`.
  await storage.set('token', 'lan.secret');
  expect(await read()).toBe('lan.secret');
  await storage.remove('token').catch(() => undefined);
  expect(await read()).toBe('failed');
});

test('reads a text while storage is full, and makes room for a new one', async () => {
  await (await openPage()).set('token', 'lan.secret');
  const storage = await openPage();
  const put = vi.spyOn(IDBObjectStore.prototype, 'put');
  const isFull = () => {
    throw new DOMException('', 'QuotaExceededError');
  };
  put.mockImplementation(isFull);
  expect(await storage.get('token')).toBe('lan.secret');
  // Only the first write fails, so the next page finds the new text only if `set` tries again.
  put.mockReset().mockImplementationOnce(isFull);
  await storage.set('token', 'lan.newer');
  expect(await (await openPage()).get('token')).toBe('lan.newer');
});
