/*
 * Runs the file functions inside a real browser page, with its storage quota, picture decoding and
 * video playback. Tests open the fixture, wait until it has put the functions on the global
 * object, and call them in `page.evaluate`. That code can't see variables of the test, so values
 * go in as arguments and results come back as copies. To check what outlasts a page, tests open a
 * second page on the same phone or reload.
 */
import type { BrowserContext, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { allowErrors, newPhone, openFixture } from '../../e2e/phone';
import { newService } from '../../e2e/service';

/**
 * Pages opened with the same `phone` share its storage. Without the wait, a test could use
 * `phoneFiles` before the fixture has set it.
 */
async function openFiles(phone?: BrowserContext): Promise<Page> {
  const page = await openFixture('platform/files/files.fixture.ts', {}, phone);
  await page.waitForFunction(() => globalThis.phoneFiles);
  return page;
}

test('keeps content and type of files after a restart, also of moved ones, and frees the space of deleted ones', async () => {
  const phone = await newPhone();
  const first = await openFiles(phone);
  await first.evaluate(async () => {
    const { writeFile, moveFile } = globalThis.phoneFiles;
    await writeFile('/caches/video', new Blob(['old'], { type: 'video/mp4' }));
    await writeFile('/caches/video', new Blob([new Uint8Array(9_000_000).fill(7)], { type: 'video/webm' }));
    await writeFile('/downloads/video', 'replaced');
    // Three contents have been written by now, and two are replaced: the MP4 by the second write,
    // the text by this move. The record passes to the new path, so `change` must keep its content
    // although the source is removed. That leaves one.
    await moveFile('/caches/video', 'file:///downloads/video');
  });
  await first.close();

  const next = await openFiles(phone);
  const found = await next.evaluate(async () => {
    const { deleteFile, listFiles, readFile } = globalThis.phoneFiles;
    // Counts the contents themselves in the origin's private file system, as leftovers without a
    // file wouldn't show up in `listFiles`.
    const countContents = async () => {
      const folder = await (await navigator.storage.getDirectory()).getDirectoryHandle('files');
      let count = 0;
      for await (const _name of folder.keys()) count += 1;
      return count;
    };
    const file = await readFile('/downloads/video');
    const isWhole = new Uint8Array(await file!.arrayBuffer()).every((byte) => byte === 7);
    const files = [await listFiles('/caches'), await listFiles('/downloads')];
    const contents = await countContents();
    await deleteFile('/downloads/video');
    return { files, type: file!.type, isWhole, contents: [contents, await countContents()] };
  });
  expect(found).toEqual({
    files: [[], [{ path: '/downloads/video', size: 9_000_000, modified: expect.any(Number) }]],
    type: 'video/webm',
    isWhole: true,
    contents: [1, 0],
  });
});

test('deletes the oldest cached files when the disk is full, and keeps files that still don’t fit until the page ends', async () => {
  const phone = await newPhone();
  const page = await openFiles(phone);
  const session = await phone.newCDPSession(page);
  const { origin } = new URL(page.url());
  const { usage } = await session.send('Storage.getUsageAndQuota', { origin });
  // Leaves room for 22 MB. The photo and a to d take 20 MB, so writing e fails at first.
  // `makeRoom` then halves the 16 MB of caches: d and c add up to 8 MB and stay, b and a exceed
  // that and go, and the second attempt fits.
  await session.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: usage + 22_000_000 });
  const find = () =>
    page.evaluate(async () => {
      const { getFileSize, listFiles } = globalThis.phoneFiles;
      const caches = (await listFiles('/caches')).map(({ path }) => path);
      return [...caches.sort(), await getFileSize('/downloads/photo'), await getFileSize('/downloads/film')];
    });
  const write = (path: string, megabytes: number) =>
    page.evaluate(([file, size]) => globalThis.phoneFiles.writeFile(file, new Blob([new Uint8Array(size * 1_000_000)])), [
      path,
      megabytes,
    ] as const);

  await write('/downloads/photo', 4);
  for (const name of ['a', 'b', 'c', 'd', 'e']) await write(`/caches/${name}`, 4);
  expect(await find()).toEqual(['/caches/c', '/caches/d', '/caches/e', 4_000_000, undefined]);
  // 30 MB wouldn't fit even without any caches, so both attempts fail and the film is held in
  // memory. Trimming always spares the newest cache, which is e.
  await write('/downloads/film', 30);
  expect((await find()).slice(-3)).toEqual(['/caches/e', 4_000_000, 30_000_000]);
  // A reload empties that memory: the film is gone, while the stored photo remains.
  await page.reload();
  await page.waitForFunction(() => globalThis.phoneFiles);
  expect((await find()).slice(-3)).toEqual(['/caches/e', 4_000_000, undefined]);
});

