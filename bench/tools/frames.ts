import type { Page } from 'playwright-core';

export interface Frame {
  /** Since the frame before, in ms. */
  time: number;
  /** Whether the view showed a place without a row. */
  isBlank: boolean;
}

/** What a page of rows did while something happened to it. */
export interface Recording {
  frames: Frame[];
  /** The share of the time in which the main thread was at work, in percent. */
  busy: number;
}

async function recordFrames(page: Page, happen: () => Promise<void>): Promise<Frame[]> {
  const frames = page.evaluate(async () => {
    const recorded: { time: number; isBlank: boolean }[] = [];
    // rows lie side by side, so a gap begins at an edge; asking for more places would cost a slow phone a part of the frame
    const places = [0.05, 0.5, 0.95].map((share) => share * innerHeight);
    const isRow = (y: number) =>
      document.elementFromPoint(innerWidth / 2, y)?.closest('[data-testid^=row-], [data-index]');
    let last = await new Promise(requestAnimationFrame);
    for (document.title = 'recording'; document.title === 'recording';) {
      const now = await new Promise(requestAnimationFrame);
      recorded.push({ time: now - last, isBlank: !places.every(isRow) });
      last = now;
    }
    return recorded;
  });
  await happen();
  await page.evaluate(() => (document.title = 'recorded'));
  return frames;
}

export async function record(page: Page, happen: () => Promise<void>): Promise<Recording> {
  const stopWork = await timeWork(page);
  const frames = await recordFrames(page, happen);
  return { frames, busy: await stopWork() };
}

/** Adds up the main thread's tasks from now on. Ends with their share of the time, in percent. */
export async function timeWork(page: Page): Promise<() => Promise<number>> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  const read = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return Object.fromEntries(metrics.map(({ name, value }) => [name, value]));
  };
  const start = await read();
  return async () => {
    const end = await read();
    await session.detach();
    return (100 * (end.TaskDuration! - start.TaskDuration!)) / (end.Timestamp! - start.Timestamp!);
  };
}
