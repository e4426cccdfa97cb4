/*
 * Runs the video component in a real browser and checks what it reports. Each test opens the
 * fixture page on a new phone and shows videos there. Their events come back as console messages,
 * which are collected in one list that the tests poll. The tests share one service, so a fault set
 * in it has to be removed again.
 */
import type { Page } from 'playwright-core';
import type { Service } from 'service/service';
import { beforeAll, expect, test } from 'vitest';
import { allowErrors, FAILED_CALL, newPhone, openFixture } from '../../e2e/phone';
import { newService } from '../../e2e/service';
import type { VideoProps } from './index';

let service: Service;
let uri: string;

beforeAll(async () => {
  service = await newService();
  uri = `${service.url}/media/get/thuyen`;
});

/**
 * The console listener looks up this variable for each message, so a test can assign a new array
 * to forget earlier events.
 */
let told: string[];

/** Opens a page with an optional first video and script. */
async function open(first?: VideoProps, script?: () => void): Promise<Page> {
  const phone = await newPhone();
  told = [];
  phone.on('console', (message) => {
    // For example, "video: 1 silent" adds "1 silent". Messages without the prefix don't match and
    // are ignored.
    const [, what] = /^video: (.*)/.exec(message.text()) ?? [];
    if (what) told.push(what);
  });
  // Init scripts run before those of the page, so the fixture finds this video at its first render
  // and keeps the object.
  await phone.addInitScript((video) => Object.assign(globalThis, { videoTest: { first: video } }), first);
  if (script) await phone.addInitScript(script);
  return openFixture('platform/video/video.fixture.tsx', {}, phone);
}

async function show(page: Page, ...videos: VideoProps[]) {
  // The fixture sets this function in an effect, which may run after the page has loaded.
  await page.waitForFunction(() => globalThis.videoTest.show);
  await page.evaluate((all) => globalThis.videoTest.show(all), videos);
}

test('waits for a touch before playing sound, but not before playing the video', async () => {
  const video = { source: { uri }, repeat: true };
  const page = await open(video);
  await expect.poll(() => told).toContain('1 silent');
  expect(told.slice(0, 2)).toEqual(['no sound', 'loaded 6 s']);

  await page.touchscreen.tap(100, 100);
  // The player already wants sound, though the browser made it silent, so asking for it again
  // would change nothing. Muting first turns the second call into a change that switches the
  // element's sound on.
  await show(page, { ...video, muted: true });
  await show(page, { ...video, muted: false });
  await expect.poll(() => told).toContain('3 loud');
});

test('continues without sound if sound was switched on without a touch', async () => {
  // This runs as a script of the page, since a call from the test would count as a touch and allow
  // the sound.
  await open({ source: { uri }, repeat: true, muted: true }, () => {
    const timer = setInterval(() => {
      if (!document.querySelector('video')?.currentTime) return;
      clearInterval(timer);
      globalThis.videoTest.show([{ ...globalThis.videoTest.first!, muted: false }]);
    }, 100);
  });
  await expect.poll(() => told).toContain('no sound');
  const before = told.length;
  await expect.poll(() => told.slice(before)).toContain('3 silent');
});

test('releases the players and connections of removed videos', async () => {
  const page = await open(undefined, () => {
    const create = document.createElement.bind(document);
    document.createElement = (name: string) => {
      if (name === 'video') console.debug('video: created');
      return create(name);
    };
  });
  // as many requests as the browser allows at a time, all without an answer
  service.fault({ path: '/media/get/thuyen', times: 100, delayMs: 60_000 });
  // Each video needs its own URL, because below they take turns in the same place, and only a
  // changed URL swaps the element.
  const waiting = Array.from({ length: 6 }, (_, index) => ({ source: { uri: `${uri}?${index}` } }));
  await show(page, ...waiting);
  await page.waitForTimeout(500);
  await show(page);
  // The picture can load promptly only if the removed videos have given up their connections,
  // which would otherwise wait for an answer for 60 s.
  await page.evaluate((address) => {
    const picture = new Image();
    picture.src = address;
    return picture.decode();
  }, `${service.url}/media/get/lan`);

  for (const video of waiting) await show(page, video);
  // The six elements created at first are enough, since each later video takes one that was
  // returned.
  expect(told.filter((event) => event === 'created')).toHaveLength(waiting.length);
  // Otherwise the delay could also hit later tests, which load the same video.
  service.reset();
});

