/*
 * Measures how much the app's first screen downloads and compares it with the budget. A bare page
 * is weighed in the same way, but only as a yardstick: it doesn't affect the result.
 */
import { gzipSync } from 'node:zlib';
import type { Bench, Figure } from './tools/bench';

const BUDGET = 300;

/** Compressed size of the scripts and fonts that are loaded for the first screen, in KB. */
async function weigh(bench: Bench, address: string): Promise<number> {
  const page = await bench.open('about:blank');
  const sizes: Promise<number>[] = [];
  // Listens before the page is opened, so that the earliest responses count too.
  page.on('response', (response) => {
    if (!['script', 'font'].includes(response.request().resourceType()) || !response.ok()) return;
    // WOFF2 fonts are already compressed and hardly shrink
    sizes.push(response.body().then((body) => gzipSync(body).length));
  });
  await page.goto(address);
  // Ends once 1.5 seconds pass without another counted response. Starting at -1 makes it wait at
  // least once, even if nothing has arrived yet.
  for (let known = -1; known < sizes.length;) {
    known = sizes.length;
    await page.waitForTimeout(1500);
  }
  const total = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);
  await page.context().close();
  return total / 1000;
}

export default {
  title: 'First load',
  async measure(bench) {
    const size = await weigh(bench, bench.appUrl);
    const plain = await weigh(bench, bench.pageUrl('bare'));
    return [
      {
        name: 'compressed scripts and fonts, KB',
        value: size.toFixed(0),
        yardstick: plain.toFixed(0),
        budget: String(BUDGET),
        isWithin: size <= BUDGET,
      },
    ];
  },
} satisfies Figure;
