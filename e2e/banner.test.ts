/*
 * Follows the banner for a new comment from its arrival at the top of the screen until it is
 * removed by a swipe, a tap or the passing of time. A banner can be in the page without being on
 * the screen, so the tests read its y position: 0 means fully shown, less than -70 means held
 * above the edge, and detached means gone.
 */
import type { Page } from 'playwright-core';
import { swipe } from 'platform/touch/finger';
import { expect, test } from 'vitest';
import { openAsLan, openTab, tabOf } from './app';
import { commentAs, newService } from './service';

const banner = (page: Page, name: string) =>
  page.getByRole('button', { name: `${name} Đã bình luận vào vop của bạn`, exact: true });
/** The text that a screen reader announces. */
const spoken = (page: Page) => page.getByRole('status').textContent();

/**
 * A banner that isn't drawn counts as infinitely far above the screen, so a poll for 0 waits until
 * it has come and slid in.
 */
const topOf = async (one: ReturnType<typeof banner>) => (await one.boundingBox())?.y ?? -Infinity;

test('shows a banner for a comment on any screen, reads it out once, hides it on a swipe and opens the comment on a tap', async () => {
  const service = await newService();
  const page = await openAsLan(service);
  await openTab(page, 'Tin nhắn');
  await commentAs(service, 'minh');
  await expect.poll(() => topOf(banner(page, 'Trần Minh'))).toBe(0);
  expect(await spoken(page)).toBe('Trần Minh\nĐã bình luận vào vop của bạn');
  // The finger moves from y 50 to y 5 in 150 ms, a quick flick that stays on the screen.
  await swipe(page, { from: { x: 190, y: 50 }, by: { y: -45 }, time: 150 });
  await banner(page, 'Trần Minh').waitFor({ state: 'detached' });

  await commentAs(service, 'hoa', { message: 'Phở bò chứ!' });
  await expect.poll(() => topOf(banner(page, 'Phạm Thu Hoa'))).toBe(0);
  await banner(page, 'Phạm Thu Hoa').tap();
  await page.getByRole('heading', { name: 'Bình luận' }).waitFor();
  await page.getByText('Phở bò chứ!').filter({ visible: true }).waitFor();
  // The test started on the messages tab, so this shows that the tap also changed the tab.
  expect(await tabOf(page, 'Thông báo').getAttribute('aria-selected')).toBe('true');
  await banner(page, 'Phạm Thu Hoa').waitFor({ state: 'detached' });
});

test('keeps a banner hidden while the user is writing at the top of the screen', async () => {
  const service = await newService();
  const page = await openAsLan(service);
  await openTab(page, 'Vek');
  await page.getByRole('button', { name: 'Đăng bài mới' }).tap();
  const field = page.getByRole('textbox', { name: 'Tiêu đề vop' });
  await field.tap();
  await commentAs(service, 'minh');
  await banner(page, 'Trần Minh').waitFor({ state: 'attached' });
  // The banner is attached but must not slide in. A second is enough time for it to do so if
  // nothing held it back.
  await page.waitForTimeout(1000);
  expect(await topOf(banner(page, 'Trần Minh'))).toBeLessThan(-70);
  await banner(page, 'Trần Minh').waitFor({ state: 'detached' });

  await commentAs(service, 'hoa');
  await banner(page, 'Phạm Thu Hoa').waitFor({ state: 'attached' });
  // The second banner is still waiting when the field loses the focus, which lets it slide in. It
  // then goes without being touched.
  await field.blur();
  await expect.poll(() => topOf(banner(page, 'Phạm Thu Hoa'))).toBe(0);
  await banner(page, 'Phạm Thu Hoa').waitFor({ state: 'detached' });
});
