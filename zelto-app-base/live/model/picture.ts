import type { StreamInfo } from 'zelto-app-base/live/state';

export type Picture = Pick<StreamInfo, 'ratio' | 'orientation'>;

/** Reads the picture format that a streamer's device sends as JSON. Invalid values are ignored. */
export function readPicture(metaData?: string | null): Partial<Picture> {
  if (!metaData) return {};
  try {
    const { ratio, orientation } = (JSON.parse(metaData) ?? {}) as Partial<Picture>;
    return {
      ...(Number.isFinite(ratio) && ratio! > 0 && { ratio }),
      ...((orientation === 'portrait' || orientation === 'landscape') && { orientation }),
    };
  } catch {
    return {};
  }
}
