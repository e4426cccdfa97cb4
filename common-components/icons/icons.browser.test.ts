/*
 * Measures the icons of the fixture in a real browser, then turns one into a picture and samples
 * its pixels.
 */
import { expect, test } from 'vitest';
import { openFixture } from '../../e2e/phone';

test('icons have the width of their glyphs, and can be converted to pictures in any colour', async () => {
  const page = await openFixture('common-components/icons/icons.fixture.tsx');
  // The fixture sets this function in its last statement, so its presence shows that the script
  // has run.
  await page.waitForFunction(() => Boolean(globalThis.drawPicture));
  const widths = () =>
    page.$$eval('#root [dir=auto]', (icons) => icons.map((icon) => Number(icon.getBoundingClientRect().width.toFixed(1))));
  // Listed in the order of the fixture, and polled because the widths are right only after the
  // fonts have loaded.
  await expect.poll(widths).toEqual([29.3, 20.3, 5.6, 218.3, 82.3, 20, 17.5, 20]);

  const colours = await page.evaluate(async () => {
    const { uri } = await drawPicture('grid-more', 25, '#00A08A');
    const image = Object.assign(new Image(), { src: uri });
    await image.decode();
    const { width, height } = image;
    const context = new OffscreenCanvas(width, height).getContext('2d')!;
    context.drawImage(image, 0, 0);
    // x and y are fractions of the picture, so the samples don't depend on its size in pixels.
    const colourAt = (x: number, y: number) => [...context.getImageData(x * width, y * height, 1, 1).data];
    return { tile: colourAt(0.28, 0.28), gap: colourAt(0.5, 0.5) };
  });
  // #00A08A is 0, 160, 138 in decimal. The gap in the centre must stay fully transparent.
  expect(colours).toEqual({ tile: [0, 160, 138, 255], gap: [0, 0, 0, 0] });
});
