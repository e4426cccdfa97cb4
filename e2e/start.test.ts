import type { BrowserContext, Page } from 'playwright-core';
import { beforeAll, expect, inject, it } from 'vitest';
import { newPhone } from './phone';
import { buildFor, newService } from './service';

let switches: object;

beforeAll(async () => {
  switches = { build: buildFor(await newService()) };
});

async function openApp(phone: BrowserContext): Promise<Page> {
  await phone.addInitScript((given) => Object.assign(globalThis, { phoneTest: given }), switches);
  const page = await phone.newPage();
  await page.goto(inject('appUrl'));
  return page;
}

const tabNames = (page: Page) => page.getByRole('tab').evaluateAll((tabs) => tabs.map((tab) => tab.ariaLabel));

it.each([
  { button: 'Đồng ý', tabs: ['Vek', 'Tin nhắn', 'Phòng chat', 'Thông báo', 'Chức năng'] },
  { button: 'Agree', tabs: ['Vek', 'Messages', 'Chat rooms', 'Notifications', 'Menu'] },
])('the first start asks for consent, and "$button" opens the tabs in its language for good', async ({ button, tabs }) => {
  const page = await openApp(await newPhone());
  await page.getByRole('button', { name: button, exact: true }).click();
  await page.getByRole('tablist').waitFor();
  expect(await tabNames(page)).toEqual(tabs);

  await page.reload();
  await page.getByRole('tablist').waitFor();
  expect(await tabNames(page)).toEqual(tabs);
  await page.locator('#splash').waitFor({ state: 'detached' });
});

it('a guest is asked to sign in for the search, and little memory ends with a fresh start at the home tab', async () => {
  const page = await openApp(await newPhone());
  await page.getByRole('button', { name: 'Đồng ý' }).click();
  await page.getByRole('button', { name: 'Tìm' }).click();
  await page.getByRole('alertdialog', { name: 'Đăng nhập' }).getByRole('button', { name: 'Đóng' }).click();

  await page.getByRole('tab', { name: 'Thông báo' }).click();
  await page.evaluate(() => globalThis.phoneTest!.warnOfMemory!());
  const restarted = page.waitForEvent('load');
  await page.getByRole('tab', { name: 'Vek' }).click();
  await restarted;
  await page.getByRole('tab', { name: 'Vek', selected: true }).waitFor();
});
