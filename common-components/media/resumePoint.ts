import { TIME_SEC } from 'zelto-app-base/model/domain';

/** Shorter videos, and shorter remaining parts, are not worth resuming. */
const SHORTEST = 5 * TIME_SEC;

interface Kept {
  progress?: number;
  playableDuration?: number;
}

/** The position where a video should resume, in ms. Leaves enough to watch. Undefined means from the start. */
export function resumePoint({ progress = 0, playableDuration = 0 }: Kept, duration: number): number | undefined {
  const left = progress > 0 && progress < playableDuration ? progress : 0;
  const point = duration > 0 ? Math.min(left, Math.max(0, duration - SHORTEST)) : left;
  return point >= SHORTEST ? point : undefined;
}
