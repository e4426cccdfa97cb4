/*
 * Follows one reader from a swipe in the feed to a restart after the service has closed. One
 * comment is sent, and a second text stays an unsent draft. Since the service is gone before the
 * app opens again in the same browser context, the draft can come back only from what the phone
 * has stored.
 */
import type { Page } from 'playwright-core';
import { swipe } from 'platform/touch/finger';
import { expect, test } from 'vitest';
import { kill, openApp, openAsLan, tabOf, watchGuide, whenStored } from './app';
import { newService } from './service';

const turnPage = (page: Page) => swipe(page, { from: { x: 350, y: 320 }, by: { x: -320 }, time: 200 });

test('the user turns to a post, comments on it, and finds everything again without a connection', async () => {
  const service = await newService();
  const page = await openAsLan(service, { callsFail: true });
  await tabOf(page, 'Vek').tap();
  await watchGuide(page);
  await turnPage(page);
  await page.getByText('Săn mây thành công!').waitFor();

  const field = page.getByRole('textbox', { name: 'Viết bình luận' });
  await field.tap();
  await page.keyboard.insertText('Đẹp quá');
  // while the user is writing, a swipe doesn't turn the page
  await turnPage(page);
  await page.getByRole('button', { name: 'Gởi' }).tap();
  await expect.poll(() => page.getByText('Đẹp quá', { exact: true }).count()).toBe(1);

  await field.tap();
  await page.keyboard.insertText('Chỗ này ở đâu');
  await field.blur();
  // Must come before the page is killed, which could otherwise happen before the draft is stored.
  await whenStored(page, 'Chỗ này ở đâu');

  const phone = page.context();
  // Opened before the kill, so the context keeps a page.
  const keeper = await phone.newPage();
  await kill(page);
  await service.close();
  const later = await openApp(service, { phone, callsFail: true });
  await later.getByText('Nguyễn Hữu Cảnh lại thành sông').waitFor();
  await turnPage(later);
  await expect.poll(() => later.getByRole('textbox', { name: 'Viết bình luận' }).textContent()).toBe('Chỗ này ở đâu');
  await keeper.close();
});
