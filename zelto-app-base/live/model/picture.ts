import type { StreamInfo } from 'zelto-app-base/live/state';

export type Picture = Pick<StreamInfo, 'ratio' | 'orientation'>;

/** Reads the JSON in which a streamer's device describes its picture. It may hold anything: only what makes sense is kept. */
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
