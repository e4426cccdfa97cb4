import { deleteFile, fileExists, listFiles } from 'platform/files/disk';
import { IMAGE_CACHE_FOLDER_PATH, IMAGE_CACHE_SIZE } from 'zelto-app-base/model/appConstants';

interface CacheFolder {
  path: string;
  /** Size in bytes from which old files are deleted. */
  limitSize: number;
  /** Size to reduce the folder to; by default half of the limit. */
  reduceSize?: number;
}

/** Deletes the oldest files if the folder is too large. Returns their paths, or null if nothing had to be deleted. */
export async function cleanUpFiles({ path, limitSize, reduceSize }: CacheFolder): Promise<string[] | null> {
  const files = await listFiles(path);
  if (files.reduce((total, { size }) => total + size, 0) < limitSize) return null;
  const most = reduceSize || limitSize / 2;
  const deleted: string[] = [];
  let kept = 0;
  for (const file of files.sort((a, b) => b.modified - a.modified)) {
    if (kept + file.size <= most) {
      kept += file.size;
    } else {
      deleted.push(file.path);
      void deleteFile(file.path);
    }
  }
  return deleted.length ? deleted : null;
}

export async function cleanUpImages(): Promise<void> {
  await cleanUpFiles({ path: IMAGE_CACHE_FOLDER_PATH, limitSize: IMAGE_CACHE_SIZE });
}

export function checkFilePathExists(paths: readonly string[]): Promise<{ filePath: string; exist: boolean }[]> {
  return Promise.all(paths.map(async (filePath) => ({ filePath, exist: await fileExists(filePath) })));
}
