/*
 * Checks that each row has its final height before its picture arrives. The test holds back the
 * picture responses, scrolls to row 200, then releases them and measures whether the row has
 * moved.
 */
import { expect, test } from 'vitest';
import { newPhone, openFixture } from '../../e2e/phone';
import type {} from './album.fixture';

test('pictures reserve their space while loading, so that scrolling to a row ends at the right place', async () => {
  const phone = await newPhone();
  let show = () => {};
  const isShown = new Promise<void>((resolve) => (show = resolve));
  await phone.route('**/pictures/*.svg', async (route) => {
    await isShown;
    const body = '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="900"/>';
    await route.fulfill({ contentType: 'image/svg+xml', body });
  });
  const page = await openFixture('common-components/media/album.fixture.tsx', {}, phone);
  await page.getByTestId('0').waitFor();
  await page.evaluate(() => album!.scrollToIndex({ index: 200, viewPosition: 0.5 }));
  const row = page.getByTestId('200');
  const isInMiddle = async () => {
    const { y, height } = (await row.boundingBox())!;
    // The centre of the row may be less than 2 pixels from 425.5, half of 851. With y 300 and
    // height 250 it is at 425 and passes.
    return Math.abs(y + height / 2 - 851 / 2) < 2;
  };
  await row.waitFor();
  await expect.poll(isInMiddle).toBe(true);
  show();
  await page.waitForFunction(() => {
    const { images } = document;
    return images.length > 0 && Array.from(images).every(({ naturalHeight }) => naturalHeight === 900);
  });
  // A late change of layout would follow the loading, so the row is measured again only after a
  // pause.
  await page.waitForTimeout(200);
  expect(await isInMiddle()).toBe(true);
});
