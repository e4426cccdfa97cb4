/*
 * Has the page of messages scrolled and returns the readings unchanged.
 */
import type { Figure } from './tools/bench';
import { measureScrolling } from './tools/scrolling';

export default {
  title: 'Scrolling through 10,000 messages',
  measure: (bench) => measureScrolling(bench, 'messages', 10_000),
} satisfies Figure;
