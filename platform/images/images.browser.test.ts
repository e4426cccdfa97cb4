/*
 * Checks pictures in a real browser against one fixture page that is opened once and shared by the
 * tests. Routes on the phone answer the picture requests, and the fixture's handlers push what
 * happens into the page's global `events`, which the tests read and empty. The order of the tests
 * matters: the first one needs the events of the initial load, and the last one starts on the page
 * that the zoom test has turned to.
 */
import type { Page } from 'playwright-core';
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { allowErrors, newPhone, openFixture } from '../../e2e/phone';
import { swipe, touch } from '../touch/finger';

const PICTURE = '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="40"><rect width="40" height="40" fill="teal"/></svg>';

let page: Page;
/**
 * The token header of each request that reached the route, or undefined for a request without one.
 */
const tokens: (string | undefined)[] = [];

beforeAll(async () => {
  const phone = await newPhone();
  await phone.route('**/picture.svg', (route) => {
    tokens.push(route.request().headers()['x-access-token']);
    return route.fulfill({ contentType: 'image/svg+xml', body: PICTURE });
  });
  // A string pattern replaces only its first match, so the root becomes 40 × 1200 while the
  // rectangle inside stays 40 high.
  const long = PICTURE.replace('height="40"', 'height="1200"');
  await phone.route('**/long.svg', (route) => route.fulfill({ contentType: 'image/svg+xml', body: long }));
  await phone.route('**/missing.svg', (route) => route.fulfill({ status: 404 }));
  page = await openFixture('platform/images/images.fixture.tsx', {}, phone);
  await page.getByAltText('Picture 0').waitFor();
});

beforeEach(() => allowErrors('/missing.svg'));

const newEvents = async (time = 0) => {
  // The pause lets late events arrive. `splice(0)` then empties the array in place, so no event is
  // returned twice.
  await page.waitForTimeout(time);
  return page.evaluate(() => events.splice(0));
};
/** Waits until exactly these events have come. */
async function expectEvents(...expected: [event: string, value?: unknown][]): Promise<void> {
  // Polling reads the list without emptying it, so events that come one after the other can add up
  // to the expected ones.
  await expect.poll(() => page.evaluate(() => events)).toEqual(expected);
  await newEvents();
}
const widthOf = async (name: string) => Math.round((await page.getByAltText(name).boundingBox())!.width);
/** Sends both taps at once, since the time between them counts. */
const tapTwice = (x: number, y: number) => Promise.all([page.touchscreen.tap(x, y), page.touchscreen.tap(x, y)]);

test('shares a request with headers between views of the same picture, and reports failures', async () => {
  expect(await widthOf('Plain')).toBe(60);
  const events = await newEvents(300);
  const plain = ['start', 'load', 'end'];
  // Other events are filtered out, since the failing picture may report its error anywhere between
  // these.
  expect(events.map(([event]) => event).filter((event) => plain.includes(event))).toEqual(plain);
  expect(events).toContainEqual(['error', { description: expect.stringContaining('/missing.svg') }]);
  // Several views show this picture, but one request is expected. The next test asks for the same
  // address without these headers, so this check has to come first.
  expect(tokens).toEqual(['token']);
});

test('returns the size of a picture, or fails if there is none', async () => {
  expect(await page.evaluate(() => sizeOf('/picture.svg'))).toEqual({ width: 40, height: 40 });
  await expect(page.evaluate(() => sizeOf('/missing.svg'))).rejects.toThrow('/missing.svg');
});

test('loads a failed picture when the phone is back online', async () => {
  const phone = page.context();
  expect(await page.getByAltText('Missing').count()).toBe(0);
  // The newest matching route wins, so this one replaces the 404 answer from the setup.
  await phone.route('**/missing.svg', (route) => route.fulfill({ contentType: 'image/svg+xml', body: PICTURE }));
  await phone.setOffline(true);
  await phone.setOffline(false);
  await page.getByAltText('Missing').waitFor();
  // The next test expects an empty list after its first swipe.
  await newEvents();
});

test('zooms with two fingers; one finger then moves the picture instead of turning the page', async () => {
  const middle = { x: 196, y: 450 };
  await touch(page, 'touchStart', { ...middle, x: 146 }, { ...middle, x: 246 });
  // `spread` is half the distance between the fingers. It grows from 50, where they started, to
  // 100, so the distance goes from 100 to 200 and the scale from 1 to 2.
  for (let spread = 50; spread <= 100; spread += 10) {
    await touch(page, 'touchMove', { ...middle, x: 196 - spread }, { ...middle, x: 196 + spread });
  }
  await touch(page, 'touchEnd');
  expect(await widthOf('Picture 0')).toBe(2 * 393);

  const turn = () => swipe(page, { from: { x: 350, y: 450 }, by: { x: -300 }, time: 120 });
  await turn();
  expect(await newEvents(500)).toEqual([]);
  // At twice the width, the centred picture reaches about 196 beyond each side of the page. A
  // swipe by 300 would pull its right edge inside, to about 290, if nothing stopped it at 393.
  const { x, width } = (await page.getByAltText('Picture 0').boundingBox())!;
  expect(Math.round(x + width), 'its edge stops at that of the page').toBe(393);

  await tapTwice(middle.x, middle.y);
  await expect.poll(() => widthOf('Picture 0')).toBe(393);
  // The same swipe as before now turns the page, because the picture is back at its initial size.
  await turn();
  await expectEvents(['page', 1]);
  await page.touchscreen.tap(middle.x, middle.y);
  await expectEvents(['tap', undefined]);
});

test('zooms a long screenshot up to the width of the page', async () => {
  // Starts from page 1, where the previous test ended.
  await swipe(page, { from: { x: 350, y: 450 }, by: { x: -300 }, time: 120 });
  await expectEvents(['page', 2]);
  const heightOf = async () => (await page.getByAltText('Picture 2').boundingBox())!.height;
  const height = await heightOf();
  await tapTwice(196, 200);
  // The picture is 1200 / 40 = 30 times as high as it is wide, so its height divided by 30 is its
  // drawn width.
  await expect.poll(async () => Math.round((await heightOf()) / 30)).toBe(393);
  expect(await heightOf()).toBeGreaterThan(10 * height);
});
