/*
 * Tests how views share downloaded pictures, with a fake fetch, fake timers and numbered object
 * URLs. The shared pictures outlive a single test, so each test releases its views and the cleanup
 * lets the remaining timers run.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { findPicture, holdPicture } from './heldPictures';

const ADDRESS = 'https://service/avatar';
const HEADERS = { 'X-ACCESS-TOKEN': 'token' };
const fetched = vi.fn<typeof fetch>();

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('fetch', fetched);
  // Creates a new response for each call, since a body can be read only once.
  fetched.mockReset().mockImplementation(async () => new Response('picture'));
  let pictures = 0;
  URL.createObjectURL = () => `blob:${++pictures}`;
  URL.revokeObjectURL = vi.fn();
});
afterEach(() => {
  // Frees pictures that are still being kept, which the next test would otherwise find under the
  // same key. This has to happen before the real timers return.
  vi.runAllTimers();
  vi.useRealTimers();
});

test('loads a picture once for all its views, and frees it some time after the last view is removed', async () => {
  const first = holdPicture(ADDRESS, HEADERS);
  // The copied headers show that equal contents are enough to share a picture.
  const second = holdPicture(ADDRESS, { ...HEADERS });
  expect(await first.address).toBe(await second.address);
  expect(fetched).toHaveBeenCalledExactlyOnceWith(ADDRESS, expect.objectContaining({ headers: HEADERS }));

  first.release();
  second.release();
  vi.advanceTimersByTime(5000);
  // Comes back within the 10 seconds for which an unused picture is kept, and so cancels its
  // removal.
  const third = holdPicture(ADDRESS, HEADERS);
  vi.advanceTimersByTime(60_000);
  expect(findPicture(ADDRESS, HEADERS)).toBe(await first.address);

  third.release();
  vi.advanceTimersByTime(60_000);
  expect(URL.revokeObjectURL).toHaveBeenCalledExactlyOnceWith(await first.address);
  expect(findPicture(ADDRESS, HEADERS)).toBeUndefined();
});

test('loads the picture again for other headers', async () => {
  const own = holdPicture(ADDRESS, HEADERS);
  const other = holdPicture(ADDRESS, { 'X-ACCESS-TOKEN': 'other' });
  expect(await own.address).not.toBe(await other.address);
  own.release();
  other.release();
});

test('reports a failure to every view, and tries again for the next one', async () => {
  fetched.mockResolvedValueOnce(new Response('', { status: 404 }));
  const views = [holdPicture(ADDRESS, HEADERS), holdPicture(ADDRESS, HEADERS)];
  // Both views wait for the same promise. Its failure removes the entry, so the next view starts a
  // new request.
  for (const view of views) await expect(view.address).rejects.toThrow('404');
  const next = holdPicture(ADDRESS, HEADERS);
  await expect(next.address).resolves.toContain('blob:');
  // The failed views are released while a newer picture has the same key; freeing them must not
  // remove that one.
  for (const view of [...views, next]) view.release();
});

test('aborts the request if the view is removed first, and frees a picture that arrives nevertheless', async () => {
  fetched.mockImplementation(
    (_address, options) =>
      new Promise((_resolve, reject) => {
        options!.signal!.addEventListener('abort', () => reject(new Error('aborted')));
      }),
  );
  const view = holdPicture(ADDRESS, HEADERS);
  view.release();
  // A picture that hasn't loaded is given up without the 10 seconds of waiting, and that aborts
  // the request.
  vi.runAllTimers();
  await expect(view.address).rejects.toThrow('aborted');

  // This fetch ignores the abort signal. Its picture arrives when the entry is already gone, so
  // the object URL has to be revoked on arrival.
  fetched.mockResolvedValue(new Response('picture'));
  const late = holdPicture(ADDRESS, HEADERS);
  late.release();
  vi.runAllTimers();
  expect(URL.revokeObjectURL).toHaveBeenCalledExactlyOnceWith(await late.address);
});
