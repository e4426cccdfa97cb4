/*
 * Tests players, effects and voice notes in a real browser page, through the functions that the
 * fixture puts on `globalThis.phoneAudio`. Code given to `page.evaluate` runs inside the page and
 * can't see the test's variables, so values go in as arguments and plain data comes back. Some
 * tests replace browser functions such as `play` or `fetch` to cause failures. The page is opened
 * again before each test.
 */
import type { Page } from 'playwright-core';
import { beforeEach, expect, test } from 'vitest';
import { newPhone, openFixture } from '../../e2e/phone';

let page: Page;

beforeEach(async () => {
  const phone = await newPhone({ permissions: ['microphone'] });
  page = await openFixture('platform/audio/audio.fixture.ts', {}, phone);
  // The fixture sets `phoneAudio` in its last statement, so once it exists, the sound folder and
  // the effects are set up too.
  await page.waitForFunction(() => globalThis.phoneAudio);
});

test('records an MP4 file with a known length that plays to its end', async () => {
  const { address, seconds } = await page.evaluate(() => globalThis.phoneAudio.recordNote('lan', 1200));
  // runs as a new touch, since the one that started the recording may be too long ago to play sounds
  const note = await page.evaluate(async (address) => {
    const { createPlayer, readFile, progress } = globalThis.phoneAudio;
    let player: ReturnType<typeof createPlayer>;
    // `resolve` serves as the `loaded` callback, so a failed load arrives here as `error`. By then
    // `player` is assigned, since loading calls back only after an await.
    const error = await new Promise<Error | undefined>((resolve) => {
      player = createPlayer(address, undefined, resolve);
    });
    const isWhole = await new Promise<boolean>((resolve) => player.play(resolve));
    const seconds = player!.getDuration();
    player!.stop();
    const placeOnceStopped = await new Promise(player!.getCurrentTime);
    player!.release();
    const { type } = (await readFile(address))!;
    return { type, error: error?.message, isWhole, seconds, placeOnceStopped, lastProgress: progress.at(-1) };
  }, address);
  expect(address).toBe('file:///recordings/lan.aac');
  // `closeTo` with 0 decimals allows a difference of less than 0.5. The progress needs this: it is
  // reported every 250 ms, so a note of 1.2 s last reports about 1 s.
  expect(note).toEqual({
    type: expect.stringMatching(/^audio\/mp4/),
    error: undefined,
    isWhole: true,
    seconds: expect.closeTo(seconds, 0),
    placeOnceStopped: 0,
    lastProgress: expect.closeTo(seconds, 0),
  });
});

test('closes the microphone after each note, also if the phone takes it away or the browser can’t record', async () => {
  // Media tracks can't leave the page as data, so a handle keeps them there and their state is
  // read in the page below.
  const microphones = await page.evaluateHandle(async () => {
    const { mediaDevices } = navigator;
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    const opened: MediaStreamTrack[] = [];
    mediaDevices.getUserMedia = async (wanted) => {
      const microphone = await open(wanted);
      opened.push(...microphone.getTracks());
      return microphone;
    };
    const { recordNote } = globalThis.phoneAudio;
    await recordNote('first', 300);
    const second = recordNote('second', 300);
    await new Promise((resolve) => setTimeout(resolve, 150));
    // `mute` only calls the interruption handler, and the note goes on until its `stop`. Stopping
    // a track from code sends no `ended` event, so the count stays at 1.
    opened[1]!.dispatchEvent(new Event('mute'));
    await second;
    // Makes the recorder fail after the microphone was opened, so `prepare` has to stop the track
    // before it passes the error on.
    globalThis.MediaRecorder = class {
      static isTypeSupported = () => false;
      constructor() {
        throw new DOMException('No such format', 'NotSupportedError');
      }
    } as unknown as typeof MediaRecorder;
    await recordNote('third', 100).catch(() => undefined);
    return opened;
  });
  expect(await microphones.evaluate((all) => all.map(({ readyState }) => readyState))).toEqual(['ended', 'ended', 'ended']);
  expect(await page.evaluate(() => globalThis.phoneAudio.interruptions)).toBe(1);
});

