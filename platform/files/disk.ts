import { createStore, del, entries, get, set } from 'idb-keyval';

/** A file in this folder or below it may go when the disk is full, the oldest first. */
export const cachesFolder = '/caches';
/** What people picked, took or saved stays until it is deleted. */
export const downloadsFolder = '/downloads';

export interface FileEntry {
  path: string;
  /** In bytes. */
  size: number;
  /** When it was last written, in milliseconds since the epoch. */
  modified: number;
}

interface StoredFile {
  content: Blob;
  modified: number;
}

const files = createStore('files', 'files');
/** What storage refuses, as iPhones do in a private window and all phones when it is full: it lasts as long as the page. */
const unstored = new Map<string, StoredFile>();

/** A file is named by its path, "/caches/note.aac", or by its address, "file:///caches/note.aac". */
const pathOf = (file: string) => file.replace(/^file:\/\//, '');

export const isOnDisk = (address: string) => /^(file:\/\/)?\//.test(address);

const find = async (path: string) => unstored.get(path) ?? get<StoredFile>(path, files).catch(() => undefined);

/** The files in a folder and in those below it. */
export async function listFiles(folder: string): Promise<FileEntry[]> {
  const stored = await entries<string, StoredFile>(files).catch(() => []);
  const all = new Map([...stored, ...unstored]);
  const isInside = (path: string) => path.startsWith(`${pathOf(folder)}/`);
  return Array.from(all, ([path, { content, modified }]) => ({ path, size: content.size, modified })).filter(
    ({ path }) => isInside(path),
  );
}

/** In bytes; nothing when there is no such file. */
export async function getFileSize(file: string): Promise<number | undefined> {
  return (await find(pathOf(file)))?.content.size;
}

export async function fileExists(file: string): Promise<boolean> {
  return (await getFileSize(file)) !== undefined;
}

/** The blob refers to the disk: large files are read as they are used. */
export async function readFile(file: string): Promise<Blob | undefined> {
  return (await find(pathOf(file)))?.content;
}

/** Replaces the file in one step. A full disk is no failure: the file then lasts as long as the page. */
export async function writeFile(file: string, content: Blob | string): Promise<void> {
  const path = pathOf(file);
  const written = { content: typeof content === 'string' ? new Blob([content]) : content, modified: Date.now() };
  try {
    await set(path, written, files);
    unstored.delete(path);
  } catch {
    unstored.set(path, written);
  }
}

/** Answers true, also when there was no such file. */
export async function deleteFile(file: string): Promise<true> {
  unstored.delete(pathOf(file));
  await del(pathOf(file), files).catch(() => undefined);
  return true;
}

/** Gives a file another path, in place of what was there; answers whether there was a file to move. */
export async function moveFile(from: string, to: string): Promise<boolean> {
  const content = await readFile(from);
  if (!content) return false;
  await writeFile(to, content);
  return deleteFile(from);
}