test('reports the progress of a download, and creates a file only if it succeeds', async () => {
  const { url } = await newService();
  const page = await openFiles();
  const download = (address: string) =>
    page.evaluate(async (from) => {
      const { download, getFileSize } = globalThis.phoneFiles;
      const progress: number[][] = [];
      const path = await download(from, { path: '/caches/video', onProgress: (...now) => progress.push(now) });
      return { path, last: progress.at(-1), size: await getFileSize('/caches/video') };
    }, address);
  allowErrors('/media/get/unknown');
  // Path, progress and size are all undefined here, and `toEqual` ignores undefined properties.
  expect(await download(`${url}/media/get/unknown`)).toEqual({});
  const size = 139_654;
  expect(await download(`${url}/media/get/thuyen`)).toEqual({ path: '/caches/video', last: [size, size], size });
});

test('reduces and rotates a picture and fills transparent parts with white, unless it is animated', async () => {
  const page = await openFiles();
  const corners = await page.evaluate(async () => {
    const { readFile, resizeImage, writeFile } = globalThis.phoneFiles;
    const red = new OffscreenCanvas(3000, 2000);
    const context = red.getContext('2d')!;
    context.fillStyle = 'red';
    // The right half stays transparent. It turns black in the JPEG, which has no transparency, and
    // remains clear in the PNG.
    context.fillRect(0, 0, 1500, 2000);
    const jpeg = await red.convertToBlob({ type: 'image/jpeg' });
    // EXIF data of a picture that is rotated by 90 degrees: its left edge is the top
    const turn = 'ffe100224578696600004d4d002a0000000800010112000300000001000600000000';
    const exif = new Uint8Array(turn.match(/../g)!.map((byte) => Number.parseInt(byte, 16)));
    await writeFile('/downloads/turned.jpg', new Blob([jpeg.slice(0, 2), exif, jpeg.slice(2)]));
    await writeFile('/downloads/clear.png', await red.convertToBlob({ type: 'image/png' }));

    const look = async (file: string) => {
      const { path } = await resizeImage(file, { maxWidth: 1280, maxHeight: 1280, quality: 100 });
      const small = await createImageBitmap((await readFile(path))!);
      const { width, height } = small;
      const drawn = new OffscreenCanvas(width, height).getContext('2d')!;
      drawn.drawImage(small, 0, 0);
      // Looks at the green channel, which is 0 for red and also for black, but 255 for white. All
      // corners of the turned JPEG therefore pass, though half of it is black.
      const isRed = (x: number, y: number) => drawn.getImageData(x, y, 1, 1).data[1]! < 99;
      return { width, height, red: [isRed(9, 9), isRed(width - 9, 9), isRed(width - 9, height - 9), isRed(9, height - 9)] };
    };
    // Neither the name nor a type says that this is a GIF, so its content has to.
    await writeFile('/downloads/moving', new Blob(['GIF89a']));
    const moving = await look('/downloads/moving').catch((error: Error) => error.message);
    return [await look('/downloads/turned.jpg'), await look('/downloads/clear.png'), moving];
  });
  // 3000 × 2000 is scaled by 1280 / 3000, which makes the short side 853. Turned by 90 degrees,
  // the same picture is 853 wide and 1280 high.
  expect(corners).toEqual([
    { width: 853, height: 1280, red: [true, true, true, true] },
    { width: 1280, height: 853, red: [true, false, false, true] },
    expect.stringContaining('stand still'),
  ]);
});

