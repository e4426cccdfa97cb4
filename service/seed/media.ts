/*
 * Reads the sample pictures and videos into memory when the module is loaded, and builds
 * attachments for the other seeds. `medium` and `pictures` take type, ratio and duration from the
 * loaded files, while the remaining builders rely on fixed fields and addresses. Because `medium`
 * looks codes up in the map, it can build attachments only for files in the folder.
 */
import { readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { MEDIA_TYPE_VIDEO } from 'zelto-app-base/model/domain';
import type { Attachment } from 'zelto-app-base/model/records';
import { OWN_ADDRESS } from '../endpoint';
import { mediaAddress } from '../media';
import { readFormat } from '../mediaFormat';
import type { Media } from '../records';

const folder = path.join(import.meta.dirname, '../media');

/** The files in the folder `media`, by name without extension. The preview picture of a video has the suffix "-bia". */
export const seededMedia = new Map(
  readdirSync(folder).map((file): [string, Media] => {
    // The extension is dropped, so of two files with the same base name, the one read later would
    // replace the other.
    const code = path.parse(file).name;
    const bytes = readFileSync(path.join(folder, file));
    const format = readFormat(bytes);
    const coverCode = format.mediaType === MEDIA_TYPE_VIDEO ? `${code}-bia` : undefined;
    return [code, { ...format, code, bytes, coverCode }];
  }),
);

/** The attachment as a client would send it after the upload. */
export function medium(code: string, order?: number): Attachment {
  // An unknown code throws here, which stops the seeding at once.
  const { mediaType, ratio, playableDuration, coverCode } = seededMedia.get(code)!;
  return {
    type: mediaType,
    mediaCode: code,
    provider: 'zelto',
    url: mediaAddress(code),
    coverUrl: coverCode && mediaAddress(coverCode),
    ratio,
    order,
    timeMs: playableDuration,
  };
}

/**
 * `map` passes the index as second argument, so the pictures get the orders 0, 1, 2 and so on.
 */
export const pictures = (...codes: string[]): Attachment[] => codes.map(medium);

export const link = (page: string): Attachment => ({ type: 'web', url: `${OWN_ADDRESS}/pages/${page}` });

export const youtube = (code: string): Attachment => ({
  type: MEDIA_TYPE_VIDEO,
  provider: 'youtube',
  url: `https://www.youtube.com/watch?v=${code}`,
});

export const gif = (number: number): Attachment => ({
  type: 'dynamic_image',
  url: `${OWN_ADDRESS}/gif/${number}.gif`,
  coverUrl: `${OWN_ADDRESS}/gif/${number}-still.gif`,
  ratio: 1,
});

export const sticker = (album: string, name: string): Attachment => ({
  type: 'sticker',
  url: `${OWN_ADDRESS}/sticker/${album}/${name}`,
  ratio: 1,
});
