/*
 * Follows names, mentions and topics to the pages they open, then blocks and unblocks a person on
 * their own page. The same name can stand in a heading, a post and a list, so a person's page is
 * recognised by its level 1 heading, and the other locators are limited to visible elements. Each
 * tap relies on the screen that the previous step opened.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openAsLan, openTab, tabOf, watchGuide } from './app';
import { newService } from './service';

const inView = (page: Page, text: string) => page.getByText(text, { exact: true }).filter({ visible: true });
const pageOf = (page: Page, name: string) => page.getByRole('heading', { level: 1, name }).filter({ visible: true });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).filter({ visible: true });

test('names, pictures, mentions and topics open a person’s page or their posts', async () => {
  const page = await openAsLan(await newService());
  await tabOf(page, 'Vek').tap();
  await watchGuide(page);
  const post = page.getByRole('article').filter({ hasText: 'Nguyễn Hữu Cảnh lại thành sông rồi', visible: true });
  for (const owner of [inView(page, 'Trần Minh').first(), post.getByRole('button', { name: 'Trần Minh' })]) {
    await owner.tap();
    await pageOf(page, 'Trần Minh').waitFor();
    await page.goBack();
    // The page must be gone before the next tap or check, because it shows the same name.
    await pageOf(page, 'Trần Minh').waitFor({ state: 'detached' });
  }

  await openTab(page, 'Thông báo');
  await inView(page, 'Trần Minh').first().tap();
  await pageOf(page, 'Trần Minh').waitFor();
  await page.getByRole('tab', { name: 'Được nhắc đến' }).tap();
  const mention = page.getByRole('article').filter({ hasText: 'leo núi Bà Đen', visible: true });
  await mention.getByText('Nguyễn Thị Lan').tap();
  await pageOf(page, 'Nguyễn Thị Lan').waitFor();
  await inView(page, 'Ăn vặt cuối tuần').first().tap();
  // The tapped topic must arrive as the selected tab; choosing its neighbour then shows that the
  // tabs can be switched from there.
  await page.getByRole('tab', { name: 'Ăn vặt cuối tuần', selected: true }).waitFor();
  await page.getByRole('tab', { name: 'Đi một mình' }).tap();
  await page.getByRole('tab', { name: 'Đi một mình', selected: true }).waitFor();
});

test('shows no page for a blocked person until they are unblocked', async () => {
  const service = await newService();
  const page = await openAsLan(service);
  await openTab(page, 'Thông báo');
  await inView(page, 'Trần Minh').first().tap();
  const posts = page.getByRole('article').filter({ visible: true });
  await posts.first().waitFor();
  // on the person's own page, the menu has no button that opens it
  await posts.first().getByRole('button', { name: 'Trần Minh' }).tap();
  await button(page, 'Xem ảnh đại diện').waitFor();
  // The button awaited above proves that the menu is open, so the missing one is really absent and
  // not just late.
  expect(await button(page, 'Xem Thông Tin').count()).toBe(0);
  await button(page, 'Đóng').tap();

  // Calls a hook in the page in place of a real shake, and throws if the page doesn't have it. The
  // button for blocking is tapped next.
  await page.evaluate(() => phoneTest!.shake!());
  await button(page, 'Chặn').tap();
  // The confirmation has a button with the same label as the menu, so the search is limited to the
  // alert.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Chặn' }).tap();
  await inView(page, 'Người này đã bị chặn').waitFor();
  expect(await posts.count()).toBe(0);
  await button(page, 'Bỏ chặn').tap();
  // The posts must come back without a reload or any navigation by the test.
  await posts.first().waitFor();
});
