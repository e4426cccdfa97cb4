import { createStore, get, set } from 'idb-keyval';

const files = createStore('disk', 'files');
/** What storage refuses, as iPhones do in a private window and all phones when it is full: it lasts as long as the page. */
const unstored = new Map<string, Blob>();

/** A file is named by its path, "/caches/note.aac", or by its address, "file:///caches/note.aac". */
const pathOf = (file: string) => file.replace(/^file:\/\//, '');

export const isOnDisk = (address: string) => /^(file:\/\/)?\//.test(address);

export async function readFile(file: string): Promise<Blob | undefined> {
  return unstored.get(pathOf(file)) ?? get<Blob>(pathOf(file), files);
}

export async function writeFile(file: string, content: Blob): Promise<void> {
  const path = pathOf(file);
  try {
    await set(path, content, files);
    unstored.delete(path);
  } catch {
    unstored.set(path, content);
  }
}
