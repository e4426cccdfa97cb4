import { createStore, get, set } from 'idb-keyval';

const files = createStore('disk', 'files');

/** A file is named by its path, "/caches/note.aac", or by its address, "file:///caches/note.aac". */
const pathOf = (file: string) => file.replace(/^file:\/\//, '');

export const isOnDisk = (address: string) => /^(file:\/\/)?\//.test(address);

export function readFile(file: string): Promise<Blob | undefined> {
  return get<Blob>(pathOf(file), files);
}

export function writeFile(file: string, content: Blob): Promise<void> {
  return set(pathOf(file), content, files);
}
