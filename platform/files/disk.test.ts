// @vitest-environment node
import { IDBFactory, IDBObjectStore } from 'fake-indexeddb';
import { expect, test, vi } from 'vitest';
import { loadContent, storeContent } from './contents';
import { readFile, writeFile } from './disk';

test('keeps a file that can’t be stored until the page ends or a newer one is stored', async () => {
  vi.stubGlobal('indexedDB', {
    open() {
      throw new DOMException('Storage is blocked', 'SecurityError');
    },
  });
  // `open` throws, so both attempts of `writeFile` fail and the blob is held in memory. That is
  // why `toBe` finds the very same object.
  const note = new Blob(['note']);
  await writeFile('/caches/note.aac', note);
  expect(await readFile('file:///caches/note.aac')).toBe(note);

  vi.stubGlobal('indexedDB', new IDBFactory());
  // `readFile` looks in memory first, so the newer text appears only if a successful write also
  // drops the held copy.
  await writeFile('/caches/note.aac', new Blob(['newer']));
  expect(await (await readFile('file:///caches/note.aac'))!.text()).toBe('newer');
});

test('deletes unfinished files of an earlier page after a day, and keeps new ones', async () => {
  // 25 hours is past the limit of one day. Timers stay real because only `Date` is faked.
  vi.useFakeTimers({ now: Date.now() - 25 * 60 * 60 * 1000, toFake: ['Date'] });
  const files = ['/temporary/half.mp4', '/downloads/whole.mp4'];
  for (const file of files) await writeFile(file, 'video');
  const left = await storeContent(new Blob(['half']));
  vi.useRealTimers();
  // A fresh module hasn't swept yet; `sweep` runs once per page.
  vi.resetModules();
  const nextPage = await import('./disk');
  // This content has no file either, but it is recent, like that of a write in progress.
  const arriving = await storeContent(new Blob(['photo']));
  await nextPage.writeFile('/downloads/note.aac', 'note');
  // `writeFile` doesn't wait for the sweep that it starts, hence the polling.
  await vi.waitFor(async () => expect(await nextPage.fileExists(files[0]!)).toBe(false));
  expect(await nextPage.fileExists(files[1]!)).toBe(true);
  await vi.waitFor(async () => expect(await loadContent(left, '')).toBeUndefined());
  expect(await loadContent(arriving, '')).toBeDefined();
});

test('stores a file even if the connection to the database was lost while writing', async () => {
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(() => {
    throw new DOMException('The connection was lost', 'UnknownError');
  });
  await writeFile('/downloads/photo.jpg', 'photo');
  // Forgets files held in memory, so the read below proves that the second attempt stored the
  // photo.
  vi.resetModules();
  const nextPage = await import('./disk');
  expect(await (await nextPage.readFile('/downloads/photo.jpg'))!.text()).toBe('photo');
});