test('plays a video stored on the phone, and reports missing and broken ones', async () => {
  const page = await open();
  const file = 'file:///caches/thuyen.mp4';
  await page.waitForFunction(() => globalThis.videoTest.writeFile);
  await page.evaluate(
    async ([address, path]) => globalThis.videoTest.writeFile(path!, await (await fetch(address!)).blob()),
    [uri, file],
  );
  await show(page, { source: { uri: file }, muted: true });
  await expect.poll(() => told).toContain('ended');

  await show(page, { source: { uri: 'file:///caches/none.mp4' } });
  await expect.poll(() => told).toContain('error -1100');
  await show(page, { source: { uri: `${service.url}/media/get/lan` } });
  await expect.poll(() => told).toContain('error -11828');

  // The picture above has already reported this code, so the next poll would succeed without a new
  // error.
  told = [];
  // like a video whose frames the browser can't decode
  await show(page, { source: { uri: `${service.url}/media/get/loi-nhan` }, muted: true });
  await expect.poll(() => told).toContain('error -11828');
});

test('pauses while the app is in the background, and continues at the same position after a lost connection', async () => {
  const page = await open();
  await show(page, { source: { uri }, muted: true, repeat: true });
  await expect.poll(() => told).toContain('1 silent');
  const isPaused = () => page.evaluate(() => document.querySelector('video')!.paused);
  await page.evaluate(() => globalThis.phoneTest!.changeAppState!('background'));
  // No polling is needed, since an element's paused state changes as soon as pause or play is
  // called.
  expect(await isPaused()).toBe(true);
  await page.evaluate(() => globalThis.phoneTest!.changeAppState!('active'));
  expect(await isPaused()).toBe(false);

  const lost = `${uri}?lost`;
  allowErrors(FAILED_CALL);
  await page.route(lost, (route) => route.abort());
  await show(page, { source: { uri: lost }, muted: true });
  await expect.poll(() => told).toContain('error -1100');
  await page.unroute(lost);
  await page.evaluate(() => globalThis.phoneTest!.network!.change!({ type: 'wifi', connected: true }));
  // The list still contains "1 silent" from the first video, which would hide that the lost one
  // never started.
  told = [];
  await expect.poll(() => told).toContain('1 silent');
});

test('continues after a failure that the phone didn’t notice, without waiting for a touch', async () => {
  const page = await open();
  allowErrors(FAILED_CALL);
  const film = Buffer.from(await (await fetch(uri)).arrayBuffer());
  const beginning = film.subarray(0, 40_000);
  let requests = 0;
  // The first answer has only the beginning, so the video loads and then fails. Answers two and
  // three fail too, and the fourth request gets through. If the browser repeats none itself, the
  // player tries again after 3 s and then after 6 s.
  await page.route(uri, (route) => {
    requests += 1;
    if (requests > 3) return route.continue();
    if (requests > 1) return route.fulfill({ status: 503 });
    // The last position is inclusive, so 40,000 bytes are 0-39999. The full length after the slash
    // tells the browser that more is to come.
    const headers = { 'Content-Type': 'video/mp4', 'Content-Range': `bytes 0-${beginning.length - 1}/${film.length}` };
    return route.fulfill({ status: 206, headers, body: beginning });
  });
  await show(page, { source: { uri }, muted: true });
  await expect.poll(() => told).toContain('ended');
  // the browser itself sometimes repeats a request too
  expect(new Set(told.filter((event) => /error|halted/.test(event)))).toEqual(new Set(['error -1100']));
});
