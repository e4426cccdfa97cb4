/*
 * Detects the format of a file from its first bytes and reads its shape and length from the
 * headers, without decoding any content. `readFormat` is the entry: it lets `read` choose a parser
 * by signature, and the parsers read at fixed offsets without checking bounds. They rely on
 * `readFormat` to catch the RangeError that a truncated file causes.
 */
import type { MediaType } from 'zelto-app-base/model/domain';
import type { Media } from './records';

type Format = Pick<Media, 'mediaType' | 'mimeType' | 'ratio' | 'playableDuration'>;

const image = (mimeType: string, width: number, height: number, mediaType: MediaType = 'image'): Format => ({
  mediaType,
  mimeType,
  ratio: width / height,
});

/** Phones store pictures as seen by the sensor, and put the rotation into the EXIF data. */
function isTurned(exif: Buffer): boolean {
  const littleEndian = exif.toString('latin1', 0, 2) === 'II';
  const read16 = (at: number) => (littleEndian ? exif.readUInt16LE(at) : exif.readUInt16BE(at));
  // Offsets count from the start of this buffer, so it must begin at the byte order mark. In
  // big-endian data with the directory at 8, the count is at 8 and the first 12-byte entry at 10.
  const directory = littleEndian ? exif.readUInt32LE(4) : exif.readUInt32BE(4);
  for (let entry = 0; entry < read16(directory); entry += 1) {
    const at = directory + 2 + 12 * entry;
    // Orientations 5 to 8 swap width and height; 2 to 4 only mirror the picture or turn it upside
    // down.
    if (read16(at) === 0x0112) return read16(at + 8) >= 5;
  }
  return false;
}

function readJpeg(bytes: Buffer): Format | undefined {
  let turned = false;
  // Starts behind the two-byte signature. A segment's length includes its own two bytes but not
  // the marker, so a length of 30 at position 2 leads to 34.
  for (let at = 2; at < bytes.length; at += 2 + bytes.readUInt16BE(at + 2)) {
    const marker = bytes[at + 1]!;
    if (marker === 0xe1 && bytes.toString('latin1', at + 4, at + 8) === 'Exif') {
      turned = isTurned(bytes.subarray(at + 10, at + 2 + bytes.readUInt16BE(at + 2)));
    }
    // Markers c0 to cf start a frame and hold its size, except these three, which have other uses.
    const holdsSize = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);
    if (holdsSize) {
      const [height, width] = [bytes.readUInt16BE(at + 5), bytes.readUInt16BE(at + 7)];
      return turned ? image('image/jpeg', height, width) : image('image/jpeg', width, height);
    }
  }
  return undefined;
}

function readWebp(bytes: Buffer): Format {
  const kind = bytes.toString('latin1', 12, 16);
  if (kind === 'VP8X') {
    // This flag marks an animation. The sizes below are stored minus one, in three bytes each.
    const moves = (bytes[20]! & 2) > 0;
    const [width, height] = [1 + bytes.readUIntLE(24, 3), 1 + bytes.readUIntLE(27, 3)];
    return image('image/webp', width, height, moves ? 'dynamic_image' : 'image');
  }
  if (kind === 'VP8L') {
    const bits = bytes.readUInt32LE(21);
    return image('image/webp', 1 + (bits & 0x3fff), 1 + ((bits >> 14) & 0x3fff));
  }
  // Only 14 bits belong to the size; the upper two hold a scaling hint.
  return image('image/webp', bytes.readUInt16LE(26) & 0x3fff, bytes.readUInt16LE(28) & 0x3fff);
}

/** The contents of all MPEG-4 boxes at the given path of box types. */
function* boxes(bytes: Buffer, [type, ...inner]: string[]): Generator<Buffer> {
  for (let at = 0; at + 8 <= bytes.length;) {
    const isLong = bytes.readUInt32BE(at) === 1;
    // A size of 1 means that the real one follows in 64 bits, and 0 means that the box reaches to
    // the end of the data.
    const size = isLong ? Number(bytes.readBigUInt64BE(at + 8)) : bytes.readUInt32BE(at) || bytes.length - at;
    // A box can't be smaller than its header. Without this check, a damaged size could keep the
    // loop in place.
    if (size < 8) return;
    if (bytes.toString('latin1', at + 4, at + 8) === type) {
      const content = bytes.subarray(at + (isLong ? 16 : 8), at + size);
      if (inner.length) yield* boxes(content, inner);
      else yield content;
    }
    at += size;
  }
}

