export interface MediaFormat {
  /** The same types as for attachments. GIFs are `dynamic_image`. */
  type: 'image' | 'dynamic_image' | 'video';
  mimeType: string;
  extension: string;
}

const image = (extension: string, mimeType = `image/${extension}`): MediaFormat => ({ type: 'image', mimeType, extension });
const video = (extension: string, mimeType = `video/${extension}`): MediaFormat => ({ type: 'video', mimeType, extension });

/** All flag bytes of a WebP picture whose second bit, "animated", is set. */
const MOVING = '[\\x02\\x03\\x06\\x07\\x0a\\x0b\\x0e\\x0f\\x12\\x13\\x16\\x17\\x1a\\x1b\\x1e\\x1f"#&\'*+./2367:;>?]';

/** The first bytes of each format, one character per byte. The first match counts. */
const BEGINNINGS: readonly (readonly [RegExp, MediaFormat])[] = [
  [/^\xff\xd8\xff/, image('jpg', 'image/jpeg')],
  [/^\x89PNG/, image('png')],
  [/^GIF8/, { type: 'dynamic_image', mimeType: 'image/gif', extension: 'gif' }],
  [new RegExp(`^RIFF....WEBPVP8X....${MOVING}`, 's'), { type: 'dynamic_image', mimeType: 'image/webp', extension: 'webp' }],
  [/^RIFF....WEBP/s, image('webp')],
  [/^....ftyp.*avi[fs]/s, image('avif')],
  [/^....ftyp(?:he[ivx]|mif1|msf1)/s, image('heic')],
  [/^....ftypqt/s, video('mov', 'video/quicktime')],
  [/^....ftyp3g/s, video('3gp', 'video/3gpp')],
  [/^....ftyp/s, video('mp4')],
  [/^.E\xdf\xa3/s, video('webm')],
];

/** Enough for all of these patterns, in bytes. */
const BEGINNING_LENGTH = 40;

/**
 * Checks the content, since names and types from pickers may be missing or wrong. Undefined for unsupported formats.
 */
export async function findFormat(file: Blob): Promise<MediaFormat | undefined> {
  const bytes = new Uint8Array(await file.slice(0, BEGINNING_LENGTH).arrayBuffer());
  const text = String.fromCharCode(...bytes);
  return BEGINNINGS.find(([beginning]) => beginning.test(text))?.[1];
}
