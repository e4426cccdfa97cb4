import { findBox, free, listBoxes, type Box, type ByteRange } from '../boxes';

/** Ids of the items of a HEIC picture that contain metadata of the camera or of programs. */
function findNotes(view: DataView, list: Box): Set<number> {
  const start = list.inner + (view.getUint8(list.inner) ? 8 : 6);
  const notes = new Set<number>();
  for (const { inner } of listBoxes(view, start, list.end)) {
    const isLong = view.getUint8(inner) > 2;
    const type = view.getUint32(inner + (isLong ? 10 : 8));
    // "Exif" and "mime"
    if (type === 0x45786966 || type === 0x6d696d65) notes.add(isLong ? view.getUint32(inner + 4) : view.getUint16(inner + 4));
  }
  return notes;
}

/** Where these items are stored in the file. */
function findPlaces(view: DataView, list: Box, items: ReadonlySet<number>): ByteRange[] {
  const version = view.getUint8(list.inner);
  let at = list.inner + 4;
  function read(size: number): number {
    let value = 0;
    for (let index = 0; index < size; index += 1) value = value * 256 + view.getUint8(at + index);
    at += size;
    return value;
  }
  const [sizes, moreSizes] = [read(1), read(1)];
  const [offsetSize, lengthSize, baseSize, indexSize] = [sizes >> 4, sizes & 15, moreSizes >> 4, version ? moreSizes & 15 : 0];
  const places: ByteRange[] = [];
  for (let left = read(version < 2 ? 2 : 4); left > 0; left -= 1) {
    const item = read(version < 2 ? 2 : 4);
    const isInFile = version === 0 || (read(2) & 15) === 0;
    read(2);
    const base = read(baseSize);
    for (let extents = read(2); extents > 0; extents -= 1) {
      read(indexSize);
      const start = base + read(offsetSize);
      const end = start + read(lengthSize);
      if (isInFile && items.has(item)) places.push([start, end]);
    }
  }
  return places;
}

/** The boxes of a picture, or of one that moves. Phones add others, for example with a video and its own metadata. */
const DRAWN = ['ftyp', 'meta', 'mdat', 'moov'];

/**
 * Overwrites the metadata with zeros, and cuts off what isn't a box. The rotation of HEIC pictures is stored elsewhere.
 */
export function cleanHeic(bytes: Uint8Array<ArrayBuffer>): BlobPart[] {
  const view = new DataView(bytes.buffer);
  const boxes = listBoxes(view, 0, bytes.length);
  const description = findBox(boxes, 'meta');
  const lists = description ? listBoxes(view, description.inner + 4, description.end) : [];
  const [items, places] = [findBox(lists, 'iinf'), findBox(lists, 'iloc')];
  if (items && places) for (const [start, end] of findPlaces(view, places, findNotes(view, items))) bytes.fill(0, start, end);
  for (const box of boxes) if (!DRAWN.includes(box.type)) free(bytes, box);
  return [bytes.subarray(0, boxes.at(-1)?.end)];
}
