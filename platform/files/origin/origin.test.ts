// @vitest-environment node
import { readFileSync } from 'node:fs';
import { readFormat } from 'service/mediaFormat';
import { expect, test } from 'vitest';
import { withoutOrigin } from '.';

/**
 * The path is resolved against this module's URL, so it doesn't depend on the folder in which the
 * tests are started.
 */
const read = (file: string) => readFileSync(new URL(`../../../service/media/${file}`, import.meta.url));
/**
 * One byte per character. UTF-8 would turn `\x89` and `\xa9` into two bytes each and spoil the PNG
 * signature and the box name.
 */
const latin = (text: string) => Buffer.from(text, 'latin1');
/**
 * Big-endian. A smaller `size` drops the upper shifts: `number(300, 2)` uses only 8 and 0 and
 * gives the bytes 1 and 44.
 */
const number = (value: number, size = 4) =>
  latin(String.fromCharCode(...[24, 16, 8, 0].slice(4 - size).map((bits) => (value >> bits) & 255)));
const SECRET = '+21.0285+105.8542 Phone of Lan';

/** Metadata of a camera: the picture is rotated, and the rest is private. */
const TIFF = Buffer.concat([
  latin('MM\0*'),
  number(8),
  number(1, 2),
  Buffer.from('011200030000000100060000', 'hex'),
  number(0),
  latin(SECRET),
]);

/** Every marker may follow some filling. */
function jpeg(filling = latin('')): Buffer {
  const photo = read('hoi-an.jpg');
  // The length counts its own two bytes but not the marker, so a text of 30 bytes is stored with
  // length 32.
  const segment = (marker: number, content: Buffer) =>
    Buffer.concat([Buffer.from([0xff, marker]), number(content.length + 2, 2), content]);
  const notes = [
    segment(0xe1, Buffer.concat([latin('Exif\0\0'), TIFF])),
    segment(0xe1, latin(`http://ns.adobe.com/xap/1.0/\0${SECRET}`)),
    segment(0xed, latin(SECRET)),
    segment(0xfe, latin(SECRET)),
  ];
  // The last text lies behind the photo's end marker, outside any segment, so it disappears only
  // if the rest of the file is cut off.
  return Buffer.concat([photo.subarray(0, 2), ...notes, filling, photo.subarray(2), latin(SECRET)]);
}

/**
 * The checksum is written as zero, which is enough here because `cleanPng` copies the chunks it
 * keeps without checking them.
 */
const chunk = (type: string, content: Buffer) => Buffer.concat([number(content.length), latin(type), content, number(0)]);
const png = () =>
  Buffer.concat([
    latin('\x89PNG\r\n\x1a\n'),
    chunk('IHDR', Buffer.concat([number(300), number(200), latin('\x08\x02\0\0\0')])),
    chunk('eXIf', TIFF),
    chunk('iTXt', latin(SECRET)),
    chunk('IDAT', latin('picture')),
    chunk('IEND', latin('')),
  ]);

function webp(): Buffer {
  // Odd content is followed by a zero byte that the size doesn't count: `picture` has size 7 but
  // takes up 8 bytes.
  const part = (type: string, content: Buffer) => {
    const size = Buffer.alloc(4);
    size.writeUInt32LE(content.length);
    return Buffer.concat([latin(type), size, content, latin('\0'.repeat(content.length % 2))]);
  };
  const head = part('VP8X', Buffer.from('0c0000002b0100c70000', 'hex'));
  const content = Buffer.concat([
    latin('WEBP'),
    head,
    part('VP8 ', latin('picture')),
    part('EXIF', TIFF),
    part('XMP ', latin(SECRET)),
  ]);
  return part('RIFF', content);
}

/**
 * The size includes the eight bytes of the size and type themselves.
 */
const box = (type: string, ...contents: Buffer[]): Buffer => {
  const content = Buffer.concat(contents);
  return Buffer.concat([number(content.length + 8), latin(type), content]);
};

