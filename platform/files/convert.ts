import { limitAsync } from 'es-toolkit';
import { imageSize } from 'platform/images/imageSize';
import { findFormat } from 'platform/mediaLibrary/formats';
import { Listeners, type Subscription } from 'platform/subscription';
import { addressOf, readFile, writeFile } from './disk';
import { drawJpeg } from './drawJpeg';
import { temporaryPath } from './transfer';
import { cutMovie } from './cutMovie';
import { inspectVideo, measureDuration } from './videos';

export interface ResizeOptions {
  maxWidth: number;
  maxHeight: number;
  /** From 0 to 100. */
  quality: number;
}

async function resize(address: string, options: ResizeOptions): Promise<{ path: string }> {
  const file = await readFile(address);
  if (!file) throw new Error(`There is no file ${address}`);
  if ((await findFormat(file))?.type === 'dynamic_image') throw new Error('A picture that moves would stand still');
  const { width, height } = await imageSize(addressOf(address));
  const scale = Math.min(1, options.maxWidth / width, options.maxHeight / height);
  const size = { width: Math.max(1, Math.round(width * scale)), height: Math.max(1, Math.round(height * scale)) };
  // phones silently refuse large canvases, so the picture is reduced before it is drawn
  const picture = await createImageBitmap(file, { resizeWidth: size.width, resizeHeight: size.height, resizeQuality: 'high' });
  const drawn = drawJpeg(picture, size, options.quality / 100);
  picture.close();
  const jpeg = await drawn;
  if (!jpeg) throw new Error(`${address} can't be drawn`);
  const path = temporaryPath('.jpg');
  await writeFile(path, jpeg);
  return { path };
}

/**
 * Creates an upright JPEG that fits the given size, in a temporary file. Rejects if the picture can't be read. Runs one
 * at a time, since a phone that decodes several photos at once runs out of memory.
 */
export const resizeImage = limitAsync(resize, 1);

export interface ExportedVideo {
  filePath: string;
  /** In milliseconds. Undefined if the browser can't play the video. */
  playableDuration?: number;
}

const exportListeners = new Listeners<[id: string, percent: number]>();

export const onExportProgress = (listener: (id: string, percent: number) => void): Subscription => exportListeners.add(listener);

/** A video is too long, and its format can't be cut. */
export class LongVideo extends Error {}

/** Returns the beginning of a video that is longer than `maxDuration`, in milliseconds. Others are returned as they are. */
export async function limitVideo(video: Blob, maxDuration: number): Promise<{ video: Blob; playableDuration?: number }> {
  const playableDuration = await inspectVideo(video, measureDuration);
  if (playableDuration !== undefined && playableDuration <= maxDuration) return { video, playableDuration };
  const cut = await cutMovie(video, maxDuration).catch((cause: unknown) => {
    // other phones may play what this browser can't
    if (playableDuration === undefined) return video;
    throw new LongVideo('This video is too long', { cause });
  });
  return { video: cut, playableDuration: cut === video ? playableDuration : await inspectVideo(cut, measureDuration) };
}

/**
 * Returns the video itself, or a temporary file with the beginning of one that is too long. Undefined if there is none.
 * Rejects with `LongVideo` if it can't be cut.
 */
export async function exportVideo(id: string, address: string, maxDuration: number): Promise<ExportedVideo | undefined> {
  const file = await readFile(address);
  if (!file) return undefined;
  const { video, playableDuration } = await limitVideo(file, maxDuration);
  const filePath = video === file ? address : temporaryPath('.mp4');
  if (video !== file) await writeFile(filePath, video);
  exportListeners.emit(id, 100);
  return { filePath, playableDuration };
}
