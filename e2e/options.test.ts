/*
 * Takes one post through two kinds of removal on a shared service: Lan reports it and loses it
 * from her own screen, then Quân takes it down. A guest opens the app last and must not find it,
 * which shows that the second removal reaches beyond the people who acted.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { agree, openApp, openAs, openAsLan, tabOf, watchGuide } from './app';
import { newService } from './service';

const QUAN = { number: '900000005', name: 'Đỗ Quân' };

const post = (page: Page) => page.getByRole('article').filter({ hasText: 'Nguyễn Hữu Cảnh lại thành sông rồi' });

/**
 * The labels are tapped in turn, each in the dialog that is open at that moment, so "Hạ nội dung",
 * "Có" picks an action and then confirms it.
 */
async function choose(page: Page, ...labels: string[]): Promise<void> {
  // wait until the cards have returned to their place after the tutorial
  await expect.poll(async () => (await post(page).boundingBox())?.x).toBeGreaterThanOrEqual(0);
  await post(page).getByRole('button', { name: 'Tùy chọn' }).tap();
  for (const name of labels) {
    await page.locator('dialog[open]').getByRole('button', { name, exact: true }).tap();
  }
}

test('hides a reported post for the user, and for everyone if a director removes it', async () => {
  const service = await newService();
  const [lan, quan] = await Promise.all([openAsLan(service), openAs(QUAN, service)]);
  await tabOf(lan, 'Vek').tap();
  await watchGuide(lan);
  await choose(lan, 'Tố giác nội dung xấu', 'Tố giác', 'Đóng');
  await post(lan).waitFor({ state: 'detached' });

  await tabOf(quan, 'Vek').tap();
  await watchGuide(quan);
  await choose(quan, 'Hạ nội dung', 'Có');
  await post(quan).waitFor({ state: 'detached' });

  const guest = await openApp(service);
  await agree(guest);
  // Waits for some post first, since a count of 0 would also hold for a feed that hasn't loaded.
  await guest.getByRole('article').first().waitFor();
  expect(await post(guest).count()).toBe(0);
});
