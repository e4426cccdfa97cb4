import type { Page } from 'playwright-core';
import { beforeAll, expect, test } from 'vitest';
import { newPhone, openFixture } from '../../e2e/phone';
import { buildFor, newService } from '../../e2e/service';

let page: Page;
let sendPictures: () => void;

beforeAll(async () => {
  const phone = await newPhone();
  const allowed = new Promise<void>((resolve) => (sendPictures = resolve));
  await phone.route('**/media/get/**', (route) => allowed.then(() => route.continue()));
  await phone.route('https://i.ytimg.com/**', (route) => route.fulfill({ contentType: 'image/svg+xml', body: '' }));
  page = await openFixture('common-components/posts/posts.fixture.tsx', { build: buildFor(await newService()) }, phone);
  await page.getByText('Săn mây thành công!').waitFor();
});

const post = (title: string) => page.getByRole('article', { name: title });
const heights = () => page.getByRole('article').evaluateAll((posts) => posts.map((one) => one.getBoundingClientRect().height));

test('nothing moves as the pictures arrive, or as posts go out of sight and come back', async () => {
  const before = await heights();
  expect(before.length).toBeGreaterThan(10);
  const pictures = post('Săn mây thành công!').getByRole('img', { name: 'Ảnh' });
  const loaded = () => pictures.evaluateAll((all) => all.filter((one) => (one as HTMLImageElement).naturalWidth > 0).length);
  expect(await loaded()).toBe(0);
  sendPictures();
  await expect.poll(loaded).toBe(3);
  expect(await heights()).toEqual(before);

  /** What hibernates keeps its room in whole pixels. */
  const moved = async () => Math.max(...(await heights()).map((height, index) => Math.abs(height - before[index]!)));
  await page.evaluate(() => drawPosts({ active: false, focused: false }));
  await expect.poll(() => pictures.count()).toBe(2);
  await expect.poll(() => post('Bốn ngày ở Hội An').getByRole('img', { name: 'Ảnh' }).count()).toBe(0);
  expect(await moved()).toBeLessThan(1);
  await page.evaluate(() => drawPosts({ active: true }));
  await expect.poll(() => pictures.count()).toBe(3);
  expect(await moved()).toBe(0);
});
