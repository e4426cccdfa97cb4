import type { Page } from 'playwright-core';
import { swipe } from '../../platform/touch/finger';
import type { Bench, Reading } from './bench';
import { recordFrames, type Frame } from './frames';

/** As fast as a thumb can fling, in pixels and ms. */
const FARTHEST = 24_000;
const TIME = 3000;
export const SMOOTH = 20;
export const SMOOTH_SHARE = 95;

interface Run {
  frames: Frame[];
  /** After each way there and back. */
  heaps: number[];
  nodes: number;
}

export async function scrollThere(page: Page, distance: number) {
  await swipe(page, { from: { x: 190, y: 400 }, by: { y: distance }, time: TIME, rest: 100 });
}

/** Opens a page of rows on a slow phone and waits until it has drawn them. */
export async function openRows(bench: Bench, address: string): Promise<Page> {
  const page = await bench.open(address);
  await page.locator('[data-testid^=row-], [data-index]').first().waitFor({ state: 'attached', timeout: 120_000 });
  await page.waitForTimeout(1000);
  await bench.slowDown(page);
  return page;
}

async function scroll(bench: Bench, address: string, distance: number, rounds: number): Promise<Run> {
  const page = await openRows(bench, address);
  const run: Run = { frames: [], heaps: [], nodes: 0 };
  for (let round = 0; round < rounds; round += 1) {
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
/** Halfway and at the end: the first rounds still compile scripts. */
const heapsOf = ({ heaps }: Run): [number, number] => [heaps[heaps.length / 2 - 1]!, heaps.at(-1)!];
const tellHeaps = (run: Run) => heapsOf(run).map((bytes) => (bytes / 1e6).toFixed(1)).join(' → ');

/** Scrolls through rows there and back, and does the same to a bare page that has drawn all of them. */
export async function measureScrolling(
  bench: Bench,
  rows: 'messages' | 'posts' | 'contacts' | 'media' | 'comments' | 'conversations',
  count: number,
  { distance = FARTHEST, rounds = 2 } = {},
): Promise<Reading[]> {
  // a chat stands at its end
  const way = rows === 'messages' ? distance : -distance;
  const page = rows === 'posts' ? 'rows' : rows;
  const own = await scroll(bench, bench.pageUrl(page, { count }), way, rounds);
  // no phone could hold so many messages at once as they are: others take their place
  const plainPage = rows === 'messages' ? 'rows' : page;
  const plain = await scroll(bench, bench.pageUrl(plainPage, { rows, count, plain: '' }), way, rounds);
  const [firstHeap, lastHeap] = heapsOf(own);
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
      name: 'script heap after half the rounds and after all, MB',
      value: tellHeaps(own),
      yardstick: tellHeaps(plain),
      budget: 'level',
      isWithin: lastHeap < firstHeap * 1.1,
    },
    { name: 'elements', value: String(own.nodes), yardstick: String(plain.nodes) },
  ];
}
