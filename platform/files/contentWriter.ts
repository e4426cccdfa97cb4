// A worker that copies one file into the browser's own file system. Only workers can write there on every phone, and
// the page stays responsive even if the file is large.

/** Missing in the type definitions for pages. */
interface SyncAccessHandle {
  write(bytes: ArrayBuffer, options: { at: number }): void;
  flush(): void | Promise<void>;
  close(): void | Promise<void>;
}

type WritableFile = FileSystemFileHandle & { createSyncAccessHandle(): Promise<SyncAccessHandle> };

export interface ContentToWrite {
  folder: string;
  name: string;
  content: Blob;
}

/** In bytes. Only one piece is in memory at a time. */
const PIECE_SIZE = 4 * 1024 * 1024;

async function copy(content: Blob, file: SyncAccessHandle): Promise<void> {
  for (let at = 0; at < content.size; at += PIECE_SIZE) {
    file.write(await content.slice(at, at + PIECE_SIZE).arrayBuffer(), { at });
  }
  await file.flush();
}

async function write({ folder, name, content }: ContentToWrite): Promise<void> {
  const root = await navigator.storage.getDirectory();
  const directory = await root.getDirectoryHandle(folder, { create: true });
  const handle = (await directory.getFileHandle(name, { create: true })) as WritableFile;
  try {
    const file = await handle.createSyncAccessHandle();
    try {
      await copy(content, file);
    } finally {
      await file.close();
    }
    // on a full disk, Chromium truncates the file without an error
    const { size } = await handle.getFile();
    if (size < content.size) throw new DOMException('The disk is full', 'QuotaExceededError');
  } catch (error) {
    await directory.removeEntry(name);
    throw error;
  }
}

/** Replies with the name of the error, or with an empty string. */
onmessage = async ({ data }: MessageEvent<ContentToWrite>) => {
  try {
    await write(data);
    postMessage('');
  } catch (error) {
    postMessage((error as Error).name);
  }
};
