/*
 * Checks that taps and links lead to the right screen even when other screens cover the tabs, and
 * that focus follows touches while writing. The main test runs a table of steps on a single page:
 * one step covers the tabs, the next taps something, and the last waits for the screen that must
 * appear. The helpers at the top search only in the screen in front, because the steps leave
 * several screens open on top of each other.
 */
import type { Page } from 'playwright-core';
import { swipe, touch } from 'platform/touch/finger';
import { expect, test } from 'vitest';
import { agree, inFront, openApp, openAsLan, openTab, watchGuide } from './app';
import { allowErrors, FAILED_CALL } from './phone';
import { commentAs, newService } from './service';

/**
 * The match is narrowed by `and` before `first` picks, so the choice is made among the buttons in
 * front and not among all buttons of the page.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).and(inFront(page)).first();
const text = (page: Page, words: string | RegExp) => page.getByText(words).and(inFront(page)).last();
const field = (page: Page, name: string) => page.getByRole('textbox', { name }).and(inFront(page));
const heading = (page: Page, name: string) => page.getByRole('heading', { level: 1, name }).and(inFront(page));

/**
 * The result is ignored, so a bare tap or wait of a locator can serve as a step.
 */
type Step = (page: Page) => Promise<unknown>;

/**
 * The function runs in the page and can't see variables of the test, so the id travels as an
 * argument.
 */
const openPost = (page: Page, id: string) => page.evaluate((post) => phoneTest!.links!.send(`zelto://vop/${post}`), id);

/**
 * Holds a finger on the row until the text of the preview is visible, and only then lifts it. The
 * position is measured once, which is why the row must be at rest first.
 */
async function previewChat(page: Page): Promise<void> {
  await openTab(page, 'Tin nhắn');
  const row = text(page, 'Hội mê ăn');
  // wait until it has stopped moving
  await row.tap({ trial: true });
  const { x, y } = (await row.boundingBox())!;
  await touch(page, 'touchStart', { x: x + 10, y: y + 10 });
  await text(page, /chị giữ giùm/).waitFor();
  await touch(page, 'touchEnd');
}

async function changeCameraSettings(page: Page): Promise<void> {
  await openTab(page, 'Chức năng');
  await button(page, 'Cài đặt Chatcam').tap();
  await text(page, 'Có mật khẩu').waitFor();
}

/**
 * Ends with the second image of the post open, since `nth` counts from 0. Waiting for the close
 * button makes sure that the picture covers the tabs before the next step runs.
 */
async function lookAtPicture(page: Page): Promise<void> {
  await openTab(page, 'Vek');
  await openPost(page, 'meo-moi');
  await page.getByRole('article').and(inFront(page)).getByRole('img').nth(1).tap();
  await button(page, 'Đóng').waitFor();
}

/** Opens the page of a person who has commented on a link page, which was opened from a post. */
async function visitFromLink(page: Page): Promise<void> {
  await openTab(page, 'Tin nhắn');
  await openPost(page, 'ca-phe-nhat');
  await button(page, 'Cà phê sữa đá').tap();
  await text(page, 'Sữa trước, đá sau').waitFor();
  await page.getByRole('article').and(inFront(page)).getByRole('button', { name: 'Trần Minh' }).first().tap();
  await heading(page, 'Trần Minh').waitFor();
}

async function tapDetails(page: Page): Promise<void> {
  await button(page, 'Tùy chọn').tap();
  await button(page, 'Thông tin chi tiết').tap();
}

const tapBanner: Step = (page) => page.getByRole('button', { name: /Phạm Thu Hoa Đã bình luận/ }).tap();
const tapNotice: Step = (page) =>
  page.evaluate(() => phoneTest!.push!.tap({ data: { action: 'notify', type: 'feed-reply', threadId: 'mua-an-gi' } }));

const findPost: Step = (page) => text(page, 'Mưa vầy ăn gì?').waitFor();
const findPage =
  (name: string): Step =>
  (page) =>
    heading(page, name).waitFor();

