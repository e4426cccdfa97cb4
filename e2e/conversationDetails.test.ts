/*
 * Lets Lan manage a group while Minh has the same chat open, so that a new name and the end of the
 * group have to appear on Minh's page without any action there. The steps build on each other: the
 * group must be renamed and enlarged before it is dissolved.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { inFront, openAsLanAndMinh, openTab } from './app';
import { newService } from './service';

const text = (page: Page, words: string) => page.getByText(words).filter({ visible: true }).first();
const button = (page: Page, name: string) => page.getByRole('button', { name }).and(inFront(page)).last();

test('a manager mutes and renames a group, adds a member, and dissolves it', async () => {
  const service = await newService();
  const [lan, minh] = await openAsLanAndMinh(service);
  for (const page of [lan, minh]) {
    await openTab(page, 'Tin nhắn');
    await text(page, 'Hội mê ăn').tap();
  }
  await lan.getByRole('banner').getByText('Hội mê ăn').filter({ visible: true }).tap();

  await button(lan, 'Cài đặt im lặng').tap();
  await button(lan, 'Trong 1 giờ').tap();
  const muted = button(lan, 'Im lặng');
  // Matches an end such as "Đến 14:05 3/07". It is polled because the button's text changes some
  // time after the choice.
  await expect.poll(() => muted.textContent()).toMatch(/Đến \d+:\d\d \d+\/\d\d$/);

  await button(lan, 'Hội mê ăn').tap();
  await lan.getByRole('textbox', { name: 'Đổi tên nhóm' }).fill('Hội mê chè');
  await button(lan, 'Cập nhật').tap();
  await minh.getByRole('banner').getByText('Hội mê chè').waitFor();

  await button(lan, 'Thêm thành viên').tap();
  await text(lan, 'Hoàng Anh Đức').tap();
  await button(lan, 'Xong').tap();
  await text(lan, '6 THÀNH VIÊN').waitFor();

  await button(lan, 'Giải tán nhóm').tap();
  // The first button asks for confirmation, and this one gives it.
  await button(lan, 'Giải tán').tap();
  await text(minh, 'Nội dung trò chuyện đã bị xóa').waitFor();
  // Waiting for another chat shows that the list is drawn, so that the count of 0 below isn't
  // taken from an empty screen.
  await text(lan, 'Trần Minh').waitFor();
  expect(await lan.getByText('Hội mê chè').filter({ visible: true }).count()).toBe(0);
});
