// Copies of media on the phone's disk, one file an address. Players, image views and the application share them.
import { deleteFile, download, fileExists, getFileSize, moveFile, sha1 } from 'platform/files';
import { connection, onConnection, type Connection } from 'platform/network';
import { unformalizeLocalFileUri } from 'zelto-app-base/model/addresses';
import {
  IMAGE_CACHE_FOLDER_PATH,
  NETWORK_STATE_WIFI,
  NETWORK_STATE_WIMAX,
  VIDEO_CACHE_FOLDER_PATH,
} from 'zelto-app-base/model/appConstants';
import {
  MEDIA_TYPE_GIF,
  MEDIA_TYPE_IMAGE,
  MEDIA_TYPE_STICKER,
  MEDIA_TYPE_VIDEO,
  type MediaType,
} from 'zelto-app-base/model/domain';
import { isBlank, isHttpLink } from 'zelto-app-base/model/text';

/** Everything here may come from other people's posts. */
export interface MediaItem {
  /** Names the file in place of the address. */
  id?: string | null;
  url?: string | null;
  /** A picture when it is left out. */
  type?: MediaType | null;
  /** "mp4" or "video/mp4": the file's ending. */
  mimeType?: string | null;
}

interface MediaCacheEntry {
  readonly hashCode: string;
  downloading: boolean;
  callback?: (path: string) => void;
}

const entries = new Map<string, MediaCacheEntry>();

const addressOf = ({ url }: MediaItem) => url?.trim() ?? '';

function entryOf(item: MediaItem): MediaCacheEntry {
  const key = item.id || addressOf(item);
  const entry = entries.get(key) ?? { hashCode: sha1(key), downloading: false };
  entries.set(key, entry);
  return entry;
}

const FOLDERS: Partial<Record<MediaType, string>> = {
  [MEDIA_TYPE_IMAGE]: IMAGE_CACHE_FOLDER_PATH,
  [MEDIA_TYPE_GIF]: IMAGE_CACHE_FOLDER_PATH,
  [MEDIA_TYPE_STICKER]: IMAGE_CACHE_FOLDER_PATH,
  [MEDIA_TYPE_VIDEO]: VIDEO_CACHE_FOLDER_PATH,
};

function extensionOf(type: MediaType, address: string, mimeType: MediaItem['mimeType']): string {
  const given = /^(?:[^/]*\/)?([a-z\d]+)$/i.exec(mimeType ?? '')?.[1];
  if (given) return given.toLowerCase();
  if (type === MEDIA_TYPE_VIDEO) return 'mp4';
  return type !== MEDIA_TYPE_IMAGE || /\.(?:gif|GIF)$/.test(address) ? 'gif' : 'jpg';
}

/** An address inside the cache is its own file. One that leads out of its folder again is none. */
function findOwnPath(address: string): string | undefined {
  const path = unformalizeLocalFileUri(address);
  const isInside = [IMAGE_CACHE_FOLDER_PATH, VIDEO_CACHE_FOLDER_PATH].some((folder) => path.startsWith(`${folder}/`));
  return isInside && !/\/\.{0,2}(?:\/|$)/.test(path) ? path : undefined;
}

/** Where the copy lies or would lie. Sounds and web pages have none. */
function getCacheFilePath(item: MediaItem): string | undefined {
  const address = addressOf(item);
  const type = item.type ?? MEDIA_TYPE_IMAGE;
  const folder = FOLDERS[type];
  return (
    findOwnPath(address) ??
    (folder && `${folder}/${entryOf(item).hashCode}.${extensionOf(type, address, item.mimeType)}`)
  );
}

async function findCopy(item: MediaItem, minSize: number): Promise<string | null> {
  const path = getCacheFilePath(item);
  if (!path || entryOf(item).downloading) return null;
  const size = await getFileSize(path);
  return size !== undefined && size >= minSize ? path : null;
}

/** The path of the copy, once it is complete. */
export const getCachedFile = (item: MediaItem): Promise<string | null> => findCopy(item, 0);

/** Copies cost no mobile data: they are worth the look only while there has been no Wi-Fi since the app started. */
let isDataSaved = true;

function watchConnection({ type }: Connection): void {
  if (type === NETWORK_STATE_WIFI || type === NETWORK_STATE_WIMAX) isDataSaved = false;
}

void connection().then(watchConnection);
onConnection(watchConnection);

/** In bytes: what is no larger loads at once anyway. */
const CACHED_FILE_MIN_SIZE = 200 * 1024;

/** The path of the copy that a player takes in place of the address. */
export async function getPlayableFile(item: MediaItem): Promise<string | null> {
  return isDataSaved ? findCopy(item, CACHED_FILE_MIN_SIZE + 1) : null;
}

async function fetchCopy(address: string, path: string): Promise<boolean> {
  const copy = await download(address.replace(/^www\./i, 'https://$&'));
  if (!copy) return false;
  const isMoved = await moveFile(copy, path).catch(() => false);
  if (!isMoved) await deleteFile(copy);
  return isMoved;
}

/** Copies what a web address leads to, once. Of the callbacks that wait for a copy only the latest is called, if it succeeds. */
export async function downloadToCache(item: MediaItem, callback?: (path: string) => void): Promise<void> {
  const address = addressOf(item);
  const path = getCacheFilePath(item);
  if (!path || !isHttpLink(address)) return;
  const entry = entryOf(item);
  if (callback) entry.callback = callback;
  if (entry.downloading) return;
  const isThere = await fileExists(path);
  if (entry.downloading) return;
  if (isThere) {
    if (entry.callback === callback) entry.callback = undefined;
    callback?.(path);
    return;
  }
  entry.downloading = true;
  const isCopied = await fetchCopy(address, path);
  entry.downloading = false;
  const waiting = entry.callback;
  entry.callback = undefined;
  if (isCopied) waiting?.(path);
}

/** Deletes a copy that turned out to be no good. */
export async function clearCache(path: string): Promise<boolean> {
  if (isBlank(path)) throw { code: 'FILE_NOT_FOUND' };
  return deleteFile(path);
}
