/*
 * Compares the app's chat with a plain page that shows the same number of messages. Both pages
 * stay open and are timed in turn, and the medians of their rounds are compared, so the budget
 * depends on the machine's speed.
 */
import type { Page } from 'playwright-core';
import { type Bench, type Figure, medianOf } from './tools/bench';

const LENGTH = 10_000;
const ROUNDS = 15;
/**
 * Allowed ratio to the plain page: if that takes 40 ms, the chat may take up to 60 ms.
 */
const MOST = 1.5;

async function openSlowly(bench: Bench, query: Record<string, string>): Promise<Page> {
  const page = await bench.open(bench.pageUrl('messages', { count: LENGTH, ...query }));
  await page.waitForFunction(() => 'timeOpening' in globalThis);
  // Slows the page only when it is ready, so that preparing the messages isn't slowed too.
  await bench.slowDown(page);
  return page;
}

export default {
  title: `Opening a chat of ${LENGTH.toLocaleString('en')} messages`,
  async measure(bench) {
    const own = await openSlowly(bench, {});
    const plain = await openSlowly(bench, { plain: '' });
    const times: Record<'own' | 'plain', number[]> = { own: [], plain: [] };
    // alternating, so that other load on the machine affects both
    for (let round = 0; round < ROUNDS; round += 1) {
      times.own.push(await own.evaluate(() => timeOpening()));
      times.plain.push(await plain.evaluate(() => timeOpening()));
    }
    await Promise.all([own, plain].map((page) => page.context().close()));
    const value = medianOf(times.own);
    const yardstick = medianOf(times.plain);
    return [
      {
        name: 'until the newest message shows, median in ms',
        value: value.toFixed(0),
        yardstick: yardstick.toFixed(0),
        budget: `${MOST} × bare page`,
        isWithin: value <= MOST * yardstick,
      },
    ];
  },
} satisfies Figure;
