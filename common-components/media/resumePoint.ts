import { TIME_SEC } from 'zelto-app-base/model/domain';

/** What is shorter isn't worth going on from, or with. */
const SHORTEST = 5 * TIME_SEC;

interface Kept {
  progress?: number;
  playableDuration?: number;
}

/** Where a video of this length goes on, in ms: where it was left, but with enough of it to come. None for its start. */
export function resumePoint({ progress = 0, playableDuration = 0 }: Kept, duration: number): number | undefined {
  const left = progress > 0 && progress < playableDuration ? progress : 0;
  const point = duration > 0 ? Math.min(left, Math.max(0, duration - SHORTEST)) : left;
  return point >= SHORTEST ? point : undefined;
}
