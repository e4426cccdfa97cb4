import { findBox, free, insideOf, listFileBoxes, readBox, type ByteRange } from '../boxes';
import { listChunks } from '../samples';

/** The boxes that a player needs. Others contain metadata. */
const PLAYED = ['ftyp', 'styp', 'sidx', 'moov', 'moof', 'mfra', 'mdat', 'wide'];
const NOTES = ['udta', 'meta', 'uuid'];

/**
 * Removes the metadata from the description of a video. Returns the ranges of the file that contain the camera's
 * location track.
 */
function clearDescription(bytes: Uint8Array): ByteRange[] {
  const view = new DataView(bytes.buffer);
  const ranges: ByteRange[] = [];
  for (const box of insideOf(view, readBox(view, 0, bytes.length))) {
    const track = box.type === 'trak' ? insideOf(view, box) : [];
    const handler = findBox(insideOf(view, findBox(track, 'mdia')), 'hdlr');
    if (handler && view.getUint32(handler.inner + 8) === 0x6d657461) {
      ranges.push(...listChunks(view, insideOf(view, box, 'mdia', 'minf', 'stbl')).map(({ place }) => place));
      free(bytes, box);
    } else {
      for (const part of [box, ...track]) if (NOTES.includes(part.type)) free(bytes, part);
    }
  }
  return ranges;
}

interface Change {
  start: number;
  content: Uint8Array<ArrayBuffer>;
}

/** Returns the video in parts that are read only while sending, since it may be large. */
export async function cleanMovie(file: Blob): Promise<BlobPart[]> {
  const changes: Change[] = [];
  let fileEnd = file.size;
  for (const box of await listFileBoxes(file)) {
    const { type, start, inner, end } = box;
    const isNeeded = PLAYED.includes(type);
    if (end < inner || end > file.size) {
      // some phones append data that isn't a box
      if (!isNeeded) fileEnd = start;
      break;
    }
    if (type === 'moov') {
      const content = new Uint8Array(await file.slice(start, end).arrayBuffer());
      changes.push({ start, content });
      for (const [from, to] of clearDescription(content)) changes.push({ start: from, content: new Uint8Array(to - from) });
    } else if (!isNeeded) {
      const content = new Uint8Array(end - start);
      content.set(new Uint8Array(await file.slice(start, inner).arrayBuffer()));
      free(content, { ...box, start: 0, inner: inner - start, end: end - start });
      changes.push({ start, content });
    }
  }
  const parts: BlobPart[] = [];
  let at = 0;
  for (const { start, content } of changes.sort((one, other) => one.start - other.start)) {
    parts.push(file.slice(at, start), content);
    at = start + content.length;
  }
  return [...parts, file.slice(at, fileEnd)];
}
