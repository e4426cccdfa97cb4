/*
 * Picks prepared files through the real file chooser and checks the media that the fixture
 * receives, the alerts about files left out, and the stored camera roll. The files carry
 * misleading names and types, so results have to come from their bytes. Every test gets a new
 * phone, and reopening the page in the same phone stands for a restart of the app.
 */
import { readFileSync } from 'node:fs';
import type { BrowserContext, Page } from 'playwright-core';
import { beforeEach, expect, test } from 'vitest';
import { touch } from 'platform/touch/finger';
import { newPhone, openFixture } from '../../e2e/phone';

const read = (path: string) => readFileSync(new URL(`../../${path}`, import.meta.url));

const PHOTO = read('service/media/bien.jpg');
/** EXIF data that says that the picture is rotated. */
const TURN = Buffer.from('ffe100224578696600004d4d002a0000000800010112000300000001000600000000', 'hex');
/**
 * The bytes are a JPEG although name and type say HEIC. The EXIF segment goes right after the two
 * bytes that start every JPEG, and the picture data stays as it was.
 */
const TURNED_PHOTO = {
  name: 'IMG_1.HEIC',
  mimeType: 'image/heic',
  buffer: Buffer.concat([PHOTO.subarray(0, 2), TURN, PHOTO.subarray(2)]),
};
/**
 * Neither the name nor the type says that this is a video.
 */
const VIDEO = { name: 'video', mimeType: '', buffer: read('service/media/thuyen.mp4') };
const GIF = { name: 'moving.jpg', mimeType: 'image/jpeg', buffer: read('common-components/res/tv_static_effect.gif') };
/**
 * Begins like a real JPEG but ends after 100 bytes, so a check of the first bytes alone would
 * accept it.
 */
const DAMAGED = { name: 'damaged.jpg', mimeType: 'image/jpeg', buffer: PHOTO.subarray(0, 100) };
/** The beginning of a format that Chromium can't show. */
const HEIC = { name: 'photo.heic', mimeType: 'image/heic', buffer: Buffer.from('\0\0\0\x18ftypheic\0\0\0\0mif1heic') };
const TEXT = { name: 'text.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('This is no picture.') };

/**
 * Keeps its storage when a page is closed, which the restart below depends on.
 */
let phone: BrowserContext;
let page: Page;

async function open() {
  page = await openFixture('common-components/composer/picking.fixture.tsx', {}, phone);
  await page.getByRole('button').first().waitFor();
}

beforeEach(async () => {
  phone = await newPhone();
  await open();
});

/** Returns what the browser was asked for. */
async function pick(button: string, ...files: (typeof VIDEO)[]) {
  // Listening starts before the tap so that the event can't be missed.
  const asking = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: button }).tap();
  const chooser = await asking;
  const asked = await chooser.element().evaluate((field: HTMLInputElement) => [field.accept, field.getAttribute('capture')]);
  await chooser.setFiles(files);
  return asked;
}

/**
 * The result of the latest pick, not of all picks so far.
 */
const picked = () => page.evaluate(() => pickingFixture.picked);

test('the type of pictures and videos is detected from their content; they are measured upright and offered again after a restart', async () => {
  expect(await pick('gallery', TURNED_PHOTO, DAMAGED, TEXT, VIDEO, GIF)).toEqual(['image/*,video/*', null]);
  const video = {
    type: 'video',
    width: 640,
    height: 360,
    playableDuration: 6000,
    coverUrl: expect.stringMatching(/^file:.*\.jpg$/),
  };
  // In the order of picking, without the two unreadable files. The photo counts as 533 wide and
  // 800 high because its EXIF data turns it.
  const items = [
    { type: 'image', mimeType: 'image/jpeg', width: 533, height: 800, url: expect.stringMatching(/^file:.*\.jpg$/) },
    { ...video, uri: video.coverUrl, provider: 'local' },
    { type: 'dynamic_image', url: expect.stringMatching(/\.gif$/) },
  ];
  await expect.poll(picked).toMatchObject(items);
  // the alert names files that were left out
  await page.getByRole('alertdialog').getByText('damaged.jpg, text.jpg').waitFor();
  const before = await picked();

  // The new page starts with a new store, so the photos must come from what the phone has kept.
  await page.close();
  await open();
  const photos = () => page.evaluate(() => pickingFixture.store.getState().cameraRollState.photos);
  await page.evaluate(() => pickingFixture.load());
  // The newest comes first: picked as photo, video, GIF, they are listed as GIF, video, photo.
  expect(await photos()).toEqual(before.toReversed());
  // picking it again doesn't add a second one
  expect(await pick('camera', TURNED_PHOTO)).toEqual(['image/*', 'user']);
  await expect.poll(picked).toEqual([{ ...before[0], sourceType: 'camera' }]);
  await page.evaluate(() => pickingFixture.load());
  // Picking the photo again moves it to the front, and the other two keep their order.
  expect(await photos()).toEqual([before[0], before[2], before[1]]);
});

