// Cuts the end off an MP4 or QuickTime file without encoding it again: copies the samples until then, and shortens the
// tables that describe them.
import { findBox, insideOf, listBoxes, listFileBoxes, type Box, type ByteRange } from './boxes';
import { listChunks, type Chunk } from './samples';

type Bytes = Uint8Array<ArrayBuffer>;

const viewOf = (bytes: Bytes) => new DataView(bytes.buffer, bytes.byteOffset, bytes.length);

function join(parts: readonly Bytes[]): Bytes {
  const joined = new Uint8Array(parts.reduce((size, part) => size + part.length, 0));
  let at = 0;
  for (const part of parts) {
    joined.set(part, at);
    at += part.length;
  }
  return joined;
}

function makeBox(type: string, content: Bytes): Bytes {
  const head = new Uint8Array(8);
  viewOf(head).setUint32(0, 8 + content.length);
  for (let index = 0; index < 4; index += 1) head[4 + index] = type.charCodeAt(index);
  return join([head, content]);
}

/** Returns the new content of a box. */
type Change = (content: Bytes) => Bytes;

/** Changes the boxes of these types in the content of another box. */
const change =
  (changes: Readonly<Record<string, Change>>): Change =>
  (content) => {
    const rebuild = ({ type, start, inner, end }: Box) =>
      changes[type] ? makeBox(type, changes[type](content.slice(inner, end))) : content.subarray(start, end);
    return join(listBoxes(viewOf(content), 0, content.length).map(rebuild));
  };

/** A time in a box. It has 8 bytes if the box has version 1, and otherwise 4. */
const readTime = (view: DataView, at: number) => (isLong(view) ? Number(view.getBigInt64(at)) : view.getInt32(at));
const isLong = (view: DataView) => view.getUint8(0) === 1;

/** Limits a duration. A negative one is unknown. */
function limitTime(view: DataView, at: number, limit: number): number {
  const time = readTime(view, at);
  if (time >= 0 && time <= limit) return time;
  if (isLong(view)) view.setBigInt64(at, BigInt(limit));
  else view.setUint32(at, limit);
  return limit;
}

/** Positions in the headers of the movie, of a track and of its samples. */
const unitsAt = (view: DataView) => (isLong(view) ? 20 : 12);
const durationAt = (view: DataView) => (isLong(view) ? 24 : 16);
const trackDurationAt = (view: DataView) => (isLong(view) ? 28 : 20);

const limitDuration =
  (placeOf: (view: DataView) => number, limit: number): Change =>
  (content) => {
    const view = viewOf(content);
    limitTime(view, placeOf(view), limit);
    return content;
  };

/** Shortens a table to its first entries. `countAt` is the position of their number, which they follow. */
function keepEntries(content: Bytes, countAt: number, size: number, count: number): Bytes {
  viewOf(content).setUint32(countAt, count);
  return content.slice(0, countAt + 4 + size * count);
}

/** For tables whose entries begin with the number of samples for which they hold. */
const keepRuns =
  (samples: number, countAt = 4): Change =>
  (content) => {
    const view = viewOf(content);
    let count = 0;
    for (let left = samples; left > 0 && count < view.getUint32(countAt); count += 1) {
      const at = countAt + 4 + 8 * count;
      const length = Math.min(left, view.getUint32(at));
      view.setUint32(at, length);
      left -= length;
    }
    return keepEntries(content, countAt, 8, count);
  };

/** For tables that contain the numbers of some samples. */
const keepNumbers =
  (samples: number): Change =>
  (content) => {
    const view = viewOf(content);
    let count = 0;
    while (count < view.getUint32(4) && view.getUint32(8 + 4 * count) <= samples) count += 1;
    return keepEntries(content, 4, 4, count);
  };

/** In the units of the movie. */
interface Limit {
  duration: number;
  unitsPerSecond: number;
}

interface Track {
  /** The table of the parts that are played, if there is one. */
  edits?: Bytes;
  /** Of the kept samples, in the units of the track. */
  duration: number;
  samples: number;
  chunks: Chunk[];
}

/**
 * Limits the parts of a track that are played, one after the other. Each has a duration in the units of the movie, and
 * a start in those of the track, which is negative for a pause. Also returns until when samples are needed.
 */
function limitEdits(content: Bytes, limit: Limit, unitsPerSecond: number): { edits: Bytes; end: number } {
  const view = viewOf(content);
  const timeSize = isLong(view) ? 8 : 4;
  const size = 2 * timeSize + 4;
  let [count, left, end] = [0, limit.duration, 0];
  for (; count < view.getUint32(4) && left > 0; count += 1) {
    const at = 8 + size * count;
    const duration = limitTime(view, at, left);
    const start = readTime(view, at + timeSize);
    left -= duration;
    if (start >= 0) end = Math.max(end, start + (duration * unitsPerSecond) / limit.unitsPerSecond);
  }
  return { edits: keepEntries(content, 4, size, count), end };
}

