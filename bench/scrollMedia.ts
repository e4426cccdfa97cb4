/*
 * Has the media page scrolled, with its own distance and number of rounds.
 */
import type { Figure } from './tools/bench';
import { measureScrolling } from './tools/scrolling';

export default {
  title: 'Scrolling through 12 posts with pictures and 4 videos',
  measure: (bench) => measureScrolling(bench, 'media', 12, { distance: 8000, rounds: 10 }),
} satisfies Figure;
