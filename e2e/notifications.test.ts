/*
 * Follows the badge and the list of notifications first with push messages held back, where a pull
 * brings new rows, and then with push messages, where both change by themselves. Two signs tell
 * whether a row was opened: its label, and its background colour compared with that of an
 * untouched row. New notifications come from comments that other users make directly on the
 * service.
 */
import type { Page } from 'playwright-core';
import { swipe } from 'platform/touch/finger';
import { expect, test } from 'vitest';
import { badgeOf, openAsLan, pullDown, tabOf } from './app';
import { commentAs, newService } from './service';

/**
 * A text may fit several rows, and acting on more than one match would throw, so the first is
 * taken.
 */
const row = (page: Page, text: string) => page.getByRole('button', { name: text }).first();

test('counts new notifications on the tab, loads the list in pages, refreshes it on a pull, and marks opened rows', async () => {
  const service = await newService();
  // push messages are blocked
  service.fault({ path: '/push', delayMs: 60_000 });
  const page = await openAsLan(service);
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('7');
  await tabOf(page, 'Thông báo').tap();
  const opened = row(page, 'Phạm Thu Hoa đã bình luận vào vop');
  const unopened = row(page, 'Đặng Khánh Linh cùng 16 người khác thả tim vop');
  const colorOf = (one: typeof opened) => one.evaluate((element) => getComputedStyle(element).backgroundColor);
  const unseen = 'Chưa xem';
  await opened.getByLabel(unseen).waitFor();
  // Taps the words and not the name, since a name in this list opens the person's page.
  await opened.getByText('đã bình luận').tap();
  await page.getByRole('heading', { name: 'Bình luận' }).waitFor();
  await page.goBack();
  await expect.poll(async () => (await colorOf(opened)) === (await colorOf(unopened))).toBe(false);
  expect([await opened.getByLabel(unseen).count(), await unopened.getByLabel(unseen).count()]).toEqual([0, 1]);
  // The badge is empty although the other row is still labelled as unseen, so it doesn't count
  // unopened rows.
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('');

  await commentAs(service, 'minh');
  await pullDown(page);
  await row(page, 'Trần Minh đã bình luận vào vop').waitFor();
  expect(await colorOf(row(page, 'Trần Minh đã bình luận vào vop'))).toBe(await colorOf(unopened));
  expect(await colorOf(opened)).not.toBe(await colorOf(unopened));

  const oldest = row(page, 'Trần Minh vừa nhắc đến bạn trong một vop 2 ngày trước');
  // Each swipe goes from y 700 to y 100, and further rows have to load on the way until the old
  // one is visible.
  while (!(await oldest.isVisible())) await swipe(page, { from: { x: 190, y: 700 }, by: { y: -600 } });
  await page.getByRole('progressbar').waitFor({ state: 'detached' });
});

test('a push message updates the badge and the open list', async () => {
  const service = await newService();
  const page = await openAsLan(service);
  await tabOf(page, 'Thông báo').tap();
  await row(page, 'Phạm Thu Hoa').waitFor();
  // From an empty badge, the first comment gives 1 even though the list is open, and the second
  // gives 2 while another tab is shown.
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('');
  await commentAs(service, 'minh');
  await row(page, 'Trần Minh đã bình luận vào vop của bạn').waitFor();
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('1');
  await tabOf(page, 'Vek').tap();
  await commentAs(service, 'hoa');
  await expect.poll(() => badgeOf(page, 'Thông báo')).toBe('2');
});