function readMpeg4(bytes: Buffer): Format {
  const [header] = boxes(bytes, ['moov', 'mvhd']);
  // The first byte is the version. Any but 0 is read with 64-bit times, which move the later
  // fields. A scale of 600 and a length of 3600 give 6000 ms.
  const [scale, length] = header?.[0]
    ? [header.readUInt32BE(20), Number(header.readBigUInt64BE(24))]
    : [header?.readUInt32BE(12), header?.readUInt32BE(16)];
  const playableDuration = scale && length ? Math.round((1000 * length) / scale) : undefined;
  for (const track of boxes(bytes, ['moov', 'trak', 'tkhd'])) {
    // Counting from the end works for both versions, since only earlier fields differ in length.
    // Both numbers are fixed-point with the same factor, which cancels out in the ratio.
    const [width, height] = [track.readUInt32BE(track.length - 8), track.readUInt32BE(track.length - 4)];
    // the first number of the matrix is 0 if the video is rotated by 90 degrees
    const turned = track.readInt32BE(track.length - 44) === 0;
    const ratio = turned ? height / width : width / height;
    // Sound tracks have no size and are skipped. If no track has one, the file counts as audio.
    if (width && height) return { mediaType: 'video', mimeType: 'video/mp4', ratio, playableDuration };
  }
  return { mediaType: 'audio', mimeType: 'audio/mp4', playableDuration };
}

/**
 * The format of browser recordings. The video track contains width and height in sequence, each with one or two bytes.
 */
function readWebm(bytes: Buffer): Format {
  const head = bytes.toString('latin1', 0, 4096);
  const mediaType = head.includes('V_') ? 'video' : 'audio';
  // In latin1 each byte is one character, so the pattern can match bytes; the flag `s` lets the
  // dot match a line feed byte too. Two of the four groups stay undefined and are filtered out
  // below.
  const size = /\xb0(?:\x81(.)|\x82(..))\xba(?:\x81(.)|\x82(..))/s.exec(head)?.slice(1);
  const numbers = size?.filter(Boolean).map((text) => Buffer.from(text, 'latin1').readUIntBE(0, text.length));
  const [width, height] = numbers ?? [];
  return { mediaType, mimeType: `${mediaType}/webm`, ratio: width && height ? width / height : undefined };
}

function read(bytes: Buffer): Format | undefined {
  const starts = (text: string, at = 0) => bytes.toString('latin1', at, at + text.length) === text;
  if (starts('\xff\xd8')) return readJpeg(bytes);
  if (starts('\x89PNG')) return image('image/png', bytes.readUInt32BE(16), bytes.readUInt32BE(20));
  if (starts('GIF8')) return image('image/gif', bytes.readUInt16LE(6), bytes.readUInt16LE(8), 'dynamic_image');
  if (starts('RIFF') && starts('WEBP', 8)) return readWebp(bytes);
  if (starts('RIFF') && starts('WAVE', 8)) return { mediaType: 'audio', mimeType: 'audio/wav' };
  if (starts('ftypavif', 4)) return { mediaType: 'image', mimeType: 'image/avif' };
  if (starts('ftypheic', 4)) return { mediaType: 'image', mimeType: 'image/heic' };
  // This must come after AVIF and HEIC, which begin with the same box type and would otherwise be
  // read as MPEG-4.
  if (starts('ftyp', 4)) return readMpeg4(bytes);
  if (starts('\x1a\x45\xdf\xa3')) return readWebm(bytes);
  if (starts('OggS')) return { mediaType: 'audio', mimeType: 'audio/ogg' };
  if (starts('ID3') || starts('\xff\xfb')) return { mediaType: 'audio', mimeType: 'audio/mpeg' };
  return undefined;
}

/** Type, aspect ratio and length, read from the file itself. Unknown files are stored as plain bytes. */
export function readFormat(bytes: Uint8Array): Format {
  try {
    // A view of the same memory, not a copy. The offset matters because the array may be a part of
    // a larger buffer.
    const format = read(Buffer.from(bytes.buffer, bytes.byteOffset, bytes.length));
    if (format) return format;
  } catch (error) {
    if (!(error instanceof RangeError)) throw error;
  }
  return { mediaType: 'image', mimeType: 'application/octet-stream' };
}
