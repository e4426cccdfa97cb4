/*
 * Exercises the list of conversations by touch, with a new service for each test: typing notices,
 * order, swipe actions, selection, strangers' chats and replies that fail or hang. Rows are found
 * by a part of their text. Swipes aim at measured coordinates, so their helper waits for running
 * transitions before it measures a row and again before the caller taps one of the revealed
 * buttons.
 */
import type { Page } from 'playwright-core';
import { swipe } from 'platform/touch/finger';
import { expect, test } from 'vitest';
import { paths } from 'zelto-app-base/service-client/paths';
import { badgeOf, openAsLan, openAsLanAndMinh, openTab, pullDown } from './app';
import { newService } from './service';

const TAB = 'Tin nhắn';
const LISTED = '[data-index]';

/**
 * The text can be a name, a message, or both without a gap, as in "Trần MinhTới nơi rồi", because
 * a row's text is matched as one string.
 */
const rowOf = (page: Page, name: string) => page.locator(LISTED).filter({ visible: true, hasText: name });
/**
 * Exact names are case-sensitive, which keeps "Xóa" for a single chat apart from "XÓA" for the
 * selected ones.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).filter({ visible: true });

/** The texts of all visible conversations, from top to bottom. */
const textsOf = (page: Page) =>
  page
    .locator(LISTED)
    .filter({ visible: true })
    .evaluateAll((rows) =>
      rows
        .toSorted((one, other) => one.getBoundingClientRect().top - other.getBoundingClientRect().top)
        .map((row) => row.textContent ?? ''),
    );

/** In a busy browser, animations may end late. Those of covered screens don't even start. */
const standsStill = (page: Page) =>
  page.evaluate(async () => {
    // Other kinds of animation are left out, since one that repeats endlessly would never finish
    // and would hang the wait.
    const transitions = document.getAnimations().filter((animation) => {
      const { target } = animation.effect as KeyframeEffect;
      return animation instanceof CSSTransition && target?.checkVisibility();
    });
    // A cancelled transition rejects its promise. That counts as standing still too, whereas
    // Promise.all would throw.
    await Promise.allSettled(transitions.map(({ finished }) => finished));
  });

async function openActions(page: Page, name: string): Promise<void> {
  await standsStill(page);
  // A row at x 0 and y 200 that is 393 wide and 80 high is touched at (353, 240), and the finger
  // ends at x 103. The box must be measured after the row has come to rest, or the touch could
  // land beside it.
  const { x, y, width, height } = (await rowOf(page, name).boundingBox())!;
  // as a single movement, which is all that a busy phone reports
  await swipe(page, { from: { x: x + width - 40, y: y + height / 2 }, by: { x: -250 }, time: 0, rest: 100 });
  await rowOf(page, name).getByRole('button', { name: 'Tùy chọn', expanded: true }).waitFor();
  await standsStill(page);
}

test('shows who is typing, and moves a chat with a new message to the top until it is read', async () => {
  const service = await newService();
  const [lan, minh] = await openAsLanAndMinh(service);
  await openTab(lan, TAB);
  await openTab(minh, TAB);
  await rowOf(minh, 'Nguyễn Thị Lan').tap();
  const field = minh.getByRole('textbox', { name: 'Tin nhắn' }).filter({ visible: true });
  await field.tap();
  // the text disappears one second after the last letter
  const isShown = rowOf(lan, 'Trần Minhđang soạn tin').waitFor();
  // Eleven letters at 100 ms each take about 1.1 seconds. The wait for the notice is already
  // running by then, so it is noticed even if it has gone when the typing ends.
  await minh.keyboard.type('Tới nơi rồi', { delay: 100 });
  await isShown;
  await button(minh, 'Gởi').tap();
  // Rows are sorted by their position on the screen, which needn't be their order in the document,
  // so the first text is that of the topmost chat.
  await expect.poll(async () => (await textsOf(lan))[0]).toMatch(/Trần Minh.*Tới nơi rồi.*2$/);

  // at its right end, where the hidden button for its actions is too
  await rowOf(lan, 'Trần Minh').tap({ position: { x: 380, y: 40 } });
  await lan.getByRole('textbox', { name: 'Tin nhắn' }).filter({ visible: true }).waitFor();
  await lan.goBack();
  await button(lan, 'Sửa').waitFor();
  await expect.poll(() => rowOf(lan, 'Trần MinhTới nơi rồi').getByLabel('Chưa xem').count()).toBe(0);
});

