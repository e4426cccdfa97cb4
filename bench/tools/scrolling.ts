import type { Page } from 'playwright-core';
import { swipe } from '../../platform/touch/finger';
import type { Bench, Reading } from './bench';
import { recordFrames, type Frame } from './frames';

/** As fast as a thumb can fling, in pixels and ms. */
const DISTANCE = 24_000;
const TIME = 3000;
export const SMOOTH = 20;
export const SMOOTH_SHARE = 95;

interface Run {
  frames: Frame[];
  /** After the first and after the second way there and back. */
  heaps: number[];
  nodes: number;
}

export async function scrollThere(page: Page, distance: number) {
  await swipe(page, { from: { x: 190, y: 400 }, by: { y: distance }, time: TIME, rest: 100 });
}

/** Opens a page of rows on a slow phone and waits until it has drawn them. */
export async function openRows(bench: Bench, address: string): Promise<Page> {
  const page = await bench.open(address);
  await page.locator('[data-testid^=row-]').first().waitFor({ state: 'attached', timeout: 120_000 });
  await page.waitForTimeout(1000);
  await bench.slowDown(page);
  return page;
}

async function scrollTwice(bench: Bench, address: string, distance: number): Promise<Run> {
  const page = await openRows(bench, address);
  const run: Run = { frames: [], heaps: [], nodes: 0 };
  for (let round = 0; round < 2; round += 1) {
    for (const way of [distance, -distance]) {
      run.frames.push(...(await recordFrames(page, () => scrollThere(page, way))));
    }
    run.heaps.push(await bench.heapOf(page));
  }
  run.nodes = await page.evaluate(() => document.querySelectorAll('#root *').length);
  await page.context().close();
  return run;
}

export const shareOfSmooth = ({ frames }: Pick<Run, 'frames'>) =>
  (100 * frames.filter(({ time }) => time <= SMOOTH).length) / frames.length;
const blanksOf = ({ frames }: Run) => frames.filter(({ isBlank }) => isBlank).length;
const heapsOf = ({ heaps }: Run) => heaps.map((bytes) => (bytes / 1e6).toFixed(1)).join(' → ');

/** Scrolls through rows there and back, twice, and does the same to a bare page that has drawn all of them. */
export async function measureScrolling(
  bench: Bench,
  rows: 'messages' | 'posts' | 'contacts',
  count: number,
): Promise<Reading[]> {
  // a chat stands at its end
  const distance = rows === 'messages' ? DISTANCE : -DISTANCE;
  const page = rows === 'contacts' ? 'contacts' : 'rows';
  const own = await scrollTwice(bench, bench.pageUrl(page, { rows, count }), distance);
  const plain = await scrollTwice(bench, bench.pageUrl(page, { rows, count, plain: '' }), distance);
  const [firstHeap = 0, lastHeap = 0] = own.heaps;
  return [
    {
      name: `frames within ${SMOOTH} ms`,
      value: `${shareOfSmooth(own).toFixed(1)} % of ${own.frames.length}`,
      yardstick: `${shareOfSmooth(plain).toFixed(1)} % of ${plain.frames.length}`,
      budget: `${SMOOTH_SHARE} %`,
      isWithin: shareOfSmooth(own) >= SMOOTH_SHARE,
    },
    {
      name: 'blank frames',
      value: String(blanksOf(own)),
      yardstick: String(blanksOf(plain)),
      budget: '0',
      isWithin: blanksOf(own) === 0,
    },
    {
      name: 'script heap after each round, MB',
      value: heapsOf(own),
      yardstick: heapsOf(plain),
      budget: 'level',
      isWithin: lastHeap < firstHeap * 1.1,
    },
    { name: 'elements', value: String(own.nodes), yardstick: String(plain.nodes) },
  ];
}
