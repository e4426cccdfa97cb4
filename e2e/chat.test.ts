/*
 * Chats between two open pages and checks that what one person sends, types or reads shows on the
 * other's screen; the later tests use one page for drafts and replies. The helpers look in the
 * screen in front, because the same words and a text field can also be in other screens of the
 * page. Where several elements match they take the last one, which for messages is the newest.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { inFront, openAsLan, openAsLanAndMinh, openTab, tabOf } from './app';
import { newService } from './service';

const textOn = (page: Page, text: string | RegExp) => page.getByText(text).and(inFront(page)).last();
const field = (page: Page) => page.getByRole('textbox').and(inFront(page)).last();

/**
 * Types at the cursor without clearing the field, so a later call adds to the text: "Chưa, "
 * followed by "còn Lan?" is sent as "Chưa, còn Lan?".
 */
async function write(page: Page, text: string): Promise<void> {
  await field(page).tap();
  await page.keyboard.type(text);
}

async function send(page: Page, text: string): Promise<void> {
  await write(page, text);
  await page.getByRole('button', { name: 'Gởi', exact: true }).filter({ visible: true }).tap();
}

/** The status of the user's latest message, as read out by a screen reader. */
const statusOnNewest = (page: Page) =>
  page
    .getByRole('img', { name: /^(Đang gởi|Đã gởi|Đã nhận|Đã xem)$/ })
    .filter({ visible: true })
    .last()
    .getAttribute('aria-label');

const goBack = (page: Page) => page.getByRole('button', { name: 'Quay lại' }).filter({ visible: true }).tap();

test('Lan and Minh chat: a banner opens the chat from any screen, and read messages are marked as read', async () => {
  const service = await newService();
  const [lan, minh] = await openAsLanAndMinh(service);
  await openTab(minh, 'Tin nhắn');
  // Minh leaves the messages tab and opens the form for a new post, so the banner has to appear
  // over it and its tap has to change the tab.
  await openTab(minh, 'Vek');
  await minh.getByRole('button', { name: 'Đăng bài mới' }).tap();

  await openTab(lan, 'Tin nhắn');
  await textOn(lan, 'Trần Minh').tap();
  await send(lan, 'Ăn gì chưa Minh?');
  await textOn(lan, 'Ăn gì chưa Minh?').waitFor();
  expect(await field(lan).textContent()).toBe('');

  const banner = minh.getByRole('button', { name: /Ăn gì chưa Minh/ });
  await expect.poll(async () => (await banner.boundingBox())?.y).toBe(0);
  // Showing the text in a banner must not count as reading it. The status changes after the tap
  // has opened the chat.
  expect(await statusOnNewest(lan)).not.toBe('Đã xem');
  await banner.tap();
  await tabOf(minh, 'Tin nhắn', { selected: true }).waitFor();
  await expect.poll(() => statusOnNewest(lan)).toBe('Đã xem');

  // The text stays unsent at first, so that Lan's page can show that Minh is writing.
  await write(minh, 'Chưa, ');
  await textOn(lan, /đang soạn/i).waitFor();
  await send(minh, 'còn Lan?');
  await textOn(lan, 'Chưa, còn Lan?').waitFor();
  await expect.poll(() => statusOnNewest(minh)).toBe('Đã xem');

  // The chat stays open in the tab that Minh leaves. A message that arrives there must stay unread
  // until the tab is opened again.
  await openTab(minh, 'Vek');
  await send(lan, 'Rồi nè');
  await minh.getByRole('button', { name: /Rồi nè/ }).waitFor();
  // Half a second gives a wrong read mark time to reach Lan before the status is checked.
  await minh.waitForTimeout(500);
  expect(await statusOnNewest(lan)).toBe('Đã gởi');
  await openTab(minh, 'Tin nhắn');
  await expect.poll(() => statusOnNewest(lan)).toBe('Đã xem');
});

test('keeps the unsent message of each chat, and opens chats at the latest message', async () => {
  const service = await newService();
  const page = await openAsLan(service);
  await openTab(page, 'Tin nhắn');
  await textOn(page, 'Hội mê ăn').tap();
  await write(page, 'Tối nay');
  // This is the group's latest message, so seeing it shows that the chat opened at its end.
  await textOn(page, 'Lần sau mình đặt bàn lớn cho').waitFor();
  await goBack(page);
  await textOn(page, 'Trần Minh').tap();
  await textOn(page, 'Ăn no quá, mai chạy bù nha').waitFor();
  // The draft belongs to the group, so the field of another chat has to be empty.
  expect(await field(page).textContent()).toBe('');
  await goBack(page);
  await textOn(page, 'Hội mê ăn').tap();
  await expect.poll(() => field(page).textContent()).toBe('Tối nay');
});

test('sends a message that is written among replies as a reply', async () => {
  const service = await newService();
  const page = await openAsLan(service);
  await openTab(page, 'Tin nhắn');
  await textOn(page, 'Hội mê ăn').tap();
  await textOn(page, 'Lần sau mình đặt bàn lớn cho').waitFor();
  const press = (name: string) => page.getByRole('button', { name, exact: true }).and(inFront(page)).last().tap();
  await press('Trả lời');
  await page.getByRole('button', { name: 'Đóng' }).filter({ visible: true }).waitFor();
  // closing the empty reply moves the messages, but only after the press on the button
  await press('Tùy chọn');
  await textOn(page, 'Sao chép').waitFor();
  await press('Đóng');
  await press('Trả lời');
  // Opens the replies under the message. The group's latest message then leaves the screen, which
  // tells this view from the chat itself.
  await page
    .getByRole('button', { name: /^Trả lời\s*Ngô Gia Huy/ })
    .filter({ visible: true })
    .tap();
  await textOn(page, 'Lần sau mình đặt bàn lớn cho').waitFor({ state: 'detached' });
  // Recording has to start before the message is sent. The list fills later, so it is polled
  // below.
  const sent = service.record('/chat/message/send');
  await send(page, 'Mười người nha');
  await textOn(page, 'Mười người nha').waitFor();
  // Matching against a list of one also demands that exactly one request was made. Its thread id
  // shows that writing among the replies was enough to make the message a reply.
  await expect.poll(() => sent).toMatchObject([{ text: 'Mười người nha', repliedThreadId: expect.any(String) }]);
});
