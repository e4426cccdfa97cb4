/*
 * Walks through the privacy settings for live streams in one continuous session, so each step
 * starts from the state that the previous one left: a passcode first, then a list of allowed
 * people. After the main choices, the ticked boxes are compared as a whole, so an extra ticked
 * option fails the test just as a missing one does.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openAsLan } from './app';
import { newService } from './service';

const button = (page: Page, name: string) => page.getByRole('button', { name }).filter({ visible: true });
const boxes = (page: Page, state?: { checked: true }) => page.getByRole('checkbox', { ...state });
const tick = (page: Page, text: string) => boxes(page).filter({ hasText: text }).tap();

async function expectTicked(page: Page, ...texts: string[]): Promise<void> {
  const ticked = boxes(page, { checked: true });
  // The count is polled to give the page time to settle; after that, each text must match exactly
  // one ticked box. Two texts therefore need two ticked boxes.
  await expect.poll(() => ticked.count()).toBe(texts.length);
  for (const text of texts) expect(await ticked.filter({ hasText: text }).count()).toBe(1);
}

test('Lan allows people with a passcode, and Minh by name, to watch her streams', async () => {
  const page = await openAsLan(await newService());
  await button(page, 'Cài đặt Chatcam').tap();
  await expectTicked(page, 'Mọi người');

  await tick(page, 'Có mật khẩu');
  const question = page.getByRole('dialog', { name: 'Đặt mật khẩu' });
  await question.getByRole('textbox').fill('2468');
  await question.getByRole('button', { name: 'Cập nhật' }).tap();
  await question.waitFor({ state: 'detached' });
  await button(page, 'Đổi mật khẩu').tap();
  // The locator is resolved anew at each use, so it now finds the reopened dialog, whose field
  // must still hold the passcode.
  expect(await question.getByRole('textbox').inputValue()).toBe('2468');
  await question.getByRole('button', { name: 'Đóng' }).tap();
  await question.waitFor({ state: 'detached' });

  await tick(page, 'Trong danh sách cho phép');
  await page.getByText('Trần Minh').filter({ visible: true }).tap();
  await button(page, 'Xong').tap();
  await button(page, '1 người').waitFor();
  await expectTicked(page, 'Có mật khẩu', 'Trong danh sách cho phép');
  await button(page, 'Xóa').tap();
  await button(page, 'Chưa có người nào').waitFor();
});