test('mutes and deletes chats by swiping, and restores a chat that the service refuses to delete', async () => {
  const service = await newService();
  const page = await openAsLan(service, { callsFail: true });
  await openTab(page, TAB);
  await rowOf(page, 'Vũ Thanh Thảo').waitFor();
  await openActions(page, 'Vũ Thanh Thảo');
  await button(page, 'Im lặng').tap();
  await page.getByText('Trong 1 giờ').tap();
  await page.getByText('Trong 1 giờ').waitFor({ state: 'detached' });
  await rowOf(page, 'Vũ Thanh Thảo').getByRole('img', { name: 'Im lặng' }).waitFor();

  const placeOf = (name: string) => rowOf(page, name).getAttribute('data-index');
  // The refusal is held back for half a second, which leaves time to see the row vanish before it
  // returns.
  service.fault({ path: paths.deleteConversations, status: 500, delayMs: 500 });
  await openActions(page, 'Vũ Thanh Thảo');
  await button(page, 'Xóa').tap();
  await rowOf(page, 'Vũ Thanh Thảo').waitFor({ state: 'detached' });
  // Reading the attribute waits for the row to exist, so this covers its return as well as its
  // place.
  await expect.poll(() => placeOf('Vũ Thanh Thảo')).toBe('2');
  await button(page, 'Đóng').tap();
  // The swipe that follows gets bare coordinates, so whatever still covered the row would catch
  // it.
  await button(page, 'Đóng').waitFor({ state: 'detached' });
  await openActions(page, 'Vũ Thanh Thảo');
  await button(page, 'Xóa').tap();
  await rowOf(page, 'Vũ Thanh Thảo').waitFor({ state: 'detached' });
});

test('selects and deletes several chats at once, and moves an accepted stranger’s chat to the others', async () => {
  const page = await openAsLan(await newService());
  await openTab(page, TAB);
  // a row that was opened by a swipe can be selected too
  await openActions(page, 'Trần Minh');
  await button(page, 'Sửa').tap();
  for (const name of ['Trần Minh', 'Lớp gốm']) await rowOf(page, name).getByRole('checkbox').tap();
  await button(page, 'XÓA').tap();
  await rowOf(page, 'Lớp gốm').waitFor({ state: 'detached' });
  // One tap deletes both chats, so once the first row has gone, the second is checked without
  // further waiting.
  expect(await rowOf(page, 'Trần Minh').count()).toBe(0);
  await button(page, 'Sửa').waitFor();

  // The name matches in part, so the tab is still found when its label carries a number, as in
  // "Người lạ, 1".
  const strangers = page.getByRole('tab', { name: 'Người lạ' });
  await strangers.tap();
  await button(page, 'ĐỌC').tap();
  await openActions(page, 'Võ Quốc Khánh');
  await button(page, 'Chấp nhận').tap();
  await rowOf(page, 'Võ Quốc Khánh').waitFor({ state: 'detached' });
  expect(await strangers.getAttribute('aria-label')).toBe('Người lạ, 1');
  await page.goBack();
  await rowOf(page, 'Võ Quốc Khánh').waitFor();
  expect(await badgeOf(page, TAB)).toBe('9+');
});

test('loads the list although the service does not answer that messages were seen', async () => {
  const service = await newService();
  // With push messages held back for a minute, the new text has to reach the list through the
  // reload that the pull starts.
  service.fault({ path: '/push', delayMs: 60_000, times: Infinity });
  const seen = service.record(paths.changeMessageStatus);
  service.fault({ path: paths.changeMessageStatus, delayMs: 60_000, times: Infinity });
  const page = await openAsLan(service, { callsFail: true });
  await openTab(page, TAB);
  await rowOf(page, 'Trần Minh').tap({ position: { x: 380, y: 40 } });
  await page.getByRole('textbox', { name: 'Tin nhắn' }).filter({ visible: true }).waitFor();
  // The status call must be on its way before the list is pulled, or there would be nothing for
  // the reload to get stuck behind. Its answer is 60 seconds away, while the new row has to appear
  // within 8.
  await expect.poll(() => seen.length).toBe(1);
  await page.goBack();
  await button(page, 'Sửa').waitFor();
  const headers = { 'Content-Type': 'application/json', 'X-ACCESS-TOKEN': 'thao.phone' };
  const body = JSON.stringify({ cid: 'a', conversationId: 'lan-thao', text: 'Trễ chút nha' });
  expect((await fetch(service.url + paths.sendMessage, { method: 'POST', headers, body })).status).toBe(200);
  await pullDown(page);
  // long before that request would time out
  await rowOf(page, 'Trễ chút nha').waitFor({ timeout: 8000 });
});
