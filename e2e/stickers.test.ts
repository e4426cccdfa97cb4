/*
 * Picks a sticker for a comment while the trending GIF call is set to fail, and checks which
 * pictures the page asks for on the way. Paths of requests collect in one set from before the
 * first tap, so each check on it covers everything since then.
 */
import { expect, test } from 'vitest';
import { openAsLan, tabOf } from './app';
import { newService } from './service';

test('adds a sticker to a comment even if the GIF service fails, and loads only visible pictures', async () => {
  const service = await newService();
  service.fault({ path: '/v1/gifs/trending', status: 500, times: 9 });
  const page = await openAsLan(service, { callsFail: true });
  const loaded = new Set<string>();
  // Without the service's address only the path stays, in the form that the checks below use:
  // /sticker/007/002.png.
  page.on('request', (request) => loaded.add(request.url().slice(service.url.length)));
  await tabOf(page, 'Thông báo').tap();
  await page.getByRole('button', { name: 'Phạm Thu Hoa đã bình luận vào vop của bạn' }).first().getByText('vop của bạn').tap();
  await page.getByRole('button', { name: 'Nhãn dán' }).tap();

  const tabs = page.getByRole('tab', { name: /^Nhãn dán/ });
  await expect.poll(() => tabs.count()).toBe(6);
  expect(loaded).not.toContain('/sticker/007/002.png');
  await tabs.nth(1).tap();
  const moving = page.locator('img[src*="/sticker/001/00"][src$=".gif"]');
  await expect.poll(() => moving.count()).toBeGreaterThan(4);
  await tabs.last().tap();
  // only in the tab and among the recently used stickers
  await expect.poll(() => moving.count()).toBeLessThan(3);
  await page.getByRole('button', { name: 'Nhãn dán 2', exact: true }).last().tap();
  expect(loaded).toContain('/sticker/007/002.png');
  // The tab with this set is open by now, so opening a tab alone must not request its whole set.
  expect(loaded).not.toContain('/sticker/007/029.png');

  await page.getByRole('button', { name: 'Gởi', exact: true }).tap();
  const comment = page.getByRole('article').filter({ hasText: 'Vừa tức thì' }).last();
  const sticker = comment.getByRole('img', { name: 'Nhãn dán' });
  await expect.poll(() => sticker.getAttribute('src')).toBe(`${service.url}/sticker/007/002.png`);
});
