/*
 * Drives the photo and video viewers in a browser page, with a new service and a new page for each
 * test. The page sits in a shared variable that the helpers read, and its context is closed
 * afterwards. The helpers judge by what is on the screen and whether the video really plays.
 * Gestures take effect with a delay, so most results are polled.
 */
import type { Page } from 'playwright-core';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { allowErrors, FAILED_CALL, openFixture } from '../../e2e/phone';
import { buildFor, newService } from '../../e2e/service';
import { swipe } from '../../platform/touch/finger';

let page: Page;

const button = (name: string) => page.getByRole('button', { name, exact: true });
const shownPhoto = () =>
  page.evaluate(() => {
    // Takes the topmost element in the middle of the screen, so a photo that is covered or off to
    // the side doesn't count. The result is the last part of its address, such as "pho".
    const photo = document.elementFromPoint(innerWidth / 2, innerHeight / 2)?.closest('img')?.src;
    return photo?.split('/').at(-1);
  });
/**
 * Also false if there is no video element, because undefined isn't equal to false.
 */
const isVideoPlaying = () => page.evaluate(() => document.querySelector('video')?.paused === false);

beforeEach(async () => {
  const service = await newService();
  page = await openFixture('zelto-app-base/media/viewers.fixture.tsx', { build: buildFor(service) });
});
afterEach(() => page.context().close());

/** Opens the second of three photos. They appear in any order. */
async function openPhoto() {
  // The name alone can match several photos, so the image address inside the button picks the
  // right one.
  await button('Ảnh')
    .filter({ has: page.locator('img[src$="/pho"]') })
    .tap();
  await expect.poll(shownPhoto).toBe('pho');
}

test('swiping shows the other photos, and a video below pauses meanwhile', async () => {
  await button('Phát').tap();
  await expect.poll(isVideoPlaying).toBe(true);
  await openPhoto();
  expect(await isVideoPlaying()).toBe(false);
  await swipe(page, { from: { x: 350, y: 400 }, by: { x: -300 } });
  await expect.poll(shownPhoto).toBe('sen');
  await page.evaluate(() => globalThis.phoneTest!.back!());
  await expect.poll(isVideoPlaying).toBe(true);
});

test('a photo springs back after a short drag; a long drag closes it without touching the screen below', async () => {
  await openPhoto();
  const drag = (y: number) => swipe(page, { from: { x: 100, y: 700 }, by: { y }, rest: 100 });
  // The distance that closes a photo lies between these 60 pixels and the 90 below.
  await drag(-60);
  await page.waitForTimeout(500);
  expect(await shownPhoto()).toBe('pho');
  await drag(-90);
  await button('Đóng').waitFor({ state: 'detached' });
  // Leaves time for a stray tap to reach the screen below, which could open a photo again.
  await page.waitForTimeout(500);
  expect(await button('Đóng').count()).toBe(0);
});

test('a photo is saved to the phone, and a failed download shows an error', async () => {
  await openPhoto();
  // the buttons fade after five seconds, but keyboards still reach them
  const save = () => button('Lưu ảnh về máy').press('Enter');
  // Starts waiting before the key press, or a quick download could be missed.
  const saved = page.waitForEvent('download');
  await save();
  expect((await saved).suggestedFilename()).toMatch(/^zelto-\d+\.jpg$/);
  await page.getByRole('alertdialog', { name: 'Tải thành công' }).getByRole('button').tap();

  allowErrors(FAILED_CALL);
  // Set only now, so that the first save still gets the real photo.
  await page.route('**/media/get/pho', (route) => route.fulfill({ status: 404 }));
  await page.waitForTimeout(1000); // a second press within a second is ignored
  await save();
  await page.getByRole('alertdialog', { name: 'Lỗi khi tải' }).waitFor();
  await page.getByText('Đang tải').waitFor({ state: 'detached' });
});
