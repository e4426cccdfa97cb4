/*
 * Opens one page with a media view for each kind of attachment and operates it by touch. All tests
 * share this page, its players and its event log, so their order matters: the log is compared as a
 * whole, and no earlier test may press a picture. YouTube addresses are answered locally.
 */
import type { Page } from 'playwright-core';
import { beforeAll, expect, test } from 'vitest';
import { touch } from 'platform/touch/finger';
import { newPhone, openFixture } from '../../e2e/phone';
import { buildFor, newService } from '../../e2e/service';

let page: Page;

beforeAll(async () => {
  const service = await newService();
  const phone = await newPhone();
  await phone.route('https://i.ytimg.com/**', (route) => route.fulfill({ path: 'service/media/pho.jpg' }));
  await phone.route('https://www.youtube.com/**', (route) => route.fulfill({ contentType: 'text/html', body: 'YouTube' }));
  page = await openFixture('common-components/media/media.fixture.tsx', { build: buildFor(service) }, phone);
});

/**
 * Anchored at both ends, because "video" alone would also match "another video" and "missing
 * video".
 */
const view = (name: string) => page.getByTestId(new RegExp(`^${name}$`));
/**
 * Names each running video by the first two parts of its path: /service/media/thuyen.mp4 becomes
 * "service media".
 */
const playing = () =>
  page.evaluate(() =>
    Array.from(document.querySelectorAll('video')).flatMap((video) =>
      video.paused ? [] : new URL(video.src).pathname.split(/[/.]/).slice(1, 3).join(' '),
    ),
  );

test('a picture with an unknown ratio is measured', async () => {
  const picture = view('picture that tells its shape').getByRole('button', { name: 'Ảnh' });
  await expect
    .poll(async () => {
      const { width, height } = (await picture.boundingBox())!;
      return (width / height).toFixed(1);
    })
    .toBe('1.5');
});

test('a press and a long press report which picture they hit', async () => {
  const picture = view('picture').getByRole('button', { name: 'Ảnh' });
  await picture.tap();
  const { x, y } = (await picture.boundingBox())!;
  await touch(page, 'touchStart', { x: x + 50, y: y + 50 });
  // The finger rests long enough for a long press. The exact list below also shows that lifting it
  // adds no second press.
  await page.waitForTimeout(800);
  await touch(page, 'touchEnd');
  await expect
    .poll(() => page.evaluate(() => mediaFixture.events))
    .toEqual([
      ['press', 'vinh-ha-long'],
      ['long press', 'vinh-ha-long'],
    ]);
});

test('only the media pressed last is playing', async () => {
  await view('video').getByRole('button', { name: 'Phát' }).tap();
  await expect.poll(playing).toEqual(['media get']);
  await view('another video').getByRole('button', { name: 'Phát' }).tap();
  await expect.poll(playing).toEqual(['service media']);

  // At first there is only the still; the animation adds a second image. It is not a video
  // element, so the empty list afterwards means that the earlier video has stopped.
  const pictures = view('GIF').locator('img');
  expect(await pictures.count()).toBe(1);
  await view('GIF').getByRole('button', { name: 'Bấm để xem' }).tap();
  await expect.poll(() => pictures.count()).toBe(2);
  expect(await playing()).toEqual([]);
});

test('a YouTube video plays in its own player', async () => {
  await view('YouTube').getByRole('button', { name: 'Bấm để xem' }).tap();
  await page.frameLocator('iframe').getByText('YouTube').waitFor();
  await page.getByRole('button', { name: 'Đóng' }).tap();
  await expect.poll(() => page.locator('iframe').count()).toBe(0);
});
