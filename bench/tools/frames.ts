import type { Page } from 'playwright-core';

export interface Frame {
  /** Since the frame before, in ms. */
  time: number;
  /** Whether the view showed a place without a row. */
  isBlank: boolean;
}

/** Records every frame of a page of rows while something happens to it. */
export async function recordFrames(page: Page, happen: () => Promise<void>): Promise<Frame[]> {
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
