/*
 * Runs the posts fixture in a real browser and measures what only a real layout can show: stable
 * heights, text that fits and a comment that stays clear of the keyboard. The first test uses the
 * page opened in the setup, whose pictures are held back until the test releases them. The others
 * open their own card.
 */
import type { Page } from 'playwright-core';
import { beforeAll, expect, test } from 'vitest';
import { setConfigs } from 'zelto-app-base/model/configs';
import { postFeed } from 'zelto-app-base/service-client/posts';
import { newPhone, openFixture } from '../../e2e/phone';
import { buildFor, newService } from '../../e2e/service';

const FIXTURE = 'common-components/posts/posts.fixture.tsx';

let page: Page;
let sendPictures: () => void;
let switches: object;

beforeAll(async () => {
  switches = { build: buildFor(await newService()) };
  const phone = await newPhone();
  // The executor runs at once, so `sendPictures` is set before any picture is requested. Calling
  // it releases the waiting requests and lets later ones straight through.
  const allowed = new Promise<void>((resolve) => (sendPictures = resolve));
  await phone.route('**/media/get/**', (route) => allowed.then(() => route.continue()));
  // Answered locally with an empty image, so the result does not depend on the network.
  await phone.route('https://i.ytimg.com/**', (route) => route.fulfill({ contentType: 'image/svg+xml', body: '' }));
  page = await openFixture(FIXTURE, switches, phone);
  await page.getByText('Săn mây thành công!').waitFor();
});

const post = (title: string) => page.getByRole('article', { name: title });
const heights = () => page.getByRole('article').evaluateAll((posts) => posts.map((one) => one.getBoundingClientRect().height));

test('keeps its layout while pictures load and posts leave and re-enter the screen', async () => {
  const before = await heights();
  // Guards against a feed that failed to load, for which comparing heights would prove nothing.
  expect(before.length).toBeGreaterThan(10);
  const pictures = post('Săn mây thành công!').getByRole('img', { name: 'Ảnh' });
  // `naturalWidth` is 0 until the picture data has arrived, so this counts loaded pictures and not
  // merely drawn elements.
  const loaded = () => pictures.evaluateAll((all) => all.filter((one) => (one as HTMLImageElement).naturalWidth > 0).length);
  // Proves that `before` was measured without pictures; otherwise the comparison below would pass
  // trivially.
  expect(await loaded()).toBe(0);
  sendPictures();
  await expect.poll(loaded).toBe(3);
  expect(await heights()).toEqual(before);

  /** Hibernating views keep their size rounded to whole pixels. */
  const moved = async () => Math.max(...(await heights()).map((height, index) => Math.abs(height - before[index]!)));
  await page.evaluate(() => drawPosts({ active: false, focused: false }));
  // An inactive post keeps two of its three pictures, while the other post checked below gives up
  // all of its own. Waiting for both ensures that the heights are measured after the change.
  await expect.poll(() => pictures.count()).toBe(2);
  await expect.poll(() => post('Bốn ngày ở Hội An').getByRole('img', { name: 'Ảnh' }).count()).toBe(0);
  expect(await moved()).toBeLessThan(1);
  await page.evaluate(() => drawPosts({ active: true }));
  await expect.poll(() => pictures.count()).toBe(3);
  // Once active again, the posts must return to their exact heights; the tolerance of one pixel
  // applies only to the inactive state.
  expect(await moved()).toBe(0);
});

test('shows a short text completely, even a single long word or link', async () => {
  // A separate service keeps the new post out of the feed the other tests use.
  const service = await newService();
  setConfigs({ serviceUrl: service.url });
  // Makes a word of 56 letters and a link of 55 characters, neither with a space at which a line
  // could break.
  const { feed } = await postFeed('lan.test', { description: `${'Nghiêng'.repeat(8)} https://tin.vn/${'duongdan'.repeat(5)}` });
  const card = await openFixture(`${FIXTURE}&card=${feed!.id}`, { build: buildFor(service) });
  const text = card.getByText('Nghiêng');
  const { x, width } = (await text.boundingBox())!;
  expect([x > 0, x + width < 393]).toEqual([true, true]);
  // A positive difference would mean that text runs beyond its box and is cut off.
  expect(await text.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBeLessThanOrEqual(0);
});

test('keeps the answered comment visible above the keyboard', async () => {
  const card = await openFixture(`${FIXTURE}&card=hoi-an`, switches);
  const comment = card.getByRole('article', { name: 'Lý Thùy Trang' });
  await card.getByRole('textbox').waitFor();
  await comment.getByRole('button', { name: 'Trả lời' }).tap();
  await card.evaluate(() => phoneTest!.keyboard!.show(300));
  // Distance from the bottom of the comment to the top of the input. A comment at 200 with a
  // height of 80 and an input at 320 give 40; a negative value means that the comment is covered.
  const gap = async () => {
    const { y, height } = (await comment.boundingBox())!;
    const bar = (await card.getByRole('textbox').boundingBox())!;
    return bar.y - y - height;
  };
  await expect.poll(gap).toBeGreaterThan(0);
  // The poll above can succeed while the page is still moving, so the upper limit is checked only
  // after it has had time to settle.
  await card.waitForTimeout(500);
  // the line with the addressee's name is between them
  expect(await gap()).toBeLessThan(60);
});
