import { type Box, listBoxes, readBox, type Stretch } from './boxes';

/** The boxes that a player needs. Others contain metadata. */
const PLAYED = ['ftyp', 'styp', 'sidx', 'moov', 'moof', 'mfra', 'mdat', 'wide'];
const NOTES = ['udta', 'meta', 'uuid'];

const find = (boxes: readonly Box[], type: string) => boxes.find((box) => box.type === type);
const inside = (view: DataView, box: Box | undefined) => (box ? listBoxes(view, box.inner, box.end) : []);

/** Where the samples of a track are stored, chunk by chunk. */
function findSamples(view: DataView, table: readonly Box[]): Stretch[] {
  const [sizes, groups] = [find(table, 'stsz'), find(table, 'stsc')];
  const places = find(table, 'stco') ?? find(table, 'co64');
  if (!sizes || !groups || !places) return [];
  const common = view.getUint32(sizes.inner + 4);
  const sizeOf = (sample: number) => common || view.getUint32(sizes.inner + 12 + 4 * sample);
  const countIn = (chunk: number) => {
    let count = 0;
    for (let at = groups.inner + 8; at < groups.end && view.getUint32(at) <= chunk + 1; at += 12) count = view.getUint32(at + 4);
    return count;
  };
  const isLong = places.type === 'co64';
  let sample = 0;
  return Array.from({ length: view.getUint32(places.inner + 4) }, (_, chunk) => {
    const at = places.inner + 8 + chunk * (isLong ? 8 : 4);
    const start = isLong ? Number(view.getBigUint64(at)) : view.getUint32(at);
    let end = start;
    for (const last = sample + countIn(chunk); sample < last; sample += 1) end += sizeOf(sample);
    return [start, end];
  });
}

/** Clears a box but keeps its size, otherwise all positions after it would change. */
function free(bytes: Uint8Array, { start, inner, end }: Box): void {
  bytes.set([0x66, 0x72, 0x65, 0x65], start + 4);
  bytes.fill(0, inner, end);
}

/**
 * Removes the metadata from the description of a video. Returns the ranges of the file that contain the camera's
 * location track.
 */
function clearDescription(bytes: Uint8Array): Stretch[] {
  const view = new DataView(bytes.buffer);
  const ways: Stretch[] = [];
  for (const box of inside(view, readBox(view, 0, bytes.length))) {
    const track = box.type === 'trak' ? inside(view, box) : [];
    const media = inside(view, find(track, 'mdia'));
    const handler = find(media, 'hdlr');
    if (handler && view.getUint32(handler.inner + 8) === 0x6d657461) {
      ways.push(...findSamples(view, inside(view, find(inside(view, find(media, 'minf')), 'stbl'))));
      free(bytes, box);
    } else {
      for (const part of [box, ...track]) if (NOTES.includes(part.type)) free(bytes, part);
    }
  }
  return ways;
}

interface Change {
  start: number;
  content: Uint8Array<ArrayBuffer>;
}

/** Returns the video in parts that are read only while sending, since it may be large. */
export async function cleanMovie(file: Blob): Promise<BlobPart[]> {
  const changes: Change[] = [];
  let fileEnd = file.size;
  for (let at = 0; at + 8 <= fileEnd;) {
    const head = new Uint8Array(await file.slice(at, at + 16).arrayBuffer());
    const box = readBox(new DataView(head.buffer), 0, fileEnd - at);
    const isNeeded = PLAYED.includes(box.type);
    const isWhole = box.end >= box.inner && at + box.end <= fileEnd;
    if (!isWhole) {
      // some phones append data that isn't a box
      if (!isNeeded) fileEnd = at;
      break;
    }
    if (box.type === 'moov') {
      const content = new Uint8Array(await file.slice(at, at + box.end).arrayBuffer());
      changes.push({ start: at, content });
      for (const [start, end] of clearDescription(content)) changes.push({ start, content: new Uint8Array(end - start) });
    } else if (!isNeeded) {
      const content = new Uint8Array(box.end);
      content.set(head.subarray(0, box.inner));
      free(content, box);
      changes.push({ start: at, content });
    }
    at += box.end;
  }
  const parts: BlobPart[] = [];
  let at = 0;
  for (const { start, content } of changes.sort((one, other) => one.start - other.start)) {
    parts.push(file.slice(at, start), content);
    at = start + content.length;
  }
  return [...parts, file.slice(at, fileEnd)];
}
