/** A part of an MPEG-4 file, or of a HEIC picture, which is built like one. */
export interface Box {
  type: string;
  start: number;
  /** Where its own content begins. */
  inner: number;
  end: number;
}

/** The boxes that lie side by side between two places. */
export function listBoxes(view: DataView, start: number, end: number): Box[] {
  const boxes: Box[] = [];
  for (let at = start; at + 8 <= end; ) {
    const box = readBox(view, at, end);
    if (box.end <= at || box.end > end) break;
    boxes.push(box);
    at = box.end;
  }
  return boxes;
}

/** `end` is that of what the box lies in, which a box without a size fills. */
export function readBox(view: DataView, at: number, end: number): Box {
  const size = view.getUint32(at);
  const isLong = size === 1 && at + 16 <= view.byteLength;
  const type = String.fromCharCode(...[4, 5, 6, 7].map((place) => view.getUint8(at + place)));
  const length = isLong ? Number(view.getBigUint64(at + 8)) : size || end - at;
  return { type, start: at, inner: at + (isLong ? 16 : 8), end: at + length };
}

/** A stretch of a file. */
export type Stretch = readonly [start: number, end: number];
