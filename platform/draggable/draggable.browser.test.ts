/*
 * Drags the fixture's window with swipes and checks where it comes to rest and which events it
 * reports. Each test opens the fixture anew, then reads the log or changes the props through the
 * global `draggableTest`. Most results are polled, since they may arrive after the swipe has
 * ended.
 */
import type { Page } from 'playwright-core';
import { beforeEach, expect, test } from 'vitest';
import { openFixture } from '../../e2e/phone';
import { swipe } from '../touch/finger';

let page: Page;

beforeEach(async () => {
  page = await openFixture('platform/draggable/draggable.fixture.tsx');
  // The fixture sets this global in an effect, so it exists only after the first render.
  await page.waitForFunction(() => globalThis.draggableTest);
});

const told = () => page.evaluate(() => globalThis.draggableTest.told);
const place = async () => {
  const { x, y } = (await page.getByTestId('window').boundingBox())!;
  return { x: Math.round(x), y: Math.round(y) };
};
/**
 * The centre of the 120 by 80 window while it lies at the upper left. At the other resting points,
 * a swipe from here would miss it.
 */
const onWindow = { x: 60, y: 40 };

test('settles on the nearest point when released', async () => {
  await swipe(page, { from: onWindow, by: { y: 200 }, time: 300, rest: 200 });
  await expect.poll(told).toEqual(['start', 'end to upper', 'at upper']);
  // 400 down is 200 away from the lower point but 400 from the upper one.
  await swipe(page, { from: onWindow, by: { y: 400 }, time: 300, rest: 200 });
  await expect.poll(place).toEqual({ x: 0, y: 600 });
});

test('keeps its resting point when the points move, and ignores taps', async () => {
  await swipe(page, { from: onWindow, by: { x: 200 }, time: 300, rest: 100 });
  await expect.poll(place).toEqual({ x: 250, y: 0 });
  const moved = [
    { x: 0, y: 50 },
    { x: 150, y: 50 },
    { x: 0, y: 300 },
  ];
  await page.evaluate((snapPoints) => globalThis.draggableTest.show({ snapPoints }), moved);
  await expect.poll(place).toEqual({ x: 150, y: 50 });
  // Inside the window, which now covers x 150 to 270 and y 50 to 130.
  await page.touchscreen.tap(200, 90);
  await expect.poll(told).toContain('pressed');
  await expect.poll(place).toEqual({ x: 150, y: 50 });
});

test('leaves the other axis to the page if it moves along only one', async () => {
  await page.evaluate(() => globalThis.draggableTest.show({ verticalOnly: true }));
  await swipe(page, { from: onWindow, by: { x: 150, y: 20 }, time: 300 });
  expect(await told()).toEqual([]);
  await swipe(page, { from: onWindow, by: { x: 40, y: 500 }, time: 300, rest: 100 });
  await expect.poll(place).toEqual({ x: 0, y: 600 });
});
