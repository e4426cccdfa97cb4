/*
 * Covers the way from a media item to the path of its copy, the download that fills this path, and
 * the choice between copy and address for players. The copies live in a file system that the tests
 * write to directly. The module under test keeps its entries and network state between calls, so
 * the last test loads it anew.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { listFiles, sha1, writeFile } from 'platform/files';
import type { Service } from 'service/service';
import { newService } from '../../e2e/service';
import { downloadToCache, getCachedFile, type MediaItem } from './fileCache';

const IMAGES = '/caches/zelto/images';
const VIDEOS = '/caches/zelto/videos';
const BOAT = 'https://cdn.vn/boat';

const copies: [string, MediaItem, string | null][] = [
  ['a video', { url: ` ${BOAT} `, type: 'video' }, `${VIDEOS}/${sha1(BOAT)}.mp4`],
  ['a video in another format', { url: BOAT, type: 'video', mimeType: 'video/3GP' }, `${VIDEOS}/${sha1(BOAT)}.3gp`],
  ['a picture with an id', { id: 'boat', url: BOAT, type: 'dynamic_image' }, `${IMAGES}/${sha1('boat')}.gif`],
  ['a picture', { url: `${BOAT}.png` }, `${IMAGES}/${sha1(`${BOAT}.png`)}.jpg`],
  ['an animated picture', { url: `${BOAT}.GIF` }, `${IMAGES}/${sha1(`${BOAT}.GIF`)}.gif`],
  ['a file that is already a copy', { url: `file://${IMAGES}/boat.jpg`, type: 'video' }, `${IMAGES}/boat.jpg`],
  ['a type that contains a path', { url: BOAT, type: 'video', mimeType: '../../note' }, `${VIDEOS}/${sha1(BOAT)}.mp4`],
  ['a path outside the cache', { url: `${IMAGES}/../../note.aac` }, null],
  ['a sound', { url: BOAT, type: 'audio' }, null],
];

test.each(copies)('finds the copy of %s', async (_name, item, path) => {
  // The file outside the cache exists under both spellings, so a null for it comes from the check
  // of the path and not from a missing file.
  for (const file of [path, '/caches/note.aac', `${IMAGES}/../../note.aac`]) if (file) await writeFile(file, 'copy');
  expect(await getCachedFile(item)).toBe(path);
});

let service: Service;
beforeAll(async () => {
  service = await newService();
});
afterEach(() => service.reset());

test('a copy is downloaded only once, and returned only when it is complete', async () => {
  const boat: MediaItem = { url: `${service.url}/media/get/thuyen`, type: 'video' };
  const path = `${VIDEOS}/${sha1(boat.url!)}.mp4`;
  const [failed, replaced, latest, late] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()];
  service.fault({ path: '/media/get/thuyen', status: 500 });
  await downloadToCache(boat, failed);
  expect([await getCachedFile(boat), await listFiles('/temporary')]).toEqual([null, []]);

  service.fault({ path: '/media/get/thuyen', delayMs: 300 });
  const copying = downloadToCache(boat, replaced);
  // The first call has stored its callback before it waits for the file system. The second call
  // then overwrites it, joins the same download and returns early, so only `latest` hears of the
  // result.
  await Promise.resolve();
  await downloadToCache(boat, latest);
  expect(await getCachedFile(boat)).toBeNull();
  await copying;
  expect(await getCachedFile(boat)).toBe(path);
  // The copy exists now, so `late` is called at once, without another download.
  await downloadToCache(boat, late);
  const calls = [failed, replaced, latest, late].map(({ mock }) => mock.calls);
  expect(calls).toEqual([[], [], [[path]], [[path]]]);
});

test('players use large copies until the phone is on Wi-Fi', async () => {
  // The network state is read when the module loads, so a fresh copy must be imported after the
  // fake connection is set.
  vi.resetModules();
  const { phoneTest } = await import('platform/phoneTest');
  phoneTest!.network = { connection: { type: 'other', connected: true } };
  const { getPlayableFile } = await import('./fileCache');
  const files = await import('platform/files');
  const find = async (size: number) => {
    await files.writeFile(`${VIDEOS}/boat.mp4`, 'x'.repeat(size));
    return getPlayableFile({ url: `${VIDEOS}/boat.mp4`, type: 'video' });
  };
  // The limit is 200 * 1024 = 204,800 bytes, and a copy must be larger than that.
  expect([await find(204_800), await find(204_801)]).toEqual([null, `${VIDEOS}/boat.mp4`]);
  // Going back to another network changes nothing: one moment on Wi-Fi ends the use of copies.
  for (const type of ['wifi', 'other'] as const) phoneTest!.network.change!({ type, connected: true });
  expect(await find(204_801)).toBeNull();
});
