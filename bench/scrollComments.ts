/*
 * Has the page of comments scrolled and returns the readings as they are.
 */
import type { Figure } from './tools/bench';
import { measureScrolling } from './tools/scrolling';

export default {
  title: 'Scrolling through 2,000 comments with replies',
  measure: (bench) => measureScrolling(bench, 'comments', 2000),
} satisfies Figure;
