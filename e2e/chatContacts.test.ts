/*
 * Opens the lists beside the chats, the contacts and the mentions, and checks that they follow
 * what happens on the service. Minh has no page here: callAsMinh sends his requests straight to
 * the service while Lan's page is open, and the page has to show the result without being loaded
 * again. The mention is then taken through a preview, a tap and its removal.
 */
import type { Page } from 'playwright-core';
import { swipe, touch } from 'platform/touch/finger';
import type { Service } from 'service/service';
import { expect, test } from 'vitest';
import { encodePeopleTag } from 'zelto-app-base/model/peopleTags';
import { paths } from 'zelto-app-base/service-client/paths';
import { openAsLan, openTab } from './app';
import { newService } from './service';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).filter({ visible: true });
const textOf = (page: Page, text: string) => page.getByText(text, { exact: true }).filter({ visible: true });
const openList = (page: Page, name: RegExp) => page.getByRole('tab', { name }).filter({ visible: true }).tap();

/**
 * Posts with the token of Minh's phone. A refusal throws at once, so that the test fails here and
 * not later at a wait for something that can't appear.
 */
async function callAsMinh({ url }: Service, path: string, request: object): Promise<void> {
  const headers = { 'Content-Type': 'application/json', 'X-ACCESS-TOKEN': 'minh.phone' };
  const { ok } = await fetch(url + path, { method: 'POST', headers, body: JSON.stringify(request) });
  if (!ok) throw new Error(`${path} was refused`);
}

test('starts a chat with one or more chat contacts', async () => {
  const service = await newService();
  const page = await openAsLan(service);
  await openTab(page, 'Tin nhắn');
  await openList(page, /^Danh bạ/);
  // Limiting the rows to three known names makes the first one predictable, whoever else is in the
  // list.
  const people = page.getByRole('button', { name: /^(Trần Minh|Hồ Mai Phương|19p)/ }).filter({ visible: true });
  await expect.poll(() => people.first().textContent()).toBe('Hồ Mai Phương');
  // Going online moves Minh above the contact that was first until now.
  await callAsMinh(service, paths.keepActive, { status: 'online' });
  await expect.poll(() => people.first().textContent()).toBe('Trần Minh');

  await people.first().tap();
  await page.getByRole('textbox', { name: 'Tin nhắn' }).waitFor();
  await page.goBack();
  await button(page, 'Chat').tap();
  for (const name of ['Trần Minh', 'Hồ Mai Phương']) await page.getByRole('checkbox', { name }).tap();
  await button(page, 'CHAT').tap();
  // The two chosen contacts and Lan herself make three.
  await textOf(page, '3 thành viên').waitFor();
});

test('lists a group’s message among the mentions of the mentioned person', async () => {
  const service = await newService();
  const page = await openAsLan(service);
  await openTab(page, 'Tin nhắn');
  await openList(page, /^Được nhắc đến/);
  // The name is encoded as a tag with Lan's id. That puts the message among her mentions.
  await callAsMinh(service, paths.sendMessage, {
    cid: 'sach',
    conversationId: 'leo-nui-ba-den',
    text: `${encodePeopleTag({ id: 'lan', name: 'Lan' })} nhớ mang nước nha`,
  });
  const mention = page.getByRole('group').filter({ hasText: 'nhớ mang nước nha', visible: true }).first();
  const text = mention.getByText('nhớ mang nước nha');
  const unseen = mention.getByRole('img', { name: '1 Chưa xem' });
  await unseen.waitFor();
  const { x, y, width } = (await text.boundingBox())!;
  // A point 5 px inside the upper right corner of the text. It serves for the long press and the
  // tap, and leaves room for the swipe of 200 px to the left.
  const end = { x: x + width - 5, y: y + 5 };

  // a preview doesn't mark it as read
  await touch(page, 'touchStart', end);
  // The finger is still down here: the preview opens during the press, and the touch ends once its
  // button is there.
  const close = button(page, 'Đóng').last();
  await close.waitFor();
  await touch(page, 'touchEnd');
  await close.tap();
  await openList(page, /^Được nhắc đến/);
  await unseen.waitFor();

  // Recording starts after the preview, so the one expected request belongs to the tap that opens
  // the chat.
  const seen = service.record(paths.changeMessageStatus);
  await page.touchscreen.tap(end.x, end.y);
  await textOf(page, '@ bạn').waitFor();
  await expect.poll(() => seen).toHaveLength(1);
  await page.goBack();
  await openList(page, /^Được nhắc đến/);
  await unseen.waitFor({ state: 'detached' });

  // without a rest, the list would continue to scroll, and the next tap would only stop it
  await swipe(page, { from: end, by: { x: -200 }, rest: 100 });
  // The swipe uncovers the row's actions, and the expanded state tells that the delete button can
  // be tapped.
  await page.getByRole('button', { expanded: true }).waitFor();
  await button(page, 'Xóa').tap();
  await mention.waitFor({ state: 'detached' });
});
