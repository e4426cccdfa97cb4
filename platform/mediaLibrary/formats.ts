export interface MediaFormat {
  /** In the words of attachments: a GIF is a picture that moves. */
  type: 'image' | 'dynamic_image' | 'video';
  mimeType: string;
  extension: string;
}

const image = (extension: string, mimeType = `image/${extension}`): MediaFormat => ({ type: 'image', mimeType, extension });
const video = (extension: string, mimeType = `video/${extension}`): MediaFormat => ({ type: 'video', mimeType, extension });

/** The flags of a WebP picture, of which the second bit says that it moves. */
const MOVING =
  '[\\x02\\x03\\x06\\x07\\x0a\\x0b\\x0e\\x0f\\x12\\x13\\x16\\x17\\x1a\\x1b\\x1e\\x1f"#&\'*+./2367:;>?]';

/** How files begin, one character a byte. The first that fits counts. */
const BEGINNINGS: readonly (readonly [RegExp, MediaFormat])[] = [
  [/^\xff\xd8\xff/, image('jpg', 'image/jpeg')],
  [/^\x89PNG/, image('png')],
  [/^GIF8/, { type: 'dynamic_image', mimeType: 'image/gif', extension: 'gif' }],
  [
    new RegExp(`^RIFF....WEBPVP8X....${MOVING}`, 's'),
    { type: 'dynamic_image', mimeType: 'image/webp', extension: 'webp' },
  ],
  [/^RIFF....WEBP/s, image('webp')],
  [/^....ftyp.*avi[fs]/s, image('avif')],
  [/^....ftyp(?:he[ivx]|mif1|msf1)/s, image('heic')],
  [/^....ftypqt/s, video('mov', 'video/quicktime')],
  [/^....ftyp3g/s, video('3gp', 'video/3gpp')],
  [/^....ftyp/s, video('mp4')],
  [/^.E\xdf\xa3/s, video('webm')],
];

/** All that a beginning may reach. */
const BEGINNING_LENGTH = 40;

/** Goes by the bytes, since pickers leave out names and types or give wrong ones. Nothing for what phones don't take. */
export async function findFormat(file: Blob): Promise<MediaFormat | undefined> {
  const bytes = new Uint8Array(await file.slice(0, BEGINNING_LENGTH).arrayBuffer());
  const text = String.fromCharCode(...bytes);
  return BEGINNINGS.find(([beginning]) => beginning.test(text))?.[1];
}
