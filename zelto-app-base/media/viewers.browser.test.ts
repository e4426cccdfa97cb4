import type { Page } from 'playwright-core';
import type { Service } from 'service/service';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { openFixture } from '../../e2e/phone';
import { buildFor, newService } from '../../e2e/service';
import { swipe } from '../../platform/touch/finger';

let page: Page;

const button = (name: string) => page.getByRole('button', { name, exact: true });

const isFullScreen = () => page.evaluate(() => Boolean(document.fullscreenElement));

/** Positions of the playing videos. */
const playing = () =>
  page.evaluate(() =>
    Array.from(document.querySelectorAll('video')).flatMap((video) => {
      const { x, y, width, height } = video.getBoundingClientRect();
      return video.paused ? [] : [{ x: Math.round(x), y: Math.round(y), width: Math.round(width), height: Math.round(height) }];
    }),
  );

let service: Service;

beforeAll(async () => {
  service = await newService();
});
beforeEach(async () => {
  page = await openFixture('zelto-app-base/media/viewers.fixture.tsx', { build: buildFor(service) });
  await button('Phát').tap();
  await expect.poll(async () => (await playing()).length).toBe(1);
  await button('Xem trong cửa sổ nhỏ').tap();
  await expect.poll(playing).toMatchObject([{ x: 0, width: 197 }]);
});
afterEach(() => page.context().close());

/** Whether a touch in the middle of the small window reaches it. */
async function isOnTop() {
  const [{ x, y, width, height }] = (await playing()) as [{ x: number; y: number; width: number; height: number }];
  const name = await page.evaluate(
    ([left, top]) => document.elementFromPoint(left!, top!)?.closest('[role=button]')?.getAttribute('aria-label'),
    [x + width / 2, y + height / 2],
  );
  return name === 'Toàn màn hình';
}

async function isWithin(width: number, height: number) {
  const [window] = await playing();
  return window && window.x >= 0 && window.y >= 0 && window.x + window.width <= width + 1 && window.y + window.height <= height;
}

test('the small window keeps playing on top of other screens, modals and tabs, and stays within the screen', async () => {
  await page.getByText('push').tap();
  await page.getByRole('button', { name: 'Phát' }).last().waitFor();
  expect(await isOnTop()).toBe(true);
  await page.getByText('modal').last().tap();
  await page.getByText('Close').waitFor();
  expect(await isOnTop()).toBe(true);
  await page.getByText('Close').tap();
  await page.getByRole('tab').last().tap();
  expect(await isOnTop()).toBe(true);

  await swipe(page, { from: { x: 100, y: 420 }, by: { x: 150, y: 250 }, time: 300, rest: 100 });
  await expect.poll(playing).toMatchObject([{ x: 197, y: 631 }]);
  await page.evaluate(() => globalThis.phoneTest!.keyboard!.show(350));
  await expect.poll(() => isWithin(393, 501)).toBe(true);
  await page.evaluate(() => globalThis.phoneTest!.keyboard!.hide());
  await page.setViewportSize({ width: 851, height: 393 });
  await expect.poll(() => isWithin(851, 393)).toBe(true);
});

test('a small window dragged off the screen is silent before it disappears, and can be opened again', async () => {
  const windowsWhenSilent = page.evaluate(async () => {
    const isPlaying = () => Array.from(document.querySelectorAll('video')).some((video) => !video.paused);
    while (isPlaying()) await new Promise(requestAnimationFrame);
    return document.querySelectorAll('[aria-label="Toàn màn hình"]').length;
  });
  await swipe(page, { from: { x: 100, y: 380 }, by: { y: 450 }, time: 300, rest: 100 });
  expect(await windowsWhenSilent).toBe(2);
  await button('Toàn màn hình').nth(1).waitFor({ state: 'detached' });
  await button('Xem trong cửa sổ nhỏ').tap();
  await expect.poll(playing).toMatchObject([{ x: 0, width: 197 }]);
});

test('a tap opens the small window as a screen, which can turn into the small window again', async () => {
  await button('Toàn màn hình').last().tap();
  await expect.poll(playing).toMatchObject([{ x: 0, y: 315, width: 393 }]);
  expect(await isFullScreen()).toBe(false);
  await button('Toàn màn hình').last().tap();
  await expect.poll(isFullScreen).toBe(true);
  await button('Thoát toàn màn hình').tap();
  await expect.poll(isFullScreen).toBe(false);

  await button('Xem trong cửa sổ nhỏ').last().tap();
  await expect.poll(playing).toMatchObject([{ x: 0, width: 197 }]);
  expect(await isOnTop()).toBe(true);
});

test('going back from full screen returns to the video below, which keeps playing', async () => {
  await button('Toàn màn hình').first().tap();
  await button('Thoát toàn màn hình').waitFor();
  await expect.poll(playing).toMatchObject([{ width: 393 }]);
  await page.evaluate(() => globalThis.phoneTest!.back!());
  await button('Thoát toàn màn hình').waitFor({ state: 'detached' });
  await expect.poll(playing).toMatchObject([{ y: 56, width: 393 }]);
  expect(await isFullScreen()).toBe(false);
});
