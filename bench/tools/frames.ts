import type { Page } from 'playwright-core';

export interface Frame {
  /** Time since the previous frame, in ms. */
  time: number;
  /** Whether a part of the view had no row. */
  isBlank: boolean;
}

/** Measurements of a page while something happened to it. */
export interface Recording {
  frames: Frame[];
  /** How much of the time the main thread was busy, in percent. */
  busy: number;
}

async function recordFrames(page: Page, happen: () => Promise<void>): Promise<Frame[]> {
  const frames = page.evaluate(async () => {
    const recorded: { time: number; isBlank: boolean }[] = [];
    // rows are adjacent, so a gap starts at an edge; checking more positions would take too much of a slow phone's
    // frame
    const places = [0.05, 0.5, 0.95].map((share) => share * innerHeight);
    const isRow = (y: number) => document.elementFromPoint(innerWidth / 2, y)?.closest('[data-testid^=row-], [data-index]');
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

/**
 * Measures the work of the main thread from now on. The returned function ends it and resolves to its share of the
 * time, in percent.
 */
export async function timeWork(page: Page): Promise<() => Promise<number>> {
  const session = await page.context().newCDPSession(page);
  // without the time in which other programs had the processor
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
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
