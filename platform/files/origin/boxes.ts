/** A part of an MPEG-4 file, or of a HEIC picture, which has the same structure. */
export interface Box {
  type: string;
  start: number;
  /** Where its content begins. */
  inner: number;
  end: number;
}

/** The boxes between two positions, without those inside them. */
export function listBoxes(view: DataView, start: number, end: number): Box[] {
  const boxes: Box[] = [];
  for (let at = start; at + 8 <= end;) {
    const box = readBox(view, at, end);
    if (box.end <= at || box.end > end) break;
    boxes.push(box);
    at = box.end;
  }
  return boxes;
}

/** `end` is the end of the enclosing box, which is also the end of a box without a size. */
export function readBox(view: DataView, at: number, end: number): Box {
  const size = view.getUint32(at);
  const isLong = size === 1 && at + 16 <= view.byteLength;
  const type = String.fromCharCode(...[4, 5, 6, 7].map((place) => view.getUint8(at + place)));
  const length = isLong ? Number(view.getBigUint64(at + 8)) : size || end - at;
  return { type, start: at, inner: at + (isLong ? 16 : 8), end: at + length };
}

/** A range of bytes in a file. */
export type Stretch = readonly [start: number, end: number];