test('plays a sound that was opened by a touch, however long it takes to load', async () => {
  const isWhole = await page.evaluate(async () => {
    const { createPlayer } = globalThis.phoneAudio;
    let player: ReturnType<typeof createPlayer>;
    const loaded = new Promise((resolve) => {
      player = createPlayer('button_click.mp3', 'app-sounds', resolve);
    });
    // requesting full screen uses up the touch, as waiting would
    await document.documentElement.requestFullscreen();
    await loaded;
    return new Promise<boolean>((resolve) => player.play(resolve));
  });
  expect(isWhole).toBe(true);
});

test('reports a sound that fails while playing', async () => {
  const isWhole = await page.evaluate(async () => {
    // Starts without an error and fails in a later task, so the failure reaches the player through
    // its `error` listener, not through a rejected `play()`.
    HTMLMediaElement.prototype.play = async function play() {
      setTimeout(() => this.dispatchEvent(new Event('error')));
    };
    const { createPlayer } = globalThis.phoneAudio;
    return new Promise((resolve) => createPlayer('button_click.mp3', 'app-sounds', () => undefined).play(resolve));
  });
  expect(isWhole).toBe(false);
});

test('reports a sound that the phone pauses, for example for a call, but not a pause by the app', async () => {
  const reports = await page.evaluate(async () => {
    const { play } = HTMLMediaElement.prototype;
    // Pauses the element directly, so the player still counts as playing and takes the pause for
    // an interruption.
    HTMLMediaElement.prototype.play = async function playBriefly() {
      await play.call(this);
      this.pause();
    };
    const player = globalThis.phoneAudio.createPlayer('button_click.mp3', 'app-sounds', () => undefined);
    const listen = () =>
      new Promise<string>((resolve) => {
        player.play(
          (isWhole) => resolve(isWhole ? 'ended' : 'failed'),
          () => resolve('paused'),
        );
      });
    const first = await listen();
    HTMLMediaElement.prototype.play = play;
    // The app's own pause cuts this playback short, and the next `listen` starts before the
    // element's `pause` event arrives. If that late event were reported, the second result would
    // be "paused".
    void listen();
    player.pause();
    return [first, await listen()];
  });
  expect(reports).toEqual(['paused', 'ended']);
});

test('reports a missing file', async () => {
  const message = await page.evaluate(async () => {
    const { createPlayer } = globalThis.phoneAudio;
    const error = await new Promise<Error | undefined>((resolve) => {
      createPlayer('/caches/gone.aac', undefined, resolve);
    });
    return error?.message;
  });
  expect(message).toBe('There is no file /caches/gone.aac');
});

test('plays effects only after the first touch, and finds them with any file extension', async () => {
  const play = () => page.evaluate(() => globalThis.phoneAudio.playClick());
  // no connection when the effects are loaded
  await page.addInitScript(() => {
    const { fetch } = globalThis;
    // Fails once and puts the real function back. This replacement has no name, so `fetch.name`
    // shows below that the failed attempt has happened.
    globalThis.fetch = async () => {
      globalThis.fetch = fetch;
      throw new TypeError('Failed to fetch');
    };
  });
  await page.reload();
  await page.waitForFunction(() => globalThis.phoneAudio && fetch.name === 'fetch');
  expect(await play()).toBe(0);
  await page.touchscreen.tap(10, 10);
  await page.waitForTimeout(100);
  expect(await play()).toBe(0);
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await page.waitForFunction(() => globalThis.phoneAudio.playClick() > 0);
  expect(await page.evaluate(() => globalThis.phoneTest!.audio!.played[0])).toBe('button_click.aiff');
});
