import type { StreamInfo } from 'zelto-app-base/live/state';

export type Picture = Pick<StreamInfo, 'ratio' | 'orientation'>;

/** Pictures longer or wider than this come from no camera, and would fill the screen or disappear. */
const LONGEST_SHAPE = 5;

/** Reads the picture format that a streamer's device sends as JSON. Invalid values are ignored. */
export function readPicture(metaData?: string | null): Partial<Picture> {
  if (!metaData) return {};
  try {
    const { ratio, orientation } = (JSON.parse(metaData) ?? {}) as Partial<Picture>;
    return {
      ...(typeof ratio === 'number' && ratio >= 1 / LONGEST_SHAPE && ratio <= LONGEST_SHAPE && { ratio }),
      ...((orientation === 'portrait' || orientation === 'landscape') && { orientation }),
    };
  } catch {
    return {};
  }
}
