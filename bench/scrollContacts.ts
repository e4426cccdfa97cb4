/*
 * Has the page of contacts scrolled and returns the readings as they are.
 */
import type { Figure } from './tools/bench';
import { measureScrolling } from './tools/scrolling';

export default {
  title: 'Scrolling through 1,000 contacts with badges and times',
  measure: (bench) => measureScrolling(bench, 'contacts', 1000),
} satisfies Figure;