test('only the beginning of a long video is used, and an alert names one that can’t be cut', async () => {
  const recorded = await page.evaluate(async () => {
    const canvas = document.createElement('canvas');
    const recorder = new MediaRecorder(canvas.captureStream(10));
    const video = new Promise<Blob>((resolve) => {
      recorder.ondataavailable = ({ data }) => resolve(data);
    });
    // Without an interval the recorder delivers all data in one piece after stop, so the promise
    // above gets the whole video.
    recorder.start();
    // A canvas stream gives a new frame only when something is drawn, so drawing has to go on
    // while recording.
    const drawing = setInterval(() => canvas.getContext('2d')!.fillRect(0, 0, 9, 9), 50);
    setTimeout(() => recorder.stop(), 3000);
    const bytes = await (await video).arrayBuffer();
    clearInterval(drawing);
    // Results of evaluate are serialized, so the bytes travel as plain numbers and become a buffer
    // again outside.
    return [...new Uint8Array(bytes)];
  });
  await pick('short videos', VIDEO, { name: 'recorded.webm', mimeType: 'video/webm', buffer: Buffer.from(recorded) });
  await page
    .getByRole('alertdialog')
    .getByText(/dài hơn 5 phút.*recorded\.webm/)
    .waitFor();
  // The limit of this button is 2000 ms: the video of 6000 ms is cut to that, and the recorded one
  // is left out.
  await expect.poll(picked).toMatchObject([{ type: 'video', playableDuration: 2000 }]);
});

test('of more than ten files picked at once, the first ten are returned', async () => {
  // the last byte makes each picture different
  const photos = Array.from({ length: 12 }, (_, index) => {
    // The same content would count as the same picture. A byte after the end of a JPEG doesn't
    // disturb decoding.
    return { name: `${index}.jpg`, mimeType: 'image/jpeg', buffer: Buffer.concat([PHOTO, Buffer.from([index])]) };
  });
  await pick('gallery', ...photos);
  await page.getByRole('alertdialog').getByText('10 ảnh/video').waitFor();
  await expect.poll(async () => (await picked()).length).toBe(10);
});

test('a picture can be cropped with two fingers', async () => {
  await pick('avatar', TURNED_PHOTO);
  const done = page.getByRole('button', { name: 'Xong' });
  // The button is enabled once the picture can be cropped; touches before that could be lost.
  await expect.poll(() => done.isEnabled()).toBe(true);
  await touch(page, 'touchStart', { x: 150, y: 400 }, { x: 250, y: 400 });
  // The fingers go from 100 to 200 pixels apart, which doubles the size of the picture, so the
  // square crop covers half of its width, about 266 of 533.
  for (let way = 0; way <= 50; way += 5) await touch(page, 'touchMove', { x: 150 - way, y: 400 }, { x: 250 + way, y: 400 });
  await touch(page, 'touchEnd');
  await done.tap();
  await expect.poll(picked).toMatchObject([{ type: 'image', ratio: 1 }]);
  const [{ width }] = (await picked()) as [{ width: number }];
  // One digit of precision accepts a difference of less than 0.05.
  expect(width / 533).toBeCloseTo(0.5, 1);
});

test('an alert names a picture that can’t be cropped', async () => {
  await pick('avatar', HEIC);
  await page.getByRole('alertdialog').getByText('photo.heic').waitFor();
  expect(await picked()).toEqual([]);
});
