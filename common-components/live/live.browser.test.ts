/*
 * Runs the balloons and the pinned row in a browser page that is opened anew on live.fixture.tsx
 * for each test. The tests open cameras through the global `liveFixture`, act with touches, and
 * read back two things: the rounded boxes of the video elements and the log of calls. Most checks
 * poll, because balloons glide to their places and streams start and end with a delay.
 */
import type { Page } from 'playwright-core';
import { beforeEach, expect, test } from 'vitest';
import { openFixture } from '../../e2e/phone';
import { buildFor, newService } from '../../e2e/service';
import { swipe } from '../../platform/touch/finger';

let page: Page;

// Waiting for the text shows that the root screen has been drawn, so `liveFixture` exists by then.
// The returned function is the clean-up after each test.
beforeEach(async () => {
  page = await openFixture('common-components/live/live.fixture.tsx', { build: buildFor(await newService()) });
  await page.getByText('beneath').waitFor();
  return () => page.context().close();
});

/** Positions of the live videos. */
const places = () =>
  page.evaluate(() =>
    Array.from(document.querySelectorAll('video'), (video) => {
      const { x, y, width, height } = video.getBoundingClientRect();
      return { x: Math.round(x), y: Math.round(y), width: Math.round(width), height: Math.round(height) };
    }),
  );
const events = () => page.evaluate(() => liveFixture.events);

test('a watched camera stays clear of keyboard and bars, returns after a short drag, and closes when thrown away', async () => {
  await page.evaluate(() => liveFixture.openBalloon({ streamerId: 'minh' }));
  // The screen is 393 wide: a third is 131, 131 / 0.75 gives a height of 175 after rounding, and x
  // is 393 - 131 = 262.
  const resting = [{ x: 262, y: 567, width: 131, height: 175 }];
  await expect.poll(places).toEqual(resting);
  await page.evaluate(() => phoneTest!.keyboard!.show(350));
  // The lower row rises by the keyboard's height: 567 - 350 = 217.
  await expect.poll(places).toMatchObject([{ x: 262, y: 217 }]);
  await page.evaluate(() => phoneTest!.keyboard!.hide());
  const phone = await page.context().newCDPSession(page);
  await phone.send('Emulation.setSafeAreaInsetsOverride', { insets: { top: 59, bottom: 34 } });
  // Only the lower inset counts for this row: 567 - 34 = 533.
  await expect.poll(places).toMatchObject([{ x: 262, y: 533 }]);
  await phone.send('Emulation.setSafeAreaInsetsOverride', { insets: {} });
  await expect.poll(places).toEqual(resting);

  const from = { x: 320, y: 650 };
  await swipe(page, { from, by: { y: 190 }, time: 300, rest: 200 });
  await expect.poll(places).toEqual(resting);
  await page.touchscreen.tap(60, 400);
  // The exact list also proves that the drag neither ended the stream nor pressed the screen
  // beneath.
  await expect.poll(events).toEqual(['watch minh', 'pressed']);

  await swipe(page, { from, by: { x: -300 }, time: 120 });
  await expect.poll(places).toEqual([]);
  await expect.poll(events).toContain('leave minh');
});

test('a second watched camera does not cover the first', async () => {
  await page.evaluate(() => liveFixture.openBalloon({ streamerId: 'minh' }));
  await expect.poll(places).toMatchObject([{ x: 262, y: 567 }]);
  await page.evaluate(() => liveFixture.openBalloon({ streamerId: 'hoa' }));
  // Both ask for place 7. The second gets 6, the left end of the same row.
  await expect.poll(places).toMatchObject([
    { x: 262, y: 567 },
    { x: 0, y: 567 },
  ]);
});

test('the user’s own camera shrinks in its corner, grows when touched, and can’t be thrown away', async () => {
  await page.evaluate(() => liveFixture.openOwnBalloon());
  const corner = { x: 262, y: 56, width: 131 };
  await expect.poll(places).toMatchObject([corner]);
  await swipe(page, { from: { x: 320, y: 150 }, by: { x: -300 }, time: 120 });
  await expect.poll(places).toMatchObject([{ x: 0 }]);
  // Once left alone, it shrinks to a tenth of the width and then snaps to `UPPER_RIGHT`: 393 -
  // 39.3 = 353.7, rounded to 354.
  await expect.poll(places).toMatchObject([{ x: 354, y: 56, width: 39 }]);
  await page.touchscreen.tap(370, 80);
  await expect.poll(places).toMatchObject([corner]);
  // a removed picture is left after a second anyway
  const eventsSoonAfterTap = page.evaluate(
    () => new Promise((resolve) => addEventListener('click', () => setTimeout(() => resolve(liveFixture.events), 500), true)),
  );
  await page.getByRole('button', { name: 'Đóng' }).tap();
  // `leaveStream` logs only after a second, so an entry within half a second must come from
  // `closeCamStream`. There is no "watch lan" because this camera had its picture from the start.
  expect(await eventsSoonAfterTap).toEqual(['leave lan']);
});

test('only the visible cameras of a row are watched', async () => {
  await page.evaluate(() => liveFixture.pin('sau', 'nam', 'tu', 'ba', 'hai', 'mot'));
  await expect.poll(events).toEqual(['watch mot', 'watch hai', 'watch ba']);
  await swipe(page, { from: { x: 350, y: 150 }, by: { x: -330 }, time: 400, rest: 300 });
  await expect.poll(events).toContain('leave mot');
  // "sau" was pinned with the highest order, so it is still beyond the edge after this swipe.
  expect(await events()).not.toContain('watch sau');
});
