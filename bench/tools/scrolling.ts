import type { Page } from 'playwright-core';
import { swipe } from '../../platform/touch/finger';
import { type Bench, medianOf, type Reading } from './bench';
import { record, type Recording } from './frames';

/** The fastest possible swipe, in pixels and ms. */
const FARTHEST = 24_000;
const TIME = 3000;
const SMOOTH = 20;
/** In percent of the time. The rest is for the browser and for even slower phones. */
const MOST_BUSY = 50;

interface Run {
  /** One per swipe. */
  swipes: Recording[];
  /** Measured after each round of scrolling there and back. */
  heaps: number[];
  nodes: number;
}

export async function scrollThere(page: Page, distance: number) {
  await swipe(page, { from: { x: 190, y: 400 }, by: { y: distance }, time: TIME, rest: 100 });
}

/** Opens a page of rows on a slow phone and waits until they are drawn. */
export async function openRows(bench: Bench, address: string): Promise<Page> {
  const page = await bench.open(address);
  await page.locator('[data-testid^=row-], [data-index]').first().waitFor({ state: 'attached', timeout: 120_000 });
  await page.waitForTimeout(1000);
  await bench.slowDown(page);
  return page;
}

async function scroll(bench: Bench, address: string, distance: number, rounds: number): Promise<Run> {
  const page = await openRows(bench, address);
  const run: Run = { swipes: [], heaps: [], nodes: 0 };
  for (let round = 0; round < rounds; round += 1) {
    for (const way of [distance, -distance]) run.swipes.push(await record(page, () => scrollThere(page, way)));
    run.heaps.push(await bench.heapOf(page));
  }
  run.nodes = await page.evaluate(() => document.querySelectorAll('#root *').length);
  await page.context().close();
  return run;
}

const busyOf = (swipes: Recording[]) => medianOf(swipes.map(({ busy }) => busy));

/**
 * The value of the best swipe, for information only: on a slowed-down page, the browser sometimes halves its frame rate
 * for the same work.
 */
function smoothOf(swipes: Recording[]): number {
  const shares = swipes.map(({ frames }) => frames.filter(({ time }) => time <= SMOOTH).length / frames.length);
  return 100 * Math.max(...shares);
}

/** How busy the page was while scrolling, compared with a plain page. */
export function readWork(own: Recording[], plain: Recording[]): Reading[] {
  const busy = busyOf(own);
  return [
    {
      name: 'main thread at work, % of the time',
      value: busy.toFixed(0),
      yardstick: busyOf(plain).toFixed(0),
      budget: String(MOST_BUSY),
      isWithin: busy <= MOST_BUSY,
    },
    {
      name: `frames within ${SMOOTH} ms, % of the best swipe`,
      value: smoothOf(own).toFixed(0),
      yardstick: smoothOf(plain).toFixed(0),
    },
  ];
}

const blanksOf = ({ swipes }: Run) => swipes.flatMap(({ frames }) => frames).filter(({ isBlank }) => isBlank).length;
/** Values from the middle and the end, since scripts are still being compiled in the first rounds. */
const heapsOf = ({ heaps }: Run): [number, number] => [heaps[heaps.length / 2 - 1]!, heaps.at(-1)!];
const tellHeaps = (run: Run) =>
  heapsOf(run)
    .map((bytes) => (bytes / 1e6).toFixed(1))
    .join(' → ');

/** Scrolls through rows there and back, and does the same on a plain page with all rows drawn. */
export async function measureScrolling(
  bench: Bench,
  rows: 'messages' | 'posts' | 'contacts' | 'media' | 'comments' | 'conversations',
  count: number,
  { distance = FARTHEST, rounds = 2 } = {},
): Promise<Reading[]> {
  // a chat opens at its end
  const way = rows === 'messages' ? distance : -distance;
  const page = rows === 'posts' ? 'rows' : rows;
  const own = await scroll(bench, bench.pageUrl(page, { count }), way, rounds);
  // no phone could draw so many real messages at once, so the plain page uses simpler rows
  const plainPage = rows === 'messages' ? 'rows' : page;
  const plain = await scroll(bench, bench.pageUrl(plainPage, { rows, count, plain: '' }), way, rounds);
  const [firstHeap, lastHeap] = heapsOf(own);
  return [
    ...readWork(own.swipes, plain.swipes),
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
