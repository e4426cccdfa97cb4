/*
 * Has the page of posts scrolled and returns the readings unchanged.
 */
import type { Figure } from './tools/bench';
import { measureScrolling } from './tools/scrolling';

export default {
  title: 'Scrolling through 1,000 posts',
  measure: (bench) => measureScrolling(bench, 'posts', 1000),
} satisfies Figure;
