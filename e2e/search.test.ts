import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { inFront, openAsLan } from './app';
import { newService } from './service';

const seen = (page: Page, text: string) => page.getByText(text).filter({ visible: true });
/** Uses the last screen, since the one below is also visible while it opens. */
const press = (page: Page, name: string) => page.getByRole('button', { name }).and(inFront(page)).last().tap();

const fieldOf = (page: Page) => page.getByRole('textbox', { name: 'Nhập tên hoặc nội dung' }).filter({ visible: true });

async function search(page: Page, text: string): Promise<void> {
  await fieldOf(page).fill(text);
  await fieldOf(page).press('Enter');
}

test('finds a person and a post without accents, and the person again in the history', async () => {
  const page = await openAsLan(await newService());
  await press(page, 'Nhập tên');
  await search(page, 'bao ngoc');
  await seen(page, 'Bùi Bảo Ngọc').tap();
  await seen(page, 'Thi xong rồi!').waitFor();
  await press(page, 'Quay lại');

  // the search text is a button that opens the search field again
  await press(page, 'bao ngoc');
  expect(await fieldOf(page).inputValue()).toBe('bao ngoc');
  await expect.poll(() => seen(page, 'bao ngoc').count()).toBe(0);
  await seen(page, 'Bùi Bảo Ngọc').waitFor();
  await search(page, 'hoi an');
  await page.getByRole('tab', { name: 'Bài đăng' }).tap();
  await seen(page, 'Bốn ngày ở Hội An').tap();
  await page.getByRole('heading', { name: '4 Bình luận' }).waitFor();

  await page.getByRole('tab', { name: 'Chức năng' }).tap();
  await press(page, 'Nội dung đã xem');
  // the menu is hidden after the history has opened completely
  await expect.poll(() => seen(page, 'Sửa thông tin').count()).toBe(0);
  await press(page, 'Xóa');
  await seen(page, 'Bùi Bảo Ngọc').waitFor({ state: 'detached' });
});
