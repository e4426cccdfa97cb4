// Copies of media on the phone, one file for each address. Shared by players, image views and the app.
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

/** All fields may come from other people's posts. */
export interface MediaItem {
  /** Used for the file name instead of the address. */
  id?: string | null;
  url?: string | null;
  /** Undefined means a picture. */
  type?: MediaType | null;
  /** Determines the file extension, for example "mp4" or "video/mp4". */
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

/** Returns the path if the address is itself a file in the cache. Rejects paths that lead out of the cache folder. */
function findOwnPath(address: string): string | undefined {
  const path = unformalizeLocalFileUri(address);
  const isInside = [IMAGE_CACHE_FOLDER_PATH, VIDEO_CACHE_FOLDER_PATH].some((folder) => path.startsWith(`${folder}/`));
  return isInside && !/\/\.{0,2}(?:\/|$)/.test(path) ? path : undefined;
}

/** Path of the copy, whether it exists or not. Audio and web pages have none. */
function getCacheFilePath(item: MediaItem): string | undefined {
  const address = addressOf(item);
  const type = item.type ?? MEDIA_TYPE_IMAGE;
  const folder = FOLDERS[type];
  return findOwnPath(address) ?? (folder && `${folder}/${entryOf(item).hashCode}.${extensionOf(type, address, item.mimeType)}`);
}

async function findCopy(item: MediaItem, minSize: number): Promise<string | null> {
  const path = getCacheFilePath(item);
  if (!path || entryOf(item).downloading) return null;
  const size = await getFileSize(path);
  return size !== undefined && size >= minSize ? path : null;
}

/** The path of the copy if it is complete. */
export const getCachedFile = (item: MediaItem): Promise<string | null> => findCopy(item, 0);

/** Copies save mobile data, so players look for them only until the phone was on Wi-Fi once. */
let isDataSaved = true;

function watchConnection({ type }: Connection): void {
  if (type === NETWORK_STATE_WIFI || type === NETWORK_STATE_WIMAX) isDataSaved = false;
}

void connection().then(watchConnection);
onConnection(watchConnection);

/** In bytes. Smaller files load quickly enough without a copy. */
const CACHED_FILE_MIN_SIZE = 200 * 1024;

/** The path of the copy that a player should use instead of the address. */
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

/**
 * Downloads a file once. If several calls wait for the same copy, only the last callback is called, and only on
 * success.
 */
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

/** Deletes a copy that turned out to be broken. */
export async function clearCache(path: string): Promise<boolean> {
  if (isBlank(path)) throw { code: 'FILE_NOT_FOUND' };
  return deleteFile(path);
}
