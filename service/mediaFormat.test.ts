// @vitest-environment node
import { readFileSync } from 'node:fs';
import path from 'node:path';
import { expect, test } from 'vitest';
import { readFormat } from './mediaFormat';

const seeded = (file: string) => readFileSync(path.join(import.meta.dirname, 'media', file));

/** The same video as if recorded with an upright phone. */
function turn(video: Buffer): Buffer {
  // Copies the bytes, so the buffer passed in stays unchanged.
  const turned = Buffer.from(video);
  const header = turned.indexOf('tkhd');
  // The box size stands before its type and includes those 8 bytes. For a size of 92 the content
  // has 84 bytes, and the matrix begins 44 before its end, at 40. A zero there is what `readMpeg4`
  // takes for a rotation.
  turned.writeInt32BE(0, header + 4 + turned.readUInt32BE(header - 4) - 8 - 44);
  return turned;
}

/**
 * The EXIF entry 0x0112 has the value 6, and the frame is 300 wide (012c) and 200 high (00c8), so
 * the expected ratio is 200 / 300.
 */
const TURNED_JPEG = `ffd8 ffe1001e 457869660000 4d4d002a00000008 0001 011200030000000100060000
  ffc00011 08 00c8 012c 03012200021101031101`;
/**
 * The sizes are stored minus one: 299 and 199, packed into 14 bits each.
 */
const WEBP = `52494646 24000000 57454250 5650384c 18000000 2f2bc13100 07`;
const MOVING_WEBP = `52494646 24000000 57454250 56503858 0a000000 12000000 2b0100 c70000`;
/**
 * The width takes two bytes (0140 = 320) and the height one (b4 = 180), which covers both forms of
 * the pattern.
 */
const WEBM = `1a45dfa3 00000000 565f565038 b0820140 ba81b4`;

const VIDEO = { mediaType: 'video', mimeType: 'video/mp4', playableDuration: 6000 };

/**
 * The spaces must go, since hex decoding stops at the first other character.
 */
const fromHex = (text: string) => Buffer.from(text.replace(/\s/g, ''), 'hex');

test.each([
  ['a picture', seeded('hoi-an.jpg'), { mediaType: 'image', mimeType: 'image/jpeg', ratio: 626 / 800 }],
  ['a rotated picture', fromHex(TURNED_JPEG), { mediaType: 'image', mimeType: 'image/jpeg', ratio: 200 / 300 }],
  ['a WebP picture', fromHex(WEBP), { mediaType: 'image', mimeType: 'image/webp', ratio: 300 / 200 }],
  ['an animated WebP picture', fromHex(MOVING_WEBP), { mediaType: 'dynamic_image', mimeType: 'image/webp', ratio: 300 / 200 }],
  ['a video', seeded('thuyen.mp4'), { ...VIDEO, ratio: 16 / 9 }],
  ['a rotated video', turn(seeded('thuyen.mp4')), { ...VIDEO, ratio: 9 / 16 }],
  ['a browser’s recording', fromHex(WEBM), { mediaType: 'video', mimeType: 'video/webm', ratio: 320 / 180 }],
  ['a voice note', seeded('loi-nhan.m4a'), { mediaType: 'audio', mimeType: 'audio/mp4', playableDuration: 5778 }],
  ['an incomplete picture', seeded('meo.jpg').subarray(0, 30), { mediaType: 'image', mimeType: 'application/octet-stream' }],
])('reads the format of %s', (_name, bytes, format) => {
  expect(readFormat(bytes)).toEqual(format);
});
