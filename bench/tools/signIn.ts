import type { Page } from 'playwright-core';

export const TABS = ['Vek', 'Tin nhắn', 'Phòng chat', 'Thông báo', 'Chức năng'];

/** Searches the bar at the bottom, since screens may contain tabs with the same name. */
export async function openTab(page: Page, name: string): Promise<void> {
  const tabs = page.getByRole('tablist').last();
  await tabs.getByRole('tab', { name }).tap();
  await tabs.getByRole('tab', { name, selected: true }).waitFor();
}

/** Signs Lan in at the first start of a phone. She has the most messages. */
export async function signIn(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Đồng ý' }).tap();
  await openTab(page, 'Chức năng');
  await page.getByRole('button', { name: 'Đăng nhập' }).tap();
  const form = page.getByRole('dialog');
  await form.getByRole('textbox', { name: 'Số điện thoại' }).waitFor();
  await page.keyboard.type('900000001');
  await form.getByRole('button', { name: 'Tiếp tục' }).tap();
  await form.getByRole('textbox', { name: 'Mã' }).waitFor();
  await page.keyboard.type('123456');
  await form.waitFor({ state: 'detached' });
}