function readTrack(bytes: Bytes, track: Box, limit: Limit): Track {
  const view = viewOf(bytes);
  const contentOf = (box: Box | undefined) => box && bytes.slice(box.inner, box.end);
  const [header, edits] = [
    contentOf(findBox(insideOf(view, track, 'mdia'), 'mdhd')),
    contentOf(findBox(insideOf(view, track, 'edts'), 'elst')),
  ];
  const table = insideOf(view, track, 'mdia', 'minf', 'stbl');
  const durations = findBox(table, 'stts');
  if (!header || !durations) throw new Error('A track has no samples');
  const unitsPerSecond = viewOf(header).getUint32(unitsAt(viewOf(header)));
  const played = edits && limitEdits(edits, limit, unitsPerSecond);
  const end = played?.end ?? (limit.duration * unitsPerSecond) / limit.unitsPerSecond;
  let [samples, duration] = [0, 0];
  for (let at = durations.inner + 8; at < durations.end && duration < end; at += 8) {
    const [count, each] = [view.getUint32(at), view.getUint32(at + 4)];
    const kept = Math.min(count, Math.floor((end - duration) / each));
    samples += kept;
    duration += kept * each;
    if (kept < count) break;
  }
  const chunks = listChunks(view, table, samples);
  if (samples && !chunks.length) throw new Error('The samples of a track have an unknown table');
  return { edits: played?.edits, duration, samples, chunks };
}

/** Changes the tables of a track so that they describe only its kept samples. */
function cutTrack({ edits, duration, samples, chunks }: Track, limit: Limit, placeOf: (chunk: Chunk) => number): Change {
  const writePlaces =
    (isLong: boolean): Change =>
    (content) => {
      const view = viewOf(content);
      for (const [index, chunk] of chunks.entries()) {
        if (isLong) view.setBigUint64(8 + 8 * index, BigInt(placeOf(chunk)));
        else view.setUint32(8 + 4 * index, placeOf(chunk));
      }
      return keepEntries(content, 4, isLong ? 8 : 4, chunks.length);
    };

  /** Each entry is for a chunk and those after it that have the same number of samples and the same format. */
  function groupChunks(): Bytes {
    const groups = chunks.flatMap((chunk, index) => {
      const last = chunks[index - 1];
      const isSame = last?.samples === chunk.samples && last.format === chunk.format;
      return isSame ? [] : [[index + 1, chunk.samples, chunk.format]];
    });
    const content = new Uint8Array(8 + 12 * groups.length);
    for (const [index, number] of [0, groups.length, ...groups.flat()].entries()) viewOf(content).setUint32(4 * index, number);
    return content;
  }

  const tables = change({
    stts: keepRuns(samples),
    ctts: keepRuns(samples),
    sbgp: (content) => keepRuns(samples, isLong(viewOf(content)) ? 12 : 8)(content),
    stss: keepNumbers(samples),
    stps: keepNumbers(samples),
    sdtp: (content) => content.slice(0, 4 + samples),
    // if all samples have the same size, only their number follows
    stsz: (content) => keepEntries(content, 8, viewOf(content).getUint32(4) ? 0 : 4, samples),
    stsc: groupChunks,
    stco: writePlaces(false),
    co64: writePlaces(true),
  });
  return change({
    tkhd: limitDuration(trackDurationAt, limit.duration),
    edts: change({ elst: (content) => edits ?? content }),
    mdia: change({ mdhd: limitDuration(durationAt, duration), minf: change({ stbl: tables }) }),
  });
}

/**
 * Returns the beginning of a video that is longer than `maxDuration`, in milliseconds, and otherwise the file itself. The
 * beginning refers to the file, whose samples are read only when they are used. Throws if the file has no tables of them,
 * for example because it was written while recording.
 */
export async function cutMovie(file: Blob, maxDuration: number): Promise<Blob> {
  const boxes = await listFileBoxes(file);
  const [format, description] = [findBox(boxes, 'ftyp'), findBox(boxes, 'moov')];
  if (!format || !description) throw new Error('This is no movie');
  const bytes = new Uint8Array(await file.slice(description.inner, description.end).arrayBuffer());
  const view = viewOf(bytes);
  const parts = listBoxes(view, 0, bytes.length);
  const header = findBox(parts, 'mvhd');
  if (!header || findBox(parts, 'mvex')) throw new Error('The samples of this movie have no tables');
  const headerView = viewOf(bytes.subarray(header.inner));
  const unitsPerSecond = headerView.getUint32(unitsAt(headerView));
  const limit = { duration: Math.floor((maxDuration * unitsPerSecond) / 1000), unitsPerSecond };
  const duration = readTime(headerView, durationAt(headerView));
  if (duration >= 0 && duration <= limit.duration) return file;
  const tracks = parts.filter(({ type }) => type === 'trak').map((track) => readTrack(bytes, track, limit));

  const samples: ByteRange[] = [];
  const places = new Map<Chunk, number>();
  const start = format.end - format.start + 16;
  let end = start;
  for (const chunk of tracks.flatMap(({ chunks }) => chunks).sort((one, other) => one.place[0] - other.place[0])) {
    const [from, to] = chunk.place;
    places.set(chunk, end);
    end += to - from;
    // a part of the file for each chunk would be slow
    const last = samples.at(-1);
    if (last?.[1] === from) samples[samples.length - 1] = [last[0], to];
    else samples.push([from, to]);
  }
  const samplesHead = makeBox('mdat', new Uint8Array(8));
  viewOf(samplesHead).setUint32(0, 1);
  viewOf(samplesHead).setBigUint64(8, BigInt(end - start + 16));
  const rest = tracks.values();
  const shortened = change({
    mvhd: limitDuration(durationAt, limit.duration),
    trak: (content) => cutTrack(rest.next().value!, limit, (chunk) => places.get(chunk)!)(content),
  })(bytes);
  const kept = samples.map(([from, to]) => file.slice(from, to));
  return new Blob([file.slice(format.start, format.end), samplesHead, ...kept, makeBox('moov', shortened)], { type: file.type });
}