test('returns the length of a video, also if it was recorded in a browser, which can’t be cut', async () => {
  const { url } = await newService();
  const page = await openFiles();
  const found = await page.evaluate(async (address) => {
    const { download, exportVideo, writeFile } = globalThis.phoneFiles;
    const canvas = document.createElement('canvas');
    const recorder = new MediaRecorder(canvas.captureStream(10));
    // Without a time slice, the recorder delivers everything in one event after `stop`.
    const recorded = new Promise<Blob>((resolve) => {
      recorder.ondataavailable = ({ data }) => resolve(data);
    });
    recorder.start();
    const startTime = performance.now();
    // The stream gets a new frame only when the canvas is drawn on, so the loop keeps drawing for
    // about 1.2 seconds.
    for (let frame = 0; frame < 12; frame += 1) {
      canvas.getContext('2d')!.fillRect(0, 0, frame, frame);
      await new Promise((resolve) => setTimeout(resolve, 100));
    }
    recorder.stop();
    const recordedTime = performance.now() - startTime;
    await writeFile('/downloads/recorded.webm', await recorded);
    await download(address, { path: '/downloads/boat.mp4' });
    const paths = ['file:///downloads/boat.mp4', '/downloads/recorded.webm', '/downloads/none'];
    const videos = await Promise.all(paths.map((path, index) => exportVideo(String(index), path, 300_000)));
    // The recording lasts more than twice these 500 ms and can't be cut, so this has to reject.
    const failure = await exportVideo('long', '/downloads/recorded.webm', 500).catch((error: Error) => error.message);
    return { videos, recordedTime, failure };
  }, `${url}/media/get/thuyen`);
  // A precision of -3 allows a difference of less than 500 ms. The missing file gives undefined
  // instead of an error.
  expect(found.videos).toEqual([
    { filePath: 'file:///downloads/boat.mp4', playableDuration: 6000 },
    { filePath: '/downloads/recorded.webm', playableDuration: expect.closeTo(found.recordedTime, -3) },
    undefined,
  ]);
  expect(found.failure).toBe('This video is too long');
});

test('pictures and videos still work after their metadata was removed', async () => {
  const { url } = await newService();
  const page = await openFiles();
  const found = await page.evaluate(async (address) => {
    const { download, exportVideo, openBlob, writeFile } = globalThis.phoneFiles;
    const sent = async (path: string) => {
      const file = (await openBlob(path))!;
      return file.slice(0, file.size, '');
    };
    const canvas = new OffscreenCanvas(30, 20);
    canvas.getContext('2d')!.fillRect(0, 0, 30, 20);
    const widths: number[] = [];
    for (const type of ['image/jpeg', 'image/png', 'image/webp']) {
      await writeFile('/downloads/picture', await canvas.convertToBlob({ type }));
      widths.push((await createImageBitmap(await sent('/downloads/picture'))).width);
    }
    // Stored again so that `exportVideo` has to find the length in the cleaned file. It must still
    // be 6000 ms.
    await writeFile('/downloads/sent', await sent((await download(`${address}/media/get/thuyen`))!));
    return { widths, duration: (await exportVideo('film', '/downloads/sent', 300_000))?.playableDuration };
  }, url);
  expect(found).toEqual({ widths: [30, 30, 30], duration: 6000 });
});

test('cuts a long video without encoding it again, so that its beginning plays with sound', async () => {
  const { url } = await newService();
  const page = await openFiles();
  const found = await page.evaluate(async (address) => {
    const { download, exportVideo, getFileSize, readFile } = globalThis.phoneFiles;
    const whole = (await download(`${address}/media/get/thuyen`, { path: '/downloads/boat.mp4' }))!;
    const { filePath, playableDuration } = (await exportVideo('boat', whole, 2500))!;
    const sizes = [await getFileSize(whole), await getFileSize(filePath)];

    const content = await (await readFile(filePath))!.arrayBuffer();
    // Decoding detaches the buffer it is given, so it gets a copy; the video below needs the
    // content too.
    const sound = await new OfflineAudioContext(1, 1, 44_100).decodeAudioData(content.slice(0));
    const video = document.createElement('video');
    video.muted = true;
    video.src = URL.createObjectURL(new Blob([content]));
    const frames = document.createElement('canvas').getContext('2d')!;
    // Listens before playback starts, so that the event can't be missed.
    const isEnded = new Promise((resolve) => video.addEventListener('ended', () => resolve(true)));
    await video.play();
    await isEnded;
    frames.drawImage(video, 0, 0);
    // Skips every fourth value, the opacity, which is 255 even in a black frame.
    const isDrawn = frames.getImageData(0, 0, 200, 100).data.some((value, index) => index % 4 < 3 && value > 0);

    // 2500 of 6000 ms is about 42 percent, so the cut file should be less than half as large.
    const isSmaller = sizes[1]! < sizes[0]! / 2;
    return { playableDuration, isSmaller, soundLength: sound.duration, end: video.currentTime, isDrawn };
  }, url);
  // The sound may be off by less than 0.05 seconds, the end of playback by less than 0.5.
  expect(found).toEqual({
    playableDuration: 2500,
    isSmaller: true,
    soundLength: expect.closeTo(2.5, 1),
    end: expect.closeTo(2.5, 0),
    isDrawn: true,
  });
});
