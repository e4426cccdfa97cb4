/*
 * Measures scrolling, and before it how long a new message blocks the page with many and with few
 * conversations.
 */
import { type Bench, type Figure, medianOf } from './tools/bench';
import { measureScrolling, openRows } from './tools/scrolling';

const COUNT = 2000;
/**
 * Must not be below the 15 messages sent, as each goes to a conversation of its own.
 */
const FEW = 20;
const FRAME = 16;

async function timeMessage(bench: Bench, count: number): Promise<number> {
  const page = await openRows(bench, bench.pageUrl('conversations', { count }));
  const times = await page.evaluate(() => timeMessages(15));
  await page.context().close();
  return medianOf(times);
}

export default {
  title: `Scrolling through ${COUNT.toLocaleString('en')} conversations`,
  async measure(bench) {
    // Only this value has to keep the budget; the one with few is for comparison.
    const many = await timeMessage(bench, COUNT);
    const few = await timeMessage(bench, FEW);
    return [
      ...(await measureScrolling(bench, 'conversations', COUNT)),
      {
        name: `a new message, median in ms; beside it with ${FEW}`,
        value: many.toFixed(1),
        yardstick: few.toFixed(1),
        budget: String(FRAME),
        isWithin: many <= FRAME,
      },
    ];
  },
} satisfies Figure;
