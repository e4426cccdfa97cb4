import { findBox, type Box, type ByteRange } from './boxes';

/** Neighbouring samples of a track, which are its pictures or pieces of its sound. */
export interface Chunk {
  place: ByteRange;
  samples: number;
  /** Which of the track's formats the samples have. */
  format: number;
}

/** Where the first samples of a track are stored. `table` contains the boxes that describe them. */
export function listChunks(view: DataView, table: readonly Box[], limit = Infinity): Chunk[] {
  const [sizes, groups] = [findBox(table, 'stsz'), findBox(table, 'stsc')];
  const places = findBox(table, 'stco') ?? findBox(table, 'co64');
  if (!sizes || !groups || !places) return [];
  const common = view.getUint32(sizes.inner + 4);
  const count = Math.min(limit, view.getUint32(sizes.inner + 8));
  const chunks: Chunk[] = [];
  let group = groups.inner + 8;
  for (let sample = 0; sample < count;) {
    const index = chunks.length;
    // each group begins with the number of its first chunk, counted from 1
    while (group + 12 < groups.end && view.getUint32(group + 12) <= index + 1) group += 12;
    const samples = Math.min(view.getUint32(group + 4), count - sample);
    const start =
      places.type === 'co64'
        ? Number(view.getBigUint64(places.inner + 8 + 8 * index))
        : view.getUint32(places.inner + 8 + 4 * index);
    let end = start;
    for (const last = sample + samples; sample < last; sample += 1)
      end += common || view.getUint32(sizes.inner + 12 + 4 * sample);
    chunks.push({ place: [start, end], samples, format: view.getUint32(group + 8) });
  }
  return chunks;
}