/** Contains the location in the metadata, in a location track and after the end. */
function film(): Buffer {
  const movie = read('thuyen.mp4');
  const start = movie.indexOf('moov') - 4;
  const description = movie.subarray(start, start + movie.readUInt32BE(start));
  const samples = movie.indexOf('mdat') + 4;
  // the samples of the location track come before those of the video
  const way = (place: number) => {
    // Describes one chunk with one sample as long as the text, so `listChunks` returns the range
    // from `place` to `place + 30`.
    const table = box(
      'stbl',
      box('stsz', number(0), number(SECRET.length), number(1)),
      box('stsc', number(0), number(1), number(1), number(1), number(1)),
      box('stco', number(0), number(1), number(place)),
    );
    return box('trak', box('mdia', box('hdlr', number(0), number(0), latin('meta')), box('minf', table)));
  };
  const notes = box('udta', box('\xa9xyz', latin(SECRET)));
  // Every number in the track takes four bytes whatever its value, so `way(0)` has the final
  // length before the real position is known.
  const shift = way(0).length + notes.length;
  // The track points behind the longer movie, past the 8 header bytes of the `mdat` box that is
  // appended below.
  const added = [way(movie.length + shift + 8), notes];
  const longer = Buffer.concat([number(description.length + shift), description.subarray(4), ...added]);
  expect(samples).toBeGreaterThan(start);
  const whole = Buffer.concat([movie.subarray(0, start), longer, movie.subarray(start + description.length)]);
  // Each addition needs a different treatment: the `mdat` text is found only through the location
  // track, `smta` is a box that players don't need, and the `SEFT` text isn't a box at all.
  return Buffer.concat([whole, box('mdat', latin(SECRET)), box('smta', latin(SECRET)), latin(`SEFT${SECRET}`)]);
}

function heic(): Buffer {
  const type = box('ftyp', latin('heic\0\0\0\0'));
  const item = (id: number, kind: string) =>
    box('infe', Buffer.from([2, 0, 0, 0]), number(id, 2), number(0, 2), latin(kind), latin('\0'));
  const items = box('iinf', number(0), number(2, 2), item(1, 'hvc1'), item(2, 'Exif'));
  const place = (id: number, start: number, length: number) =>
    Buffer.concat([number(id, 2), number(0, 2), number(1, 2), number(start), number(length)]);
  // Built twice: the first result shows where `picture` lies, and the second stores that position.
  // This works because `start` takes four bytes in both.
  const build = (start: number) =>
    Buffer.concat([
      type,
      box(
        'meta',
        number(0),
        items,
        box('iloc', number(0), latin('\x44\0'), number(2, 2), place(1, start, 7), place(2, start + 7, TIFF.length)),
      ),
      box('mdat', latin('picture'), TIFF),
    ]);
  // a photo with a short video, which phones store in a box or after the end
  return Buffer.concat([build(build(0).indexOf('picture')), box('mpvd', film()), latin(`SEFT${SECRET}`)]);
}

const clean = async (file: Buffer) => Buffer.from(await (await withoutOrigin(new Blob([new Uint8Array(file)]))).arrayBuffer());

test.each([
  ['a photo', jpeg()],
  ['a PNG picture', png()],
  ['a WebP picture', webp()],
  ['a HEIC picture', heic()],
  ['a film', film()],
])('%s keeps its picture and rotation, but no location or phone model', async (_, file) => {
  // Without this, the checks below would also pass for a file that never contained the text.
  expect(file.includes(SECRET)).toBe(true);
  const sent = await clean(file);
  expect(sent.includes('Lan')).toBe(false);
  expect(sent.includes('105.8542')).toBe(false);
  expect(readFormat(sent)).toEqual(readFormat(file));
  // Guards against losing the picture itself. The allowance covers the removed texts and headers:
  // of 10,000 bytes, more than 8,620 must remain.
  expect(sent.length).toBeGreaterThan(0.9 * file.length - 6 * SECRET.length - 200);
});

test('a photo stays whole if there is filling between its parts', async () => {
  const photo = await clean(jpeg());
  expect((await clean(jpeg(Buffer.from([0xff, 0xff])))).equals(photo)).toBe(true);
});

test('leaves other files unchanged', async () => {
  const note = new Blob(['Xin chào']);
  // `toBe` demands the same object, so even an equal copy would fail.
  expect(await withoutOrigin(note)).toBe(note);
});
