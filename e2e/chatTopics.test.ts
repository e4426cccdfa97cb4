/*
 * Creates a topic on one page and looks for it on another, so the topic and its name have to
 * travel through the service. Both pages reach the list of topics by the same steps in openTopics,
 * and Minh takes them after Lan has finished.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openAsLanAndMinh, openTab } from './app';
import { newService } from './service';

const button = (page: Page, name: string) => page.getByRole('button', { name }).filter({ visible: true });

async function openTopics(page: Page): Promise<void> {
  await openTab(page, 'Tin nhắn');
  await page.getByText('Hội mê ăn').filter({ visible: true }).first().tap();
  // each message also has such a button, which does something else
  await button(page, 'Chọn chủ đề').and(page.locator(':not([role=article] *)')).tap();
  // An existing topic shows that the list has been loaded, so callers can go on at once.
  await button(page, 'Góp tiền').last().waitFor();
}

test('creates a topic in a group, changes its colour, and shows it to all members', async () => {
  const service = await newService();
  const [lan, minh] = await openAsLanAndMinh(service);

  await openTopics(lan);
  await lan.getByRole('textbox', { name: 'Tạo chủ đề' }).tap();
  await lan.keyboard.type('Ăn chè');
  await button(lan, 'Xong').tap();
  await button(lan, 'Sửa chủ đề').tap();
  await lan.getByRole('radio', { name: 'Xanh mòng két' }).tap();
  await button(lan, 'Cập nhật').tap();
  const bar = lan.getByRole('banner').filter({ hasText: 'Ăn chè', visible: true });
  // The colour is read from the drawn bar, as red 0, green 150 and blue 136. It is polled because
  // the bar changes some time after the button is tapped.
  await expect.poll(() => bar.evaluate((header) => getComputedStyle(header).backgroundColor)).toBe('rgb(0, 150, 136)');

  await openTopics(minh);
  await button(minh, 'Ăn chè').last().tap();
  await minh.getByRole('banner').filter({ hasText: 'Ăn chè', visible: true }).waitFor();
});
