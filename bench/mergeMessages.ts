/*
 * Opens a page that merges messages and times this itself, then waits for its results and reports
 * the medians.
 */
import { type Figure, medianOf } from './tools/bench';

const LENGTH = 10_000;
const ADDED = 1000;
const BUDGET = 20;

export default {
  title: `Merging messages into a conversation of ${LENGTH.toLocaleString('en')}`,
  async measure(bench) {
    const page = await bench.open(bench.pageUrl('merging', { length: LENGTH, added: ADDED }));
    await page.waitForFunction(() => 'mergeTimes' in globalThis);
    const times = await page.evaluate(() => mergeTimes);
    await page.context().close();
    // Only merging many messages at once has a budget. The time for a single one is reported for
    // information.
    const value = medianOf(times.page);
    return [
      {
        name: `${ADDED.toLocaleString('en')} at once, median in ms`,
        value: value.toFixed(1),
        budget: String(BUDGET),
        isWithin: value <= BUDGET,
      },
      { name: 'a new one, median in ms', value: medianOf(times.single).toFixed(1) },
    ];
  },
} satisfies Figure;
