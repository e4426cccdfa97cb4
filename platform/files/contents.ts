// Stores the contents of files, each under a unique name: in the browser's own file system, which reads them only when
// they are used, or in a database if there is no file system.
import { createStore, del, get, keys, set, type UseStore } from 'idb-keyval';
import { randomText } from 'platform/randomText';
import type { ContentToWrite } from './contentWriter';

const FOLDER = 'files';

/** If databases aren't available, the returned function rejects instead of this one throwing. */
export function openDatabase(name: string): UseStore {
  const database = createStore(name, name);
  return async (mode, use) => database(mode, use);
}

/** Stores bytes, since iPhones lose blobs in a database. */
const database = openDatabase('contents');

/** Undefined in pages without encryption and in some private windows. */
async function openFolder(): Promise<FileSystemDirectoryHandle | undefined> {
  try {
    const root = await navigator.storage.getDirectory();
    return await root.getDirectoryHandle(FOLDER, { create: true });
  } catch {
    return undefined;
  }
}

function writeToFolder(name: string, content: Blob): Promise<void> {
  const worker = new Worker(new URL('./contentWriter.ts', import.meta.url), { type: 'module' });
  return new Promise<void>((resolve, reject) => {
    worker.onmessage = ({ data: failure }: MessageEvent<string>) =>
      failure ? reject(new DOMException(`The file can't be written: ${failure}`, failure)) : resolve();
    worker.onerror = () => reject(new Error("The file can't be written: the worker doesn't run"));
    worker.postMessage({ folder: FOLDER, name, content } satisfies ContentToWrite);
  }).finally(() => worker.terminate());
}

const isAnyOf =
  (...names: string[]) =>
  (error: unknown) =>
    names.includes((error as Error).name);

export const isFull = isAnyOf('QuotaExceededError');
/** Files from a picker may have been changed or deleted before they are read. */
export const isUnreadable = isAnyOf('NotReadableError', 'NotFoundError');

/** Returns the name under which the content is stored. */
export async function storeContent(content: Blob): Promise<string> {
  const name = `${Date.now()}-${randomText()}`;
  try {
    if (!(await openFolder())) throw new Error('There is no file system');
    await writeToFolder(name, content);
  } catch (error) {
    if (isFull(error) || isUnreadable(error)) throw error;
    await set(name, await content.arrayBuffer(), database);
  }
  return name;
}

export async function loadContent(name: string, type: string): Promise<Blob | undefined> {
  const folder = await openFolder();
  try {
    const file = await (await folder!.getFileHandle(name)).getFile();
    return file.slice(0, file.size, type);
  } catch {
    const bytes = await get<ArrayBuffer>(name, database);
    return bytes && new Blob([bytes], { type });
  }
}

export async function deleteContent(name: string): Promise<void> {
  const folder = await openFolder();
  await Promise.allSettled([folder?.removeEntry(name), del(name, database)]);
}

/** Deletes contents that belong to no file. Those newer than `latest` stay, since they may still be in use. */
export async function sweepContents(known: ReadonlySet<string>, latest: number): Promise<void> {
  const names = await keys<string>(database).catch((): string[] => []);
  for await (const name of (await openFolder())?.keys() ?? []) names.push(name);
  const isLeft = (name: string) => !known.has(name) && Number.parseInt(name, 10) < latest;
  await Promise.all(names.filter(isLeft).map(deleteContent));
}
