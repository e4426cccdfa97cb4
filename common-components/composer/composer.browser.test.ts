/*
 * Drives the composer fixture through real taps, text input and swipes, once per kind of phone for
 * the keyboard test and once for picking media. What the page did is read back through the global
 * composerFixture: callback names in events, layout positions in places, photos and the playing
 * one in store. The events list grows for the life of the page, so each later expectation repeats
 * or skips what earlier steps added, and the steps can't be reordered freely.
 */
import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { swipe } from 'platform/touch/finger';
import { expect, test } from 'vitest';
import { allowErrors, newPhone, openFixture } from '../../e2e/phone';

const SCREEN = { width: 393, height: 851 };
const KEYBOARD = 280;

/** On Android the page ends above the keyboard; on iPhones the keyboard covers the page. */
const KEYBOARDS: Record<string, (page: Page, height: number) => Promise<void>> = {
  // With the keyboard open the page is 851 - 280 = 571 high. A height of 0 restores the full
  // screen, which is how the test closes the keyboard.
  android: (page, height) => page.setViewportSize({ ...SCREEN, height: SCREEN.height - height }),
  ios: (page, height) => page.evaluate((covered) => phoneTest!.keyboard!.show(covered), height),
};

test.each(Object.keys(KEYBOARDS))('on %s one keyboard replaces another without moving anything else', async (os) => {
  // the fixture has no service
  allowErrors('/v1/gifs/');
  const page = await openFixture('common-components/composer/composer.fixture.tsx', { device: { os } }, await newPhone());
  const field = page.getByRole('textbox');
  // Tells whether the field has the focus, and so whether the system keyboard would belong to it.
  const isWritten = () => field.evaluate((element) => element === document.activeElement);
  await field.tap();
  await KEYBOARDS[os]!(page, KEYBOARD);
  await page.keyboard.insertText('ab');
  // Leaves the caret between "a" and "b". The emoji inserted later must land there although the
  // field has lost the focus by then.
  await page.keyboard.press('ArrowLeft');
  // The field must have moved above 571 before recording starts, otherwise the opening of the
  // keyboard itself would add a second position.
  await expect.poll(async () => (await field.boundingBox())!.y).toBeLessThan(SCREEN.height - KEYBOARD);

  // records the position of the field and the last comment in every frame
  const lastComment = page.getByText('Bình luận 30');
  await lastComment.scrollIntoViewIfNeeded();
  await field.evaluate(
    (element, comment) => {
      const look = () => {
        const [below, above] = [element, comment!].map((one) => Math.round(one.getBoundingClientRect().top));
        // A set keeps equal entries once, so a layout that stands still leaves a single entry
        // however many frames are drawn.
        composerFixture.places.add(`${above} ${below}`);
        requestAnimationFrame(look);
      };
      look();
    },
    await lastComment.elementHandle(),
  );
  const photos = page.getByRole('button', { name: 'Ảnh gần đây' });
  await photos.tap();
  await page.getByRole('button', { name: 'Cho phép' }).waitFor();
  await expect.poll(isWritten).toBe(false);
  await page.getByRole('button', { name: 'Nhãn dán', expanded: false }).tap();
  await page.getByRole('button', { name: 'Cho phép' }).waitFor({ state: 'detached' });
  await photos.tap();
  await page.getByRole('button', { name: 'Cho phép' }).waitFor();
  // The system keyboard goes away while the photo panel is open, so the panel has to hold the
  // space for the positions to stay the same.
  await KEYBOARDS[os]!(page, 0);
  await page.evaluate(() => composerFixture.bar!.onInsertText('😀'));
  expect(await field.textContent()).toBe('a😀b');

  await photos.tap();
  // Checked without polling: the focus must already be back in the field when the tap returns.
  expect(await isWritten()).toBe(true);
  await KEYBOARDS[os]!(page, KEYBOARD);
  await page.getByRole('button', { name: 'Cho phép' }).waitFor({ state: 'detached' });
  // Gives the frames drawn after the panel has gone time to be recorded too.
  await page.waitForTimeout(100);
  expect(await page.evaluate(() => [...composerFixture.places])).toHaveLength(1);
  // Switching between the two panels and inserting the emoji add no events, and "editing" is told
  // once for the whole session.
  expect(await page.evaluate(() => composerFixture.events)).toEqual(['focus', 'editing', 'blur', 'focus']);

  // when the phone closes the keyboard, the field keeps the focus
  await KEYBOARDS[os]!(page, 0);
  await photos.tap();
  await expect.poll(isWritten).toBe(false);
});

test('a picked photo is added to the others, plays in the middle, and is returned with one press', async () => {
  const page = await openFixture('common-components/composer/composer.fixture.tsx');
  const events = () => page.evaluate(() => composerFixture.events);
  await page.getByRole('button', { name: 'Ảnh gần đây' }).tap();
  await page.getByRole('button', { name: 'Cho phép' }).tap();
  // The wait is set up before the tap, because an event fired earlier would be missed.
  const asking = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Chọn ảnh và video' }).tap();
  const files = ['bien.jpg', 'thuyen.mp4', 'sen.jpg'].map((name) => {
    return { name, mimeType: '', buffer: readFileSync(new URL(`../../service/media/${name}`, import.meta.url)) };
  });
  await (await asking).setFiles(files);
  const send = page.getByRole('button', { name: 'Gởi', exact: true });
  // One button for each of the three files, and the bar's own with the same label.
  await expect.poll(() => send.count()).toBe(4);
  expect(await events()).toEqual(['editing', 'picked 3']);
  await send.nth(1).tap();
  // A second tap on the same photo must not return it twice, so "picked 1" appears once below.
  await send.nth(1).tap();
  expect(await events()).toEqual(['editing', 'picked 3', 'picked 1']);

  await swipe(page, { from: { x: 300, y: 750 }, by: { x: -180 }, rest: 100 });
  // Runs inside the page, so it may use page globals but no variables of this test. It gives -1
  // while no listed photo is the active player.
  const played = () => {
    const { cameraRollState, mediaState } = composerFixture.store.getState();
    return cameraRollState.photos.findIndex(({ id }) => id === mediaState.activePlayerId);
  };
  await expect.poll(() => page.evaluate(played)).toBe(1);

  // The first press is taken by the open panel. The second finds nothing to close and gives false,
  // which holds only once the panel has gone, hence the wait between them.
  expect(await page.evaluate(() => composerFixture.pressBack())).toBe(true);
  await send.nth(1).waitFor({ state: 'detached' });
  expect(await page.evaluate(() => composerFixture.pressBack())).toBe(false);
  expect((await events()).slice(3)).toEqual(['end']);
});
