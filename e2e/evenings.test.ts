/*
 * Walks through the same long visit twice, once with a screen reader and once with the keyboard:
 * signing in, reacting to a post, commenting, sending a message and posting. After a step that
 * opens or closes something, the tests check where the focus went or what the page's title says,
 * because users who can't see or point depend on that. Each step starts from the place where the
 * previous one left the focus, so their order matters.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { LAN, openApp, watchGuide } from './app';
import { startScreenReader } from './screenReader';
import { newService } from './service';

/** They take half a minute on a machine that does nothing else. */
const WHOLE_EVENING = { timeout: 180_000 };

test('signs in, reacts, comments, answers a message and posts with a screen reader', WHOLE_EVENING, async () => {
  const page = await openApp(await newService());
  const { find, press, write, waitForFocus } = await startScreenReader(page);
  await press('button', 'Đồng ý');
  await press('tab', 'Chức năng');
  await press('button', 'Đăng nhập');
  await write('Số điện thoại', LAN.number);
  await press('button', 'Tiếp tục');
  await write('Mã xác minh', '123456');

  await press('tab', 'Vek');
  await watchGuide(page);
  await find('article', 'Trần Minh');
  // Before it is pressed, the button's name ends with a count. Afterwards it is found by the plain
  // name, and the focus must still be on it.
  await press('button', /^Thích, \d/);
  await waitForFocus('button', 'Thích');
  await write('Viết bình luận', 'Chạy giỏi quá!');
  await press('button', 'Gởi');
  await find('StaticText', 'Chạy giỏi quá!');
  // The first comment brings up the rules for comments, which take the focus and have to be closed
  // before the visit goes on.
  await waitForFocus('heading', 'Quy định bình luận');
  await press('button', 'Đóng');

  await press('tab', /^Tin nhắn/);
  await press('button', /Trần Minh Đã gởi/);
  await waitForFocus('heading', 'Trần Minh');
  expect(await page.title()).toBe('Trần Minh');
  await press('button', 'Trả lời');
  await write('Tin nhắn', 'Mai chạy nha');
  await press('button', 'Gởi');
  await find('StaticText', 'Mai chạy nha');
  await press('button', 'Quay lại');
  // Going back puts the focus on the row of the chat that was left, and its name already contains
  // the message just sent.
  await waitForFocus('button', /Trần Minh.* Mai chạy nha/);

  await press('tab', 'Vek');
  await press('button', 'Đăng bài mới');
  await waitForFocus('heading', 'Đăng bài mới');
  await write('Tiêu đề vop', 'Tối nay');
  await write('Nội dung vop', 'Nghe nhạc thôi');
  await press('button', 'Đăng');
  await find('heading', 'Tối nay');
  expect(await page.title()).toBe('Vek');
});

/** The most key presses that it may take to reach a control. */
const LONGEST_WAY = 60;

/** After this time the buttons of the photo viewer have faded, in ms. */
const FADING_TIME = 5500;

/** Presses the key until the control has the focus. */
async function go(page: Page, role: 'button' | 'tab' | 'textbox', name: string | RegExp, key = 'Tab'): Promise<void> {
  const target = page.getByRole(role, { name, exact: true });
  await target.first().waitFor();
  // Checks the focus before each press, so a control that already has it takes none. If 60 presses
  // haven't reached it, the expectation fails and names the key and the control.
  for (let presses = 0; !(await target.and(page.locator(':focus')).count()); presses += 1) {
    expect(presses, `presses of ${key} without coming to ${role} "${name}"`).toBeLessThan(LONGEST_WAY);
    await page.keyboard.press(key);
  }
}

