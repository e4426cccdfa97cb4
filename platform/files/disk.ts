import { entries, get, promisifyRequest } from 'idb-keyval';
import { cachesFolder } from 'platform/device';
import { deleteContent, isFull, isUnreadable, loadContent, openDatabase, storeContent, sweepContents } from './contents';

/** What people picked, took or saved stays until it is deleted. */
export const downloadsFolder = '/downloads';

/** What is deleted after its use, by whoever made it. */
export const temporaryFolder = '/temporary';

const MEBIBYTE = 1024 * 1024;
/** By then whoever wrote a temporary file, or a content that no file has yet, has ended. */
const DAY = 24 * 60 * 60 * 1000;
/** What all caches together may take on the disk, and what those may that only the page's memory holds. */
const CACHES_BUDGET = 1024 * MEBIBYTE;
const MEMORY_BUDGET = 64 * MEBIBYTE;

interface FileFacts {
  /** In bytes. */
  size: number;
  /** When it was last written, in milliseconds since the epoch. */
  modified: number;
}

export interface FileEntry extends FileFacts {
  path: string;
}

interface StoredFile extends FileFacts {
  type: string;
  /** The name of its content. */
  content: string;
}

interface UnstoredFile extends FileFacts {
  content: Blob;
}

const files = openDatabase('files');
/** What storage refuses, as iPhones do in a private window and all phones when it is full: it lasts as long as the page. */
const unstored = new Map<string, UnstoredFile>();

/** A file is named by its path, "/caches/note.aac", or by its address, "file:///caches/note.aac". */
const pathOf = (file: string) => file.replace(/^file:\/\//, '');
export const addressOf = (file: string) => `file://${pathOf(file)}`;

const isIn = (folder: string, path: string) => path.startsWith(`${pathOf(folder)}/`);

export const isOnDisk = (address: string) => /^(file:\/\/)?\//.test(address);

const findStored = (path: string) => get<StoredFile>(path, files).catch(() => undefined);

/** Puts files under their paths, or removes what is there, all in one step. Contents that no file has any more go too. */
async function change(changes: ReadonlyMap<string, StoredFile | undefined>): Promise<void> {
  const replaced = await files('readwrite', async (records) => {
    const before: (StoredFile | undefined)[] = [];
    for (const [path, file] of changes) {
      before.push(await promisifyRequest(records.get(path)));
      if (file) records.put(file, path);
      else records.delete(path);
    }
    await promisifyRequest(records.transaction);
    return before;
  });
  const kept = new Set(Array.from(changes.values(), (file) => file?.content));
  await Promise.all(replaced.map((file) => file && !kept.has(file.content) && deleteContent(file.content)));
}

const listIn = (folder: string, all: Iterable<[string, FileFacts]>): FileEntry[] =>
  Array.from(all, ([path, { size, modified }]) => ({ path, size, modified })).filter(({ path }) => isIn(folder, path));

/** The files in a folder and in those below it. */
export async function listFiles(folder: string): Promise<FileEntry[]> {
  const stored = await entries<string, StoredFile>(files).catch(() => []);
  return listIn(folder, new Map<string, FileFacts>([...stored, ...unstored]));
}

/** In bytes; nothing when there is no such file. */
export async function getFileSize(file: string): Promise<number | undefined> {
  const path = pathOf(file);
  return (unstored.get(path) ?? (await findStored(path)))?.size;
}

export const fileExists = async (file: string): Promise<boolean> => (await getFileSize(file)) !== undefined;

/** A large file is read from the disk only as the blob is used. */
export async function readFile(file: string): Promise<Blob | undefined> {
  const path = pathOf(file);
  const held = unstored.get(path);
  if (held) return held.content;
  const stored = await findStored(path);
  return stored && loadContent(stored.content, stored.type);
}

/** Answers true, also when there was no such file. */
export async function deleteFile(file: string): Promise<true> {
  unstored.delete(pathOf(file));
  await change(new Map([[pathOf(file), undefined]])).catch(() => undefined);
  return true;
}

/** Deletes the oldest until the others take no more than `budget`. The newest stays in any case. */
async function trim(caches: FileEntry[], budget: number): Promise<void> {
  let total = 0;
  for (const [index, { path, size }] of caches.sort((a, b) => b.modified - a.modified).entries()) {
    total += size;
    if (index && total > budget) await deleteFile(path);
  }
}

/** For whatever finds no room. */
export async function clearHalfOfCaches(): Promise<void> {
  const caches = await listFiles(cachesFolder);
  await trim(caches, caches.reduce((total, { size }) => total + size, 0) / 2);
}

/** To be called for every path that has got a new file. */
async function keepBudget(path: string): Promise<void> {
  if (isIn(cachesFolder, path)) await trim(await listFiles(cachesFolder), CACHES_BUDGET);
}

let isSwept = false;

/** Deletes, once a page, what earlier pages have left that ended in the middle of something. */
async function sweep(): Promise<void> {
  if (isSwept) return;
  isSwept = true;
  const latest = Date.now() - DAY;
  for (const { path, modified } of await listFiles(temporaryFolder)) if (modified < latest) await deleteFile(path);
  const stored = await entries<string, StoredFile>(files);
  await sweepContents(new Set(stored.map(([, { content }]) => content)), latest);
}

async function store(path: string, content: Blob): Promise<void> {
  const { size, type } = content;
  await change(new Map([[path, { size, type, modified: Date.now(), content: await storeContent(content) }]]));
  unstored.delete(path);
  await keepBudget(path);
  void sweep().catch(() => undefined);
}

/**
 * Replaces a file in one step. A full disk is no failure: the file then lasts as long as the page. It fails only when the
 * content itself can't be read.
 */
export async function writeFile(file: string, text: Blob | string): Promise<void> {
  const path = pathOf(file);
  const content = typeof text === 'string' ? new Blob([text]) : text;
  try {
    await store(path, content).catch(async (error: unknown) => {
      if (isUnreadable(error)) throw error;
      if (isFull(error)) await clearHalfOfCaches();
      // iPhones drop the connection to a database; the next call opens a new one
      await store(path, content);
    });
  } catch (error) {
    if (isUnreadable(error)) throw error;
    unstored.set(path, { content, size: content.size, modified: Date.now() });
    await trim(listIn(cachesFolder, unstored), MEMORY_BUDGET);
  }
}

/** Gives a file another path, in place of what was there; answers whether there was a file to move. */
export async function moveFile(from: string, to: string): Promise<boolean> {
  const [source, target] = [pathOf(from), pathOf(to)];
  const held = unstored.get(source);
  const stored = held ? undefined : await findStored(source);
  if (stored) {
    await change(new Map([[target, stored], [source, undefined]]));
    unstored.delete(target);
    await keepBudget(target);
  } else if (held) {
    await writeFile(target, held.content);
    await deleteFile(source);
  }
  return Boolean(held ?? stored);
}
