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

/** The outermost boxes of a file, of which only the first bytes are read. The last one may be incomplete or no box. */
export async function listFileBoxes(file: Blob): Promise<Box[]> {
  const boxes: Box[] = [];
  for (let at = 0; at + 8 <= file.size;) {
    const head = new DataView(await file.slice(at, at + 16).arrayBuffer());
    const { type, inner, end } = readBox(head, 0, file.size - at);
    boxes.push({ type, start: at, inner: at + inner, end: at + end });
    if (end < inner) break;
    at += end;
  }
  return boxes;
}

export const findBox = (boxes: readonly Box[], type: string) => boxes.find((box) => box.type === type);

/** The boxes inside a box, or inside the one to which `path` leads from there. */
export function insideOf(view: DataView, box: Box | undefined, ...path: string[]): Box[] {
  const boxes = box ? listBoxes(view, box.inner, box.end) : [];
  const [next, ...rest] = path;
  return next ? insideOf(view, findBox(boxes, next), ...rest) : boxes;
}

/** Clears a box but keeps its size, otherwise all positions after it would change. */
export function free(bytes: Uint8Array, { start, inner, end }: Box): void {
  bytes.set([0x66, 0x72, 0x65, 0x65], start + 4);
  bytes.fill(0, inner, end);
}

/** A range of bytes in a file. */
export type ByteRange = readonly [start: number, end: number];
