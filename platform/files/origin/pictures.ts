/*
 * Removes metadata from JPEG, PNG and WebP pictures by walking through their segments or chunks
 * and keeping only the needed ranges. The results are lists of parts, mostly views of the input,
 * so the input must not change before they are used. If the EXIF data contains a rotation, it is
 * replaced by a minimal version from `writeOrientation`: in front of the other segments in a JPEG,
 * in its old place in the other formats.
 */
import { readOrientation, writeOrientation } from './orientation';

type Bytes = Uint8Array<ArrayBuffer>;

/**
 * Each byte becomes an argument of the call, so this suits only short ranges such as names.
 */
const textAt = (bytes: Uint8Array, start: number, end: number) => String.fromCharCode(...bytes.subarray(start, end));
const toBytes = (text: string): Bytes => Uint8Array.from(text, (letter) => letter.charCodeAt(0));
const number32 = (value: number, isLittle = false): Bytes => {
  const bytes = new Uint8Array(4);
  new DataView(bytes.buffer).setUint32(0, value, isLittle);
  return bytes;
};

const EXIF = 'Exif\0\0';

/** Colour information. All other segments of this type are metadata. */
const isNeededToDraw = (marker: number, name: string) =>
  marker === 0xe0 || name.startsWith('ICC_PROFILE') || name.startsWith('Adobe');

/** The position of the next marker after the image data. */
function findMarker(bytes: Uint8Array, start: number): number {
  // The search moves on by two bytes after `ff 00` and `ff d0` to `ff d7`, and stops at any other
  // pair.
  let at = bytes.indexOf(0xff, start);
  // zeros and restart markers belong to the image data
  while (at >= 0 && (bytes[at + 1] === 0 || (bytes[at + 1]! & 0xf8) === 0xd0)) at = bytes.indexOf(0xff, at + 2);
  return at < 0 ? bytes.length : at;
}

/** Cuts off everything after the picture, since phones append videos and more pictures with metadata of their own. */
export function cleanJpeg(bytes: Bytes): BlobPart[] {
  const kept: BlobPart[] = [];
  // Positions in `view` and `bytes` agree only if `bytes` starts at the beginning of its buffer.
  const view = new DataView(bytes.buffer);
  let orientation = 1;
  let at = 2;
  while (at + 4 <= bytes.length && bytes[at + 1] !== 0xd9) {
    const marker = bytes[at + 1]!;
    if (marker === 0xff) {
      // markers may follow any number of these
      at += 1;
      continue;
    }
    // The stored length includes its own two bytes but not the two of the marker.
    const end = at + 2 + view.getUint16(at + 2);
    const name = textAt(bytes, at + 4, at + 16);
    const isNote = marker === 0xfe || ((marker & 0xf0) === 0xe0 && !isNeededToDraw(marker, name));
    // Read before the segment is dropped. With several EXIF segments, the last one counts.
    if (isNote && name.startsWith(EXIF)) orientation = readOrientation(bytes.subarray(at + 4 + EXIF.length, end));
    // Image data has no stored length, so its end has to be searched for. A picture may contain
    // several such scans.
    const next = marker === 0xda ? findMarker(bytes, end) : end;
    if (!isNote) kept.push(bytes.subarray(at, next));
    at = next;
  }
  const notes = writeOrientation(orientation);
  // The notes have 26 bytes, so the length is 2 + 6 + 26 = 34 and fits into the lower byte.
  const segment = notes ? [new Uint8Array([0xff, 0xe1, 0, 2 + EXIF.length + notes.length]), toBytes(EXIF), notes] : [];
  // The loop never copies the end marker, so it is added here, also for a picture that was cut
  // short.
  return [bytes.subarray(0, 2), ...segment, ...kept, new Uint8Array([0xff, 0xd9])];
}

/** The checksum of a PNG chunk. */
function checkSum(bytes: Uint8Array): number {
  let sum = ~0;
  for (const byte of bytes) {
    sum ^= byte;
    for (let bit = 0; bit < 8; bit += 1) sum = sum & 1 ? (sum >>> 1) ^ 0xedb88320 : sum >>> 1;
  }
  // The shift by 0 turns the signed result of `~` into the unsigned number that is stored.
  return ~sum >>> 0;
}

const PNG_NOTES = ['tEXt', 'zTXt', 'iTXt', 'tIME'];

export function cleanPng(bytes: Bytes): BlobPart[] {
  const kept: BlobPart[] = [bytes.subarray(0, 8)];
  const view = new DataView(bytes.buffer);
  for (let at = 8; at + 12 <= bytes.length;) {
    const end = at + 12 + view.getUint32(at);
    const type = textAt(bytes, at + 4, at + 8);
    const notes = type === 'eXIf' ? writeOrientation(readOrientation(bytes.subarray(at + 8, end - 4))) : undefined;
    if (notes) {
      // The checksum covers type and content but not the length, so these two are joined first.
      const chunk = new Uint8Array([...toBytes(type), ...notes]);
      kept.push(number32(notes.length), chunk, number32(checkSum(chunk)));
    } else if (type !== 'eXIf' && !PNG_NOTES.includes(type)) {
      kept.push(bytes.subarray(at, end));
    }
    // Whatever follows the last chunk is left out.
    if (type === 'IEND') break;
    at = end;
  }
  return kept;
}

export function cleanWebp(bytes: Bytes): BlobPart[] {
  const kept: Bytes[] = [];
  const view = new DataView(bytes.buffer);
  for (let at = 12; at + 8 <= bytes.length;) {
    const size = view.getUint32(at + 4, true);
    // Odd sizes are followed by a filling byte: size 7 at position 12 ends at 28.
    const end = at + 8 + size + (size % 2);
    const type = textAt(bytes, at, at + 4);
    const notes = type === 'EXIF' ? writeOrientation(readOrientation(bytes.subarray(at + 8, at + 8 + size))) : undefined;
    if (notes) kept.push(toBytes(type), number32(notes.length, true), notes);
    else if (type !== 'EXIF' && type !== 'XMP ') kept.push(bytes.subarray(at, end));
    at = end;
  }
  // Starts at 4 for the letters `WEBP`, which the RIFF size includes, unlike the eight bytes
  // before them.
  const length = kept.reduce((sum, part) => sum + part.length, 4);
  return [toBytes('RIFF'), number32(length, true), toBytes('WEBP'), ...kept];
}
