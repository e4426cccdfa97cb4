// Browsers give a page access only to photos that the user picks. The library stores these, so that they can be offered
// again.
import { groupBy, sortBy, sumBy } from 'es-toolkit';
import { deleteFile, downloadsFolder, fileExists, listFiles, readFile, sha1, writeFile, type FileEntry } from 'platform/files';
import { limitVideo, LongVideo } from 'platform/files/convert';
import { addressOf } from 'platform/files/disk';
import { inspectVideo, measureDuration, takeStill } from 'platform/files/videos';
import { imageSize } from 'platform/images/imageSize';
import { changes } from './changes';
import { findFormat, type MediaFormat } from './formats';

/** A picture or video of the library. */
export interface LibraryItem {
  id: string;
  /** Identifies the content: the same if a file is picked twice. */
  sku: string;
  type: MediaFormat['type'];
  mimeType: string;
  /** A file on the phone. */
  url: string;
  /** A picture for display: the item itself, or a frame of the video. */
  uri: string;
  /** Only for videos. */
  coverUrl?: string;
  /** Size of the upright picture in pixels. Undefined if the browser can't show it. */
  width?: number;
  height?: number;
  ratio?: number;
  /** Only for videos, in milliseconds. */
  playableDuration?: number;
  /** In milliseconds since the epoch. */
  creationDate: number;
}

const FOLDER = `${downloadsFolder}/picked`;
const MEBIBYTE = 1024 * 1024;
/**
 * Maximum size of the library in bytes. The newest items stay regardless of their size, since they may be about to be
 * sent.
 */
const BUDGET = 512 * MEBIBYTE;
const LEAST_KEPT = 10;

const STILL_WIDTH = 640;

/** The file names of an item start with its id. This file is written last. */
const recordPath = (id: string) => `${FOLDER}/${id}.json`;

async function find(id: string): Promise<LibraryItem | undefined> {
  const record = await readFile(recordPath(id));
  const item = record && (JSON.parse(await record.text()) as LibraryItem);
  return item && (await fileExists(item.url)) ? item : undefined;
}

/** By id, newest first. */
async function listItems(): Promise<[id: string, files: FileEntry[]][]> {
  const byId = groupBy(await listFiles(FOLDER), ({ path }) => path.slice(FOLDER.length + 1).split('.')[0]!);
  return sortBy(Object.entries(byId), [([, files]) => -Math.max(...files.map(({ modified }) => modified))]);
}

/** The latest picked or taken items first. */
export async function newest(count: number): Promise<LibraryItem[]> {
  const items = await listItems();
  const found = await Promise.all(items.slice(0, count).map(([id]) => find(id)));
  return found.filter((item) => item !== undefined);
}

async function trim(picked: number): Promise<void> {
  const kept = Math.max(LEAST_KEPT, picked);
  let total = 0;
  for (const [index, [, files]] of (await listItems()).entries()) {
    total += sumBy(files, ({ size }) => size);
    if (index >= kept && total > BUDGET) await Promise.all(files.map(({ path }) => deleteFile(path)));
  }
}

type Details = Pick<LibraryItem, 'coverUrl' | 'width' | 'height' | 'playableDuration'>;

async function inspect(id: string, url: string, { type }: MediaFormat): Promise<Details | undefined> {
  if (type !== 'video') return imageSize(url).catch(() => undefined);
  // some browsers can't show a frame of a video before it plays, so only the known values are used then
  let details: Details | undefined;
  await inspectVideo((await readFile(url))!, async (video) => {
    const { videoWidth: width, videoHeight: height } = video;
    details = { width, height, playableDuration: await measureDuration(video) };
    const still = await takeStill(video, STILL_WIDTH);
    if (!still) return;
    const coverUrl = addressOf(`${FOLDER}/${id}.still.jpg`);
    await writeFile(coverUrl, still);
    details = { ...details, coverUrl };
  });
  return details;
}

/** Formats that every browser can show. */
const SHOWN_EVERYWHERE: readonly string[] = ['image/jpeg', 'image/png', 'image/gif', 'image/webp'];

async function copy(id: string, file: File, creationDate: number, maxDuration: number): Promise<LibraryItem | undefined> {
  const format = await findFormat(file);
  if (!format) return undefined;
  const { type, mimeType, extension } = format;
  const url = addressOf(`${FOLDER}/${id}.${extension}`);
  const content = type === 'video' ? (await limitVideo(file, maxDuration)).video : file;
  await writeFile(url, content.slice(0, content.size, mimeType));
  const details = await inspect(id, url, format);
  if (!details && SHOWN_EVERYWHERE.includes(mimeType)) {
    // the file is damaged
    await deleteFile(url);
    return undefined;
  }
  const ratio = details?.width && details.height ? details.width / details.height : undefined;
  return { id, sku: id, type, mimeType, url, uri: details?.coverUrl ?? url, ...details, ratio, creationDate };
}

/** In bytes. */
const COMPARED_LENGTH = 32 * 1024;

/** Returns the same id for the same content, since the name and date of a file may change each time it is picked. */
async function identify(file: Blob): Promise<string> {
  const ends = new Blob([file.slice(0, COMPARED_LENGTH), file.slice(-COMPARED_LENGTH)]);
  return sha1(`${file.size} ${new TextDecoder('latin1').decode(await ends.arrayBuffer())}`);
}

/** Undefined if the file is damaged or neither a picture nor a video. Rejects if it can't be read any more. */
async function keepOne(file: File, creationDate: number, maxDuration: number): Promise<LibraryItem | undefined> {
  const id = await identify(file);
  const item = (await find(id)) ?? (await copy(id, file, creationDate, maxDuration));
  if (item) await writeFile(recordPath(id), JSON.stringify(item));
  return item;
}

export interface KeepChoices {
  /** By default the date of the file. */
  creationDate?: number;
  /** In milliseconds. Of longer videos, only the beginning is copied. */
  maxDuration?: number;
}

/**
 * Copies files into the library, since phones give access to picked files only for a short time. Copies one at a time,
 * since videos are large. Returns unreadable files, and long videos that can't be cut, separately.
 */
export async function keep(files: readonly File[], { creationDate, maxDuration = Infinity }: KeepChoices = {}) {
  const items: LibraryItem[] = [];
  const unreadable: File[] = [];
  const tooLong: File[] = [];
  for (const file of files) {
    try {
      const item = await keepOne(file, creationDate ?? file.lastModified, maxDuration);
      if (item) items.push(item);
      else unreadable.push(file);
    } catch (error) {
      (error instanceof LongVideo ? tooLong : unreadable).push(file);
    }
  }
  await trim(items.length);
  changes.emit();
  return { items, unreadable, tooLong };
}
