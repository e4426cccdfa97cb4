import type { Page } from 'playwright-core';
import { test } from 'vitest';
import { openFixture } from '../../e2e/phone';
import { swipe } from '../touch/finger';

async function openList(kind: string, count = 300): Promise<Page> {
  const page = await openFixture(`platform/lists/lists.fixture.tsx&kind=${kind}&count=${count}`);
  await page.locator('[data-testid^=row-]').first().waitFor();
  await page.waitForTimeout(300);
  return page;
}

/** The rows that show at least in part, from top to bottom, with their edges. */
const visibleRows = (page: Page) =>
  page.evaluate(() =>
    Array.from(document.querySelectorAll<HTMLElement>('[data-testid^=row-]'))
      .map((row) => ({ id: Number(row.dataset.testid!.slice(4)), box: row.getBoundingClientRect() }))
      .filter(({ box }) => box.height > 0 && box.bottom > 0 && box.top < innerHeight && box.right > 0 && box.left < innerWidth)
      .map(({ id, box }) => ({ id, top: Math.round(box.top), bottom: Math.round(box.bottom) }))
      .sort((a, b) => a.top - b.top),
  );

test('a chat opens', async () => {
  const page = await openList('chat');
  await page.screenshot({ path: '/tmp/chat.png' });
  console.log((await visibleRows(page)).at(-1), await page.evaluate(() => fixture.log));
  const feed = await openList('feed');
  await feed.screenshot({ path: '/tmp/feed.png' });
  await swipe(feed, { from: { x: 190, y: 300 }, by: { y: 180 }, rest: 50 });
  await feed.waitForTimeout(250);
  await feed.screenshot({ path: '/tmp/pull.png' });
  console.log((await visibleRows(feed)).at(-1), await feed.evaluate(() => fixture.log));
});
