/*
 * Checks both ways an icon can appear, as text and as a picture, on the fixture page in a real
 * browser.
 */
import { expect, test } from 'vitest';
import { allowErrors, openFixture } from '../e2e/phone';

test('draws icons from their font, also if it fails to load at first, and always provides them as pictures', async () => {
  allowErrors('/Lost.ttf');
  const page = await openFixture('platform/icons.fixture.tsx');
  // The fixture sets its pictures in one go, so once the third is there, the other two are as
  // well.
  await page.locator('img').nth(2).waitFor();
  expect(await page.getByTestId('camera').boundingBox()).toMatchObject({ width: 32, height: 32 });
  // Without a character the text has no width of its own, so the icon sets its box to 32 by 32
  // explicitly.
  expect(await page.getByTestId('no-such-glyph').boundingBox()).toMatchObject({ width: 32, height: 32 });

  const painted = await page.locator('img').evaluateAll((images) =>
    (images as HTMLImageElement[]).map((image) => {
      const canvas = Object.assign(document.createElement('canvas'), { width: 50, height: 50 });
      const context = canvas.getContext('2d')!;
      context.drawImage(image, 0, 0, 50, 50);
      const { data } = context.getImageData(0, 0, 50, 50);
      // Every fourth byte is a pixel's alpha value, so one nearly opaque pixel is enough to prove
      // that something was drawn.
      const isPainted = data.some((value, index) => index % 4 === 3 && value > 200);
      return { size: [image.width, image.height], pixels: image.naturalWidth, isPainted };
    }),
  );
  // The glyph is drawn at 25 times a pixel ratio of 2, thus 50 pixels wide, while the empty
  // picture is a single transparent pixel stretched to 25.
  expect(painted).toEqual([
    { size: [25, 25], pixels: 50, isPainted: true },
    { size: [25, 25], pixels: 1, isPainted: false },
    { size: [25, 25], pixels: 1, isPainted: false },
  ]);

  // The font is requested again 5 seconds after its failure, and now receives a working file under
  // the same family name.
  await page.route('**/Lost.ttf', (route) => route.continue({ url: route.request().url().replace('Lost', 'Feather') }));
  await page.waitForFunction(() =>
    Array.from(document.fonts).some(({ family, status }) => /Lost/.test(family) && status === 'loaded'),
  );
});
