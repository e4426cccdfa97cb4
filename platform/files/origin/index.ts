import { findFormat } from 'platform/mediaLibrary/formats';
import { cleanHeic } from './heic';
import { cleanMovie } from './movies';
import { cleanJpeg, cleanPng, cleanWebp } from './pictures';

const PICTURES: Partial<Record<string, (bytes: Uint8Array<ArrayBuffer>) => BlobPart[]>> = {
  'image/jpeg': cleanJpeg,
  'image/png': cleanPng,
  'image/webp': cleanWebp,
  'image/heic': cleanHeic,
  'image/avif': cleanHeic,
};

const MOVIES = ['video/mp4', 'video/quicktime', 'video/3gpp'];

/**
 * Removes the phone's metadata from a picture or video, such as place, time and model, since everyone who receives the
 * file could read it. The rotation is kept. Other files are returned unchanged.
 */
export async function withoutOrigin(file: Blob): Promise<Blob> {
  const { mimeType = '' } = (await findFormat(file)) ?? {};
  const clean = PICTURES[mimeType];
  if (clean) return new Blob(clean(new Uint8Array(await file.arrayBuffer())), { type: file.type });
  return MOVIES.includes(mimeType) ? new Blob(await cleanMovie(file), { type: file.type }) : file;
}
