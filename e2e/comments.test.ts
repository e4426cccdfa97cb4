/*
 * Opens comments from notifications and checks where the list stands afterwards. A notification
 * has to bring its comment into view and highlight it, other people's new comments must not move
 * what is being read, and the user's own comment has to be scrolled to. The counts in the titles
 * tell when a new comment has reached the page, so the tests wait for them before they measure.
 */
import type { Page } from 'playwright-core';
import { swipe } from 'platform/touch/finger';
import { expect, test } from 'vitest';
import { paths } from 'zelto-app-base/service-client/paths';
import { openAsLan, tabOf } from './app';
import { commentAs, newService } from './service';

const title = (page: Page, text: string) => page.getByRole('heading', { name: text, exact: true, level: 1 });
const comment = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text }).last();

/** Whether the comment is highlighted and visible without scrolling. */
const standsOut = (page: Page, text: string) =>
  comment(page, text).evaluate((element) => {
    // The whole element has to lie within the window. Playwright's own visibility check wouldn't
    // do, as it also accepts elements that are scrolled out of view.
    const { top, bottom } = element.getBoundingClientRect();
    return element.ariaCurrent === 'true' && top >= 0 && bottom <= innerHeight;
  });

test('a notification opens its comment, however far down, and then the post', async () => {
  const service = await newService();
  // These comments come on top of the 48 that the post starts with, which gives the 198 in the
  // title.
  await Promise.all(Array.from({ length: 150 }, () => commentAs(service, 'lan')));
  const page = await openAsLan(service);
  await tabOf(page, 'Thông báo').tap();
  const open = (text: string) => page.getByRole('button', { name: text }).first().getByText(text.slice(-10)).tap();

  await open('Phạm Thu Hoa đã bình luận vào vop của bạn');
  await title(page, '198 Bình luận').waitFor();
  await expect.poll(() => standsOut(page, 'Nhìn hai đứa ăn mà vui lây')).toBe(true);
  await page.goBack();

  // A notification about a reply opens the replies to one comment. The button there leads on to
  // the whole post, where the comment that was replied to has to stand out.
  await open('Ngô Gia Huy đã trả lời bình luận của bạn');
  await title(page, '1 Trả lời').waitFor();
  await comment(page, 'Mình mời anh ấy ly trà gừng').waitFor();
  await page.getByRole('button', { name: 'Xem toàn bộ vop' }).tap();
  await title(page, '198 Bình luận').waitFor();
  await expect.poll(() => standsOut(page, 'mưa này thương mấy anh giao hàng')).toBe(true);
  await page.goBack();
  await title(page, '1 Trả lời').waitFor();
});

test('keeps the reader’s position when others write comments, and scrolls to the user’s own', async () => {
  const service = await newService();
  const seen = service.record(paths.seenComments) as { ids: string[] }[];
  const page = await openAsLan(service);
  await tabOf(page, 'Thông báo').tap();
  await page.getByRole('button', { name: 'Phạm Thu Hoa đã bình luận' }).first().getByText('đã bình luận').tap();
  await title(page, '48 Bình luận').waitFor();
  // Each round of the poll swipes 400 px further until the comment is found. The rest after a
  // swipe keeps the list from rolling on.
  const read = comment(page, 'Hủ tiếu gõ!');
  await expect
    .poll(async () => {
      await swipe(page, { from: { x: 190, y: 600 }, by: { y: -400 }, time: 200, rest: 100 });
      return read.isVisible();
    })
    .toBe(true);
  // The list has to be still before the place is taken, or the later comparison would measure its
  // own movement.
  await page.waitForTimeout(500);
  const place = await read.boundingBox();
  await commentAs(service, 'minh');
  await title(page, '49 Bình luận').waitFor();
  await page.waitForTimeout(500);
  expect(await read.boundingBox()).toEqual(place);

  // Scrolls up and down again, so that comments that were already on the screen come into view a
  // second time. The pauses give the page time to report them.
  await swipe(page, { from: { x: 190, y: 300 }, by: { y: 400 }, time: 200, rest: 100 });
  await page.waitForTimeout(1500);
  await swipe(page, { from: { x: 190, y: 600 }, by: { y: -400 }, time: 200, rest: 100 });
  await page.waitForTimeout(1500);
  const told = seen.flatMap(({ ids }) => ids);
  // More than five ids make sure that there is something to compare. The set is as large as the
  // list if no comment was reported twice.
  expect(told.length).toBeGreaterThan(5);
  expect(new Set(told).size).toBe(told.length);

  await page.getByRole('textbox').tap();
  await page.keyboard.type('Chốt phở!');
  await page.getByRole('button', { name: 'Gởi' }).tap();
  await title(page, '50 Bình luận').waitFor();
  await expect.poll(() => comment(page, 'Chốt phở!').isVisible()).toBe(true);
  // The user's own comment has to be below the top edge, so the list must have moved to it.
  expect((await comment(page, 'Chốt phở!').boundingBox())!.y).toBeGreaterThan(0);
});