/** Steps that cover the tabs, then a tap, and the screen that it must open. */
const LEADS: [name: string, cover: Step, tap: Step, arrive: Step][] = [
  ['a mention in the preview of a chat', previewChat, (page) => text(page, 'Nguyễn Thị Lan').tap(), findPage('Nguyễn Thị Lan')],
  ['the details of a message in there', previewChat, tapDetails, findPage('Thông tin chi tiết')],
  ['a banner above the preview', previewChat, tapBanner, findPost],
  ['a banner above the settings of the camera', changeCameraSettings, tapBanner, findPost],
  ['a notice above a picture', lookAtPicture, tapNotice, findPost],
  ['a notice above a post, its link and a person', visitFromLink, tapNotice, findPost],
  ['the chat with that person', visitFromLink, (page) => button(page, 'Chat').tap(), (page) => field(page, 'Tin nhắn').waitFor()],
];

test('taps open the right screen, whatever covers the tabs', async () => {
  const service = await newService();
  await commentAs(service, 'minh', { threadId: 'ca-phe-nhat', message: 'Đi uống nè' });
  // one post contains an external video, whose preview picture may not be available
  allowErrors(FAILED_CALL);
  const page = await openAsLan(service);
  // The leads share one page and run in order, so each depends on the previous one having returned
  // to the tabs. The first failure ends the loop.
  for (const [name, cover, tap, arrive] of LEADS) {
    const lead = async () => {
      await cover(page);
      // The comment that causes the banner is written only after the cover is open, so the banner
      // appears above it. The step is recognised by identity: a lead that wraps tapBanner in
      // another function would get no comment.
      if (tap === tapBanner) await commentAs(service, 'hoa');
      await tap(page);
      await arrive(page);
    };
    await lead().catch((failure) => expect.fail(`${name}: ${failure}`));
    // a tap on the selected tab returns to its first screen
    await page.getByRole('tablist').last().getByRole('tab', { selected: true }).tap();
  }
}, 240_000);

test('a tap anywhere on the text page opens the keyboard, and a swipe removes the focus from a card’s field', async () => {
  const page = await openAsLan(await newService());
  await openTab(page, 'Vek');
  await watchGuide(page);
  const post = page.getByRole('article').filter({ hasText: 'Nguyễn Hữu Cảnh lại thành sông rồi' });
  await field(page, 'Viết bình luận').tap();
  // Moves the finger from x = 300 to x = 50 within 200 ms.
  const turnCard = () => swipe(page, { from: { x: 300, y: 300 }, by: { x: -250 }, time: 200 });
  await turnCard();
  // The body is the active element when no field has the focus.
  await expect.poll(() => page.evaluate(() => document.activeElement === document.body)).toBe(true);
  // the swipe that ends writing doesn't turn the card
  await page.waitForTimeout(500);
  await turnCard();
  // A card that has left the page has no box and counts as -1, so it passes just like one that has
  // moved beyond the left edge.
  await expect.poll(async () => (await post.boundingBox())?.x ?? -1).toBeLessThan(0);

  await button(page, 'Đăng bài mới').tap();
  const body = field(page, 'Nội dung vop');
  // A trial tap waits until the field can be tapped but doesn't touch it, so the focus can't come
  // from here.
  await body.tap({ trial: true });
  // Taps a point of the screen instead of the field's locator. The text goes to whatever has the
  // focus, so it arrives in the field only if this tap has focused it.
  await page.touchscreen.tap(200, 500);
  await page.keyboard.insertText('Chào cả nhà!');
  expect(await body.innerText()).toBe('Chào cả nhà!');
});

test('opens a post in the app from its public page', async () => {
  const service = await newService();
  const page = await openApp(service);
  // The origin is known only once the app is open, and the service gets it before its public page
  // is requested.
  service.appUrl = new URL(page.url()).origin;
  await page.goto(`${service.url}/vop/meo-moi`);
  await page.getByRole('link', { name: 'Mở trong Vek' }).tap();
  await agree(page);
  await heading(page, 'Bình luận').waitFor();
  await text(page, 'Nhà có thành viên mới').waitFor();
});