test('signs in, reads, reacts, comments, sends a message and posts with the keyboard', WHOLE_EVENING, async () => {
  const page = await openApp(await newService());
  const press = async (role: 'button' | 'tab', name: string | RegExp, key?: string) => {
    await go(page, role, name, key);
    await page.keyboard.press('Enter');
  };
  const write = async (name: string, text: string) => {
    await go(page, 'textbox', name);
    await page.keyboard.type(text);
  };
  await press('button', 'Đồng ý');
  await page.getByRole('tablist').waitFor();
  // the tutorial turns to the next card and back, and the focus with it
  await watchGuide(page);
  await press('tab', 'Chức năng');
  await press('button', 'Đăng nhập');
  await write('Số điện thoại', LAN.number);
  await press('button', 'Tiếp tục');
  await write('Mã xác minh', '123456');
  // Waits until the profile can be edited, which shows that signing in is complete before the tab
  // is changed.
  await page.getByRole('button', { name: 'Sửa thông tin' }).waitFor();

  await press('tab', 'Vek');
  await page.locator('[data-page]:not([inert])').getByRole('article', { name: 'Trần Minh' }).waitFor();
  await go(page, 'button', 'Trần Minh');
  // Gives undefined while the focus is outside the card in front, as it can be during a turn.
  const focusedCard = () =>
    page.evaluate(() => document.activeElement!.closest('[data-page]:not([inert])')?.getAttribute('data-page'));
  const firstCard = await focusedCard();
  const cards = [firstCard];
  for (const key of ['ArrowRight', 'ArrowRight', 'ArrowLeft', 'ArrowLeft']) {
    await page.keyboard.press(key);
    // Waits until the focus is in a card again and that card isn't the previous one. Otherwise the
    // old card could be noted a second time.
    await expect.poll(async () => [undefined, cards.at(-1)].includes(await focusedCard())).toBe(false);
    cards.push(await focusedCard());
  }
  // Two steps right and two left have to retrace the way: with cards A, B and C the list reads A,
  // B, C, B, A.
  expect(cards).toEqual([firstCard, cards[1], cards[2], cards[1], firstCard]);

  await press('button', 'Trần Minh');
  await expect.poll(() => page.title()).toBe('Trần Minh');
  // The back button comes before the focused place, so going backwards is the short way to it.
  await press('button', 'Quay lại', 'Shift+Tab');
  await expect.poll(() => page.title()).toBe('Vek');

  await press('button', 'Ảnh');
  await expect.poll(() => page.title()).toBe('Ảnh');
  await go(page, 'button', 'Đóng');
  // Waits until the buttons would have faded, to check that the row with the focus is still fully
  // opaque.
  await page.waitForTimeout(FADING_TIME);
  const opacity = page
    .locator('[data-fading]')
    .filter({ has: page.locator(':focus') })
    .evaluate((row) => getComputedStyle(row).opacity);
  expect(await opacity, 'focused buttons stay visible').toBe('1');
  await page.keyboard.press('Escape');
  await expect.poll(() => page.title()).toBe('Vek');

  await press('button', /^Thích, \d/);
  // The button changes its name and state when pressed, and must keep the focus, as the next step
  // goes on from there.
  await page.getByRole('button', { name: 'Thích', pressed: true }).and(page.locator(':focus')).waitFor();
  await write('Viết bình luận', 'Chạy giỏi quá!');
  await press('button', 'Gởi');
  await page.getByText('Chạy giỏi quá!').waitFor();
  await expect.poll(() => page.title()).toBe('Quy định bình luận');
  // Here the rules are closed with Escape, and the title shows that the feed is in front again.
  await page.keyboard.press('Escape');
  await expect.poll(() => page.title()).toBe('Vek');

  await press('tab', /^Tin nhắn/);
  await press('button', /Trần Minh Đã gởi/);
  await expect.poll(() => page.title()).toBe('Trần Minh');
  await write('Tin nhắn', 'Mai chạy nha');
  await press('button', 'Gởi');
  await page.getByText('Mai chạy nha').first().waitFor();
  // The message field is near the end of the chat, so the way back to the button at its start is
  // again taken with Shift+Tab.
  await press('button', 'Quay lại', 'Shift+Tab');
  await expect.poll(() => page.title()).toBe('Tin nhắn');

  await press('tab', 'Vek');
  await press('button', 'Đăng bài mới');
  await write('Tiêu đề vop', 'Tối nay');
  await write('Nội dung vop', 'Nghe nhạc thôi');
  await press('button', 'Đăng');
  await page.getByRole('heading', { name: 'Tối nay' }).waitFor();
});
