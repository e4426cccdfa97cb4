import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { agree, MINH, openApp, openAsLan, openTab, signIn } from './app';
import { newService } from './service';

const TAB = 'Tin nhắn';
const LISTED = '[data-index]';

const rowOf = (page: Page, name: string) => page.locator(LISTED).filter({ visible: true, hasText: name });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).filter({ visible: true });

/** Of the conversations on screen, from the top. */
const textsOf = (page: Page) =>
  page.locator(LISTED).filter({ visible: true }).evaluateAll((rows) =>
    rows
      .toSorted((one, other) => one.getBoundingClientRect().top - other.getBoundingClientRect().top)
      .map((row) => row.textContent ?? ''),
  );

test('a row tells who is typing, and goes to the top with what they have written, until it is read', async () => {
  const service = await newService();
  const [lan, minh] = await Promise.all([openAsLan(service), openApp(service)]);
  await openTab(lan, TAB);
  await agree(minh);
  await signIn(minh, MINH);
  await openTab(minh, TAB);
  await rowOf(minh, 'Nguyễn Thị Lan').tap();
  const field = minh.getByRole('textbox', { name: 'Tin nhắn' }).filter({ visible: true });
  await field.tap();
  await minh.keyboard.type('Tới nơi rồi');
  await rowOf(lan, 'Trần Minhđang soạn tin').waitFor();
  await button(minh, 'Gởi').tap();
  await expect.poll(async () => (await textsOf(lan))[0]).toMatch(/Trần Minh.*Tới nơi rồi.*2$/);

  await rowOf(lan, 'Trần Minh').tap();
  await lan.getByRole('textbox', { name: 'Tin nhắn' }).filter({ visible: true }).waitFor();
  await lan.goBack();
  await button(lan, 'Sửa').waitFor();
  await expect.poll(() => rowOf(lan, 'Trần MinhTới nơi rồi').getByLabel('Chưa xem').count()).toBe(0);
}, 120_000);
