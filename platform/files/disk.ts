import { entries, get, promisifyRequest } from 'idb-keyval';
import { cachesFolder } from 'platform/device';
import { deleteContent, isFull, isUnreadable, loadContent, openDatabase, storeContent, sweepContents } from './contents';

/** Files that users have picked, taken or saved. They stay until they are deleted. */
export const downloadsFolder = '/downloads';

/** Files that their creator deletes after use. */
export const temporaryFolder = '/temporary';

const MEBIBYTE = 1024 * 1024;
/** Older temporary files, and contents without a file, are no longer in use. */
const DAY = 24 * 60 * 60 * 1000;
/** Maximum size of all caches on the disk, and of those that exist only in memory. */
const CACHES_BUDGET = 1024 * MEBIBYTE;
const MEMORY_BUDGET = 64 * MEBIBYTE;

interface FileFacts {
  /** In bytes. */
  size: number;
  /** When the file was last written, in milliseconds since the epoch. */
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
/** Files that can't be stored, as in private windows on iPhones or on a full disk. They exist until the page ends. */
const unstored = new Map<string, UnstoredFile>();

/** Files have a path such as "/caches/note.aac" or a URL such as "file:///caches/note.aac". */
const pathOf = (file: string) => file.replace(/^file:\/\//, '');
export const addressOf = (file: string) => `file://${pathOf(file)}`;

const isIn = (folder: string, path: string) => path.startsWith(`${pathOf(folder)}/`);

export const isOnDisk = (address: string) => /^(file:\/\/)?\//.test(address);

const findStored = (path: string) => get<StoredFile>(path, files).catch(() => undefined);

/** Adds, replaces or removes files in a single step, and deletes contents that are no longer used. */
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

/** The files in a folder and its subfolders. */
export async function listFiles(folder: string): Promise<FileEntry[]> {
  const stored = await entries<string, StoredFile>(files).catch(() => []);
  return listIn(folder, new Map<string, FileFacts>([...stored, ...unstored]));
}

/** In bytes. Undefined if the file doesn't exist. */
export async function getFileSize(file: string): Promise<number | undefined> {
  const path = pathOf(file);
  return (unstored.get(path) ?? (await findStored(path)))?.size;
}

export const fileExists = async (file: string): Promise<boolean> => (await getFileSize(file)) !== undefined;

/** Large files are read from the disk only when the blob is used. */
export async function readFile(file: string): Promise<Blob | undefined> {
  const path = pathOf(file);
  const held = unstored.get(path);
  if (held) return held.content;
  const stored = await findStored(path);
  return stored && loadContent(stored.content, stored.type);
}

/** Also returns true if there was no such file. */
export async function deleteFile(file: string): Promise<true> {
  unstored.delete(pathOf(file));
  await change(new Map([[pathOf(file), undefined]])).catch(() => undefined);
  return true;
}

/** Deletes the oldest files until the total size is within `budget`. The newest file always stays. */
async function trim(caches: FileEntry[], budget: number): Promise<void> {
  let total = 0;
  for (const [index, { path, size }] of caches.sort((a, b) => b.modified - a.modified).entries()) {
    total += size;
    if (index && total > budget) await deleteFile(path);
  }
}

/** Call this when writing has failed. If the disk is full, it deletes the older half of the caches. */
export async function makeRoom(error: unknown): Promise<void> {
  if (!isFull(error)) return;
  const caches = await listFiles(cachesFolder);
  await trim(caches, caches.reduce((total, { size }) => total + size, 0) / 2);
}

/** Writes again after a failure, since the disk may have room now, and iPhones sometimes lose the connection to a database. */
export async function writeTwice(write: () => Promise<void>): Promise<void> {
  try {
    await write();
  } catch (error) {
    await makeRoom(error);
    await write();
  }
}

/** Call this for every path with a new file. */
async function keepBudget(path: string): Promise<void> {
  if (isIn(cachesFolder, path)) await trim(await listFiles(cachesFolder), CACHES_BUDGET);
}

let isSwept = false;

/** Deletes unfinished files of earlier pages, once per page. */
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
 * Replaces a file in a single step. If the disk is full, the file exists until the page ends. Rejects only if the
 * content can't be read.
 */
export async function writeFile(file: string, text: Blob | string): Promise<void> {
  const path = pathOf(file);
  const content = typeof text === 'string' ? new Blob([text]) : text;
  try {
    await writeTwice(() => store(path, content));
  } catch (error) {
    if (isUnreadable(error)) throw error;
    unstored.set(path, { content, size: content.size, modified: Date.now() });
    await trim(listIn(cachesFolder, unstored), MEMORY_BUDGET);
  }
}

/** Moves a file, replacing any existing one. Returns whether there was a file to move. */
export async function moveFile(from: string, to: string): Promise<boolean> {
  const [source, target] = [pathOf(from), pathOf(to)];
  const held = unstored.get(source);
  const stored = held ? undefined : await findStored(source);
  if (stored) {
    await change(
      new Map([
        [target, stored],
        [source, undefined],
      ]),
    );
    unstored.delete(target);
    await keepBudget(target);
  } else if (held) {
    await writeFile(target, held.content);
    await deleteFile(source);
  }
  return Boolean(held ?? stored);
}
