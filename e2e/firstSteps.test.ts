/*
 * Runs two sign-ups against one shared service, each with a number of its own. In the first, the
 * browser gets a simulated phone book and the replies of the service get a complete profile, so
 * that the steps after the profile can be tested. In the second, the user fills in the profile by
 * hand, and the test ends with the request for a first post.
 */
import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { agree, openApp, openTab, tabOf, verifyNumber } from './app';
import { newService } from './service';

const PHOTO = readFileSync(new URL('../service/media/linh.jpg', import.meta.url));

const service = await newService();

/** A phone book with Minh and a stranger. The picker returns both. */
function offerContacts(): void {
  const people = [
    { name: ['Minh cùng xóm'], tel: ['0900 000 002'], email: [] },
    { name: ['Chú Ba'], tel: ['0912 345 678'], email: [] },
  ];
  // Defined on the navigator object itself, which hides a browser property of the same name.
  // `select` ignores its arguments, so both entries are returned whatever is asked for.
  Object.defineProperty(navigator, 'contacts', { value: { select: async () => people } });
}

/** Signs in with an unknown number. The replies of the service are changed so that the profile is complete. */
async function signInAsNew(page: Page, number: string): Promise<void> {
  await page.route('**/user/info', async (route) => {
    const response = await route.fetch();
    const account = await response.json();
    const profile = { name: { content: 'Võ Ánh' }, avatarUrl: { content: 'anh' }, sex: 'female', interests: [] };
    // Spreading an empty or missing phone number adds nothing, so the reply for an account without
    // a number keeps its content.
    await route.fulfill({ response, json: { ...account, ...(account.phoneNumber && profile) } });
  });
  await openTab(page, 'Chức năng');
  await page.getByRole('button', { name: 'Đăng nhập' }).tap();
  await verifyNumber(page, number);
  // while the screen is still opening, a tap has no effect
  await tabOf(page, 'Chức năng').waitFor({ state: 'hidden' });
  await page.getByRole('button', { name: 'Tiếp theo' }).tap();
  await page.getByRole('heading', { name: 'Đồng bộ danh bạ' }).waitFor();
  // wait for pending replies, since an unfinished one would fail the test when the page closes
  await page.unrouteAll({ behavior: 'wait' });
}

test('a new user finds friends in the phone book and starts using the app', async () => {
  const page = await openApp(service);
  // Init scripts run only when a page loads, so neither this one nor the next has an effect before
  // the reload below.
  await page.addInitScript(offerContacts);
  await page.addInitScript(() => {
    phoneTest!.permissions = { check: { notification: 'denied' }, request: { notification: 'granted' } };
  });
  await page.reload();
  await agree(page);
  // Recording starts before the sign-in, so the empty list further down shows that no contacts
  // were sent before the button is tapped.
  const uploads = service.record('/user/syncContact');
  await signInAsNew(page, '987654321');
  expect(uploads).toEqual([]);
  await page.getByRole('button', { name: 'Đồng bộ danh bạ' }).tap();
  await page.getByText('Minh cùng xóm').waitFor();
  expect(uploads).toHaveLength(1);
  await page.getByRole('button', { name: 'Tiếp theo' }).tap();
  await page.getByRole('heading', { name: 'Cài đặt thông báo' }).waitFor();
  await page.getByRole('button', { name: 'Bật thông báo' }).tap();
  await page.getByRole('button', { name: 'BẮT ĐẦU VEK' }).tap();
  await page.getByRole('tab', { name: 'Chức năng', selected: true }).waitFor();
  await page.getByText('Cài đặt thông báo').waitFor({ state: 'detached' });
});

test('a new user completes the profile, isn’t asked for a phone book if the browser has none, and publishes a first post', async () => {
  const page = await openApp(service);
  // Without `exact`, 'Đăng' would also match 'Đăng nhập' and 'Đăng bài mới'. Hidden buttons are
  // left out because a tap needs a locator that matches a single element.
  const button = (name: string) => page.getByRole('button', { name, exact: true }).filter({ visible: true });
  await agree(page);
  await openTab(page, 'Chức năng');
  await button('Đăng nhập').tap();
  await verifyNumber(page, '987654323');

  const next = button('Tiếp theo');
  await next.waitFor();
  expect(await next.isEnabled()).toBe(false);
  await page.getByText('bạn còn thiếu: ảnh đại diện, tên, giới tính').waitFor();
  // The wait starts before the tap, since the event could be missed otherwise, and is awaited only
  // after the tap that causes it.
  const asking = page.waitForEvent('filechooser');
  await button('Cài đặt ảnh đại diện').tap();
  await (await asking).setFiles({ name: 'linh.jpg', mimeType: 'image/jpeg', buffer: PHOTO });
  await button('Xong').tap();
  await button('Nhập tên').tap();
  await page.keyboard.insertText('Mai Linh');
  await button('Xong').tap();
  await page.getByRole('radio', { name: 'Nữ' }).tap();
  await expect.poll(() => next.isEnabled()).toBe(true);
  await next.tap();
  await button('Bắt đầu').tap();
  await page.getByText('Mai Linh').filter({ visible: true }).waitFor();

  await openTab(page, 'Vek');
  await button('Đăng bài mới').tap();
  await page.getByRole('textbox', { name: 'Nội dung vop' }).tap();
  await page.keyboard.insertText('Chào cả nhà!');
  const sent = service.record('/home/feed/post');
  await button('Đăng').tap();
  // Arrays must also match in length, so the poll passes only with exactly one request.
  await expect.poll(() => sent).toMatchObject([{ payload: { description: 'Chào cả nhà!' } }]);
});
