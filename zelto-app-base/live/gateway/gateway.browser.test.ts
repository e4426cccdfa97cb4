/*
 * Runs the gateway client in a real browser page against a running gateway. One gateway serves all
 * the tests, while each test gets a fresh page and a room of its own. The tests call `live` inside
 * the page and then compare the callback names that it recorded in `told`.
 */
import type { Page } from 'playwright-core';
import { type Gateway, startGateway } from 'service/gateway';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { newPhone, openFixture } from '../../../e2e/phone';
import type { Room } from './gateway.fixture';

let gateway: Gateway | undefined;
let page: Page;
let room: Room;

beforeAll(async () => {
  gateway = await startGateway();
});

afterAll(() => gateway?.stop());

beforeEach(async () => {
  const phone = await newPhone({ permissions: ['camera', 'microphone'] });
  page = await openFixture('zelto-app-base/live/gateway/gateway.fixture.ts', {}, phone);
  // The fixture assigns `live` in its last statement, so once it exists its functions can be
  // called.
  await page.waitForFunction(() => globalThis.live);
  const url = `ws://127.0.0.1:${gateway!.port}`;
  room = { url, token: gateway!.createToken(), ...(await gateway!.createRoom()) };
});

async function goLive() {
  // Publishing has to finish first, because `watch` subscribes to the feed id that `publish`
  // stored.
  await page.evaluate((given) => live.publish(given), room);
  await page.evaluate((given) => live.watch(given), room);
  // in kbit/s; only a moving picture needs that much
  await page.waitForFunction(() => Number.parseInt(live.watched.handle.getBitrate(), 10) > 20);
}

const toldTo = (who: 'published' | 'watched') => page.evaluate((name) => live[name].told, who);

test('video continues with the other camera; when the publisher stops, both sides close everything', async () => {
  await goLive();
  // Tracks can't be copied out of the page, so a handle keeps them reachable after the session is
  // destroyed. The two opened at first and the video track after the switches make the three that
  // must have ended.
  const cameras = await page.evaluateHandle(async () => {
    const { client, media } = live.published;
    const opened = media.getTracks();
    // the second fake camera of this browser never sends a frame
    await client.changeLocalCamera();
    await client.changeLocalCamera();
    return [...opened, ...media.getVideoTracks()];
  });
  // Views are appended in the order in which media arrives, so index 1 is the viewer's picture and
  // index 0 the publisher's own.
  const watchFrames = () =>
    page.evaluate(() => document.querySelectorAll('video')[1]!.getVideoPlaybackQuality().totalVideoFrames);
  const before = await watchFrames();
  await expect.poll(watchFrames).toBeGreaterThan(before + 10);

  await page.evaluate(() => new Promise<void>((success) => live.published.client.destroySession({ success })));
  expect(await cameras.evaluate((all) => all.map(({ readyState }) => readyState))).toEqual(['ended', 'ended', 'ended']);
  expect(await toldTo('published')).toEqual(['up', 'cleanup']);
  await expect.poll(async () => (await toldTo('watched')).slice(0, 3)).toEqual(['up', 'down', 'cleanup']);
});

test('a viewer is told that the connection is lost when the video stands still', async () => {
  await goLive();
  await page.evaluate(() => {
    // Without a track the sender goes quiet but the connection stays up, so the viewer gets no
    // "down" before the loss is reported.
    for (const sender of live.published.handle.webrtcStuff.pc!.getSenders()) void sender.replaceTrack(null);
  });
  await expect.poll(() => toldTo('watched')).toEqual(['up', 'lost line']);
});

test('a publisher with a wrong pin gets the reason', async () => {
  const refused = page.evaluate((given) => live.publish({ ...given, pin: 'wrong' }), room);
  await expect(refused).rejects.toThrow('433 Unauthorized (wrong pin)');
});
