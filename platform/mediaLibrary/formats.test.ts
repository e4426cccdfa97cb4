// @vitest-environment node
import { expect, test } from 'vitest';
import { findFormat } from './formats';

/**
 * The flag byte comes at offset 20, after five fields of four bytes each.
 */
const webp = (flags: string) => `RIFF\x24\0\0\0WEBPVP8X\x0a\0\0\0${flags}\0\0\0`;

// 0x1e includes the bit 0x02, so it counts as animated, but 0x10 doesn't.
test.each([
  ['a GIF', 'GIF89a', 'dynamic_image'],
  ['an animated WebP', webp('\x02'), 'dynamic_image'],
  ['an animated WebP with transparency and metadata', webp('\x1e'), 'dynamic_image'],
  ['a WebP with transparency', webp('\x10'), 'image'],
  ['a plain WebP', 'RIFF\x24\0\0\0WEBPVP8 ', 'image'],
])('%s', async (_, bytes, type) => {
  expect((await findFormat(new Blob([Buffer.from(bytes, 'latin1')])))?.type).toBe(type);
});
