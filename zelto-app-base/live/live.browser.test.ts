/*
 * Runs live video between browser pages, a gateway and a test service, and checks both ends of a
 * stream. The pages reach the service through their build, while setConfigs lets this process call
 * it directly. One page for lan and one for minh are shared by the tests, so beforeEach publishes
 * and watches again, and waits for moving pictures before a test starts.
 */
import type { Page } from 'playwright-core';
import { type Gateway, startGateway } from 'service/gateway';
import { type Service, startService } from 'service/service';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { setConfigs } from 'zelto-app-base/model/configs';
import { updateChatcamPrivacy } from 'zelto-app-base/service-client/streams';
import { newPhone, openFixture } from '../../e2e/phone';
import { buildFor } from '../../e2e/service';

let gateway: Gateway;
let service: Service;
/** Lan is live, and Minh watches her. */
let lan: Page;
let minh: Page;

beforeAll(async () => {
  gateway = await startGateway();
  service = await startService({ port: 0, forTests: true, gateway });
  setConfigs({ serviceUrl: service.url });
  [lan, minh] = await Promise.all([openAs('lan'), openAs('minh')]);
});
afterAll(async () => {
  await service.close();
  await gateway.stop();
});

async function openAs(userId: string): Promise<Page> {
  const page = await openFixture('zelto-app-base/live/live.fixture.ts', { build: buildFor(service) }, await newPhone());
  // The fixture sets globalThis.phone in its last statement, so nothing can be called on it
  // before.
  await page.waitForFunction(() => globalThis.phone);
  await page.evaluate((id) => globalThis.phone.signIn(id), userId);
  return page;
}

const getStatus = (page: Page) => page.evaluate(() => globalThis.phone.getStatus('lan'));

/** Waits until new video frames arrive. */
async function seePictures(): Promise<void> {
  // The count is a running total, so only its growth shows that video still flows: from 40 frames,
  // at least 46 must be reached.
  const count = () => minh.evaluate(() => globalThis.phone.countPictures('lan'));
  const before = await count();
  await expect.poll(count).toBeGreaterThan(before + 5);
}

beforeEach(async () => {
  await lan.evaluate(() => globalThis.phone.publish());
  await minh.evaluate(() => globalThis.phone.watch('lan'));
  await seePictures();
});

test('a livestream ends for its viewers when the streamer closes it, and the camera is turned off', async () => {
  await lan.evaluate(() => globalThis.phone.close());
  await expect.poll(() => getStatus(minh)).toBe('NOT_READY');
  expect([await getStatus(lan), await lan.evaluate(() => globalThis.phone.isFilming())]).toEqual(['NOT_READY', false]);
});

test('a viewer reconnects after a lost connection, and can watch again after leaving', async () => {
  // Nobody calls watch again here, so the new pictures must come without help from the user.
  await minh.evaluate(() => globalThis.phone.loseConnection('lan'));
  await seePictures();
  await minh.evaluate(() => globalThis.phone.stopWatching());
  // A viewer who leaves ends up with END, unlike the NOT_READY of a stream that the streamer
  // closed.
  await expect.poll(() => getStatus(minh)).toBe('END');
  await minh.evaluate(() => globalThis.phone.watch('lan'));
  await seePictures();
  expect(await getStatus(lan)).toBe('STREAMING');
});

test('a viewer who is no longer allowed loses the stream, and others keep it', async () => {
  const tuan = await openAs('tuan');
  await tuan.evaluate(() => globalThis.phone.watch('lan'));
  await expect.poll(() => getStatus(tuan)).toBe('STREAMING');
  // The new whitelist names minh but not tuan, so the same change must stop one viewer and spare
  // the other.
  await updateChatcamPrivacy('lan.test', { scopes: ['whitelist'], addedWhitelist: ['minh'] });
  await expect.poll(() => getStatus(tuan)).toBe('NOT_READY');
  await seePictures();
  await tuan.close();
});

test('signing out or closing the page ends the user’s stream', async () => {
  // Recording starts before the first stream ends, and the list keeps growing: one entry for lan,
  // then a second one for hoa.
  const ended = service.record('/stream/end');
  // Another user signing in on the same page takes the place of lan, which ends her session.
  await lan.evaluate(() => globalThis.phone.signIn('tuan'));
  expect(await lan.evaluate(() => globalThis.phone.isFilming())).toBe(false);
  await expect.poll(() => ended.length).toBe(1);
  const hoa = await openAs('hoa');
  await hoa.evaluate(() => globalThis.phone.publish());
  await hoa.close();
  await expect.poll(() => ended.length).toBe(2);
  // The page is shared, so it would otherwise publish as tuan in a test that follows.
  await lan.evaluate(() => globalThis.phone.signIn('lan'));
});
