/*
 * Tests the camera and microphone code in a real browser, on the page that the fixture draws.
 * Before each test, a new phone opens the fixture and waits until the stream is shown without
 * sound. The fixture reports through the console, while its stream and functions are reached
 * through globalThis.webrtcTest inside page.evaluate.
 */
import type { Page } from 'playwright-core';
import { beforeEach, expect, test } from 'vitest';
import { newPhone, openFixture } from '../../e2e/phone';

let page: Page;
let told: string[];

beforeEach(async () => {
  const phone = await newPhone({ permissions: ['camera', 'microphone'] });
  told = [];
  phone.on('console', (message) => {
    const [, what] = /^stream: (.*)/.exec(message.text()) ?? [];
    if (what) told.push(what);
  });
  page = await openFixture('platform/webrtc/webrtc.fixture.tsx', {}, phone);
  // The player first tries to play with sound, which the browser refuses, and then starts again
  // muted. So the refusal is told before the first frame.
  await expect.poll(() => told).toEqual(['no sound', 'silent']);
});

test('waits for a touch before playing sound, but not before showing the stream', async () => {
  // The first two messages came before the touch, so only what follows them counts.
  await page.touchscreen.tap(100, 100);
  await expect.poll(() => told.slice(2)).toEqual(['loud']);
});

test('switches to the other camera, and leaves none on after it is released', async () => {
  const cameras = await page.evaluate(async () => {
    const { releaseStream, stream, switchCamera } = globalThis.webrtcTest;
    const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
    // Starts with the camera in use and collects each one opened later. A switch removes the old
    // track from the stream, so the stream alone couldn't show whether that track has ended.
    const opened = stream.getVideoTracks();
    navigator.mediaDevices.getUserMedia = async (wanted) => {
      const media = await open(wanted);
      opened.push(...media.getVideoTracks());
      return media;
    };
    // There is no connection in this test, so there are no senders to update.
    const change = () => switchCamera(stream, () => []);
    // two touches in a row switch it once
    const changes = [...(await Promise.all([change(), change()])), await change()];
    await new Promise((resolve) => document.querySelector('video')!.requestVideoFrameCallback(resolve));
    // The stream is released while this switch is still under way. The camera that it opens
    // afterwards must be stopped too, and the switch must report false.
    const late = change();
    releaseStream(stream);
    changes.push(await late);
    const ids = new Set(opened.map((camera) => camera.getSettings().deviceId));
    return { changes, different: ids.size, states: opened.map(({ readyState }) => readyState) };
  });
  // Of the two simultaneous switches, the second is refused, hence true and false; the next one
  // succeeds, and the late one reports false. The first camera and three switches make four
  // tracks, with three different ids among them.
  expect(cameras).toEqual({ changes: [true, false, true, false], different: 3, states: Array(4).fill('ended') });
});

test('reopens camera and microphone after a call when the user returns', async () => {
  await page.evaluate(() => {
    const { keepOpen, stream } = globalThis.webrtcTest;
    keepOpen(stream, () => []);
    for (const track of stream.getTracks()) track.stop();
    for (const state of ['background', 'active'] as const) globalThis.phoneTest!.changeAppState!(state);
  });
  // Read at once, both tracks are still ended, because keepOpen waits a second after the return
  // before it opens them again.
  const states = () => page.evaluate(() => globalThis.webrtcTest.stream.getTracks().map(({ readyState }) => readyState));
  expect(await states()).toEqual(['ended', 'ended']);
  await expect.poll(states).toEqual(['live', 'live']);
});

test('a voice note doesn’t open the microphone again during a stream', async () => {
  const found = await page.evaluate(async () => {
    const { recorder, stream } = globalThis.webrtcTest;
    let opened = 0;
    // Stands for a phone on which a second opening does harm: any request is counted and fails, so
    // the note can only succeed with a copy of the open track.
    navigator.mediaDevices.getUserMedia = async () => {
      opened += 1;
      throw new Error('An iPhone would silence the stream');
    };
    const settings = { SampleRate: 22050, Channels: 1, AudioQuality: 'Low' } as const;
    const note = await recorder.prepare('/caches/note.aac', settings, () => undefined);
    note.start(() => undefined);
    await new Promise((resolve) => setTimeout(resolve, 300));
    return { address: await note.stop(), opened, stream: stream.getTracks().map(({ readyState }) => readyState) };
  });
  // Both tracks must still be live after the note has stopped, so stopping the copy must not end
  // the original.
  expect(found).toEqual({ address: 'file:///caches/note.aac', opened: 0, stream: ['live', 'live'] });
});
