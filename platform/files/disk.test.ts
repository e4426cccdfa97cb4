// @vitest-environment node
import { IDBFactory } from 'fake-indexeddb';
import { expect, test, vi } from 'vitest';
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
