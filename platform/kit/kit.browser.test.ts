/*
 * Tries the kit's components in a real browser, on the fixture page. The tests use touches and
 * keys as a user would, then read the result from accessibility attributes and visible text.
 */
import { expect, test } from 'vitest';
import { allowErrors, openFixture } from '../../e2e/phone';
import { swipe } from '../touch/finger';

/**
 * One avatar on the page asks for a picture that doesn't exist, so its error is expected.
 */
const open = async (over = '') => {
  allowErrors('/missing.png');
  const page = await openFixture(`platform/kit/kit.fixture.tsx&over=${over}`);
  await page.getByText('Avatar').waitFor();
  return page;
};

test('moves a slider by finger and arrow keys, and selects stars', async () => {
  const page = await open();
  const slider = page.getByRole('slider');
  const { x, y, width, height } = (await slider.boundingBox())!;
  // Goes far past the right end to check that the value stops at the maximum.
  await swipe(page, { from: { x: x + 20, y: y + height / 2 }, by: { x: width * 2 } });
  expect(await slider.getAttribute('aria-valuenow')).toBe('100');
  await slider.press('ArrowLeft');
  expect(await slider.getAttribute('aria-valuenow')).toBe('95');

  await page.getByRole('radio', { name: '5' }).tap();
  expect(await page.getByTestId('pressed').textContent()).toBe('5 stars');
});

test('closes a dialog by a drag, by back and by a touch beside it, but not by a short drag', async () => {
  const page = await open('dialog');
  const dialog = page.getByRole('dialog').last();
  const isOpen = async () => (await page.getByText('Đang tải xuống').count()) > 0;
  /** Waits until the dialog is fully open. */
  const rise = () =>
    expect
      .poll(async () => {
        // Without a box the sum is 0, so polling goes on instead of failing.
        const { y = 0, height = 0 } = (await dialog.boundingBox()) ?? {};
        return Math.round(y + height);
      })
      .toBe(851);
  await rise();
  const { y } = (await dialog.boundingBox())!;
  // The sheet's height is 96, so it closes from a drag of more than 33.6 pixels. These 15 are too
  // few, and it has to spring back.
  await swipe(page, { from: { x: 190, y: y + 20 }, by: { y: 15 }, rest: 100 });
  await rise();
  expect(await isOpen()).toBe(true);
  // Functions, so that each way runs only on its turn in the loop. The drag of 120 is well over
  // the limit, and the tap lands above the sheet.
  const ways: (() => Promise<unknown>)[] = [
    () => swipe(page, { from: { x: 190, y: y + 20 }, by: { y: 120 } }),
    () => page.touchscreen.tap(190, 200),
    () => page.keyboard.press('Escape'),
  ];
  for (const [index, leave] of ways.entries()) {
    await leave();
    await expect.poll(isOpen, { message: `way ${index}` }).toBe(false);
    // Opens the dialog again for the next way, and waits for its full height because the drag
    // starts from the position measured above.
    await page.getByText('Open the dialog').tap();
    await rise();
  }
});
