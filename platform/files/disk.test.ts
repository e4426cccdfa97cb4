// @vitest-environment node
import { IDBFactory, IDBObjectStore } from 'fake-indexeddb';
import { expect, test, vi } from 'vitest';
import { loadContent, storeContent } from './contents';
import { readFile, writeFile } from './disk';

test('a file that storage refuses can be read as long as the page lives, or until a newer one is stored', async () => {
  vi.stubGlobal('indexedDB', {
    open() {
      throw new DOMException('Storage is blocked', 'SecurityError');
    },
  });
  const note = new Blob(['note']);
  await writeFile('/caches/note.aac', note);
  expect(await readFile('file:///caches/note.aac')).toBe(note);

  vi.stubGlobal('indexedDB', new IDBFactory());
  await writeFile('/caches/note.aac', new Blob(['newer']));
  expect(await (await readFile('file:///caches/note.aac'))!.text()).toBe('newer');
});

test('what a page left when it ended in the middle of something is gone a day later, and what comes in meanwhile stays', async () => {
  vi.useFakeTimers({ now: Date.now() - 25 * 60 * 60 * 1000, toFake: ['Date'] });
  const files = ['/temporary/half.mp4', '/downloads/whole.mp4'];
  for (const file of files) await writeFile(file, 'video');
  const left = await storeContent(new Blob(['half']));
  vi.useRealTimers();
  vi.resetModules();
  const nextPage = await import('./disk');
  const arriving = await storeContent(new Blob(['photo']));
  await nextPage.writeFile('/downloads/note.aac', 'note');
  await vi.waitFor(async () => expect(await nextPage.fileExists(files[0]!)).toBe(false));
  expect(await nextPage.fileExists(files[1]!)).toBe(true);
  await vi.waitFor(async () => expect(await loadContent(left, '')).toBeUndefined());
  expect(await loadContent(arriving, '')).toBeDefined();
});

test('a file outlives the page though the connection to the disk was lost as it was written', async () => {
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(() => {
    throw new DOMException('The connection was lost', 'UnknownError');
  });
  await writeFile('/downloads/photo.jpg', 'photo');
  vi.resetModules();
  const nextPage = await import('./disk');
  expect(await (await nextPage.readFile('/downloads/photo.jpg'))!.text()).toBe('photo');
});
