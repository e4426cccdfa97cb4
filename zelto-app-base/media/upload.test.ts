/*
 * Sends files with `uploadMultiple` through the real store to a local service and checks the
 * result, the progress, the requests and what is left behind. The file functions stay real but are
 * watched by spies; resizing a picture and exporting a video are replaced. The helper `send`
 * collects the reports of one upload, and faults set at the service make requests slow, refused or
 * cut off. Store and service are shared by all cases, so `beforeEach` must clean up before each
 * one.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import * as files from 'platform/files';
import { startService } from 'service/service';
import { setConfigs } from 'zelto-app-base/model/configs';
import type { Attachment } from 'zelto-app-base/model/records';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { selectUploadedMap } from './selectors';
import { deleteUploadedMedias } from './state';
import { uploadMultiple, type UploadOptions } from './upload';

// Vitest moves this call above the imports, so the modules under test get the watched functions as
// well.
vi.mock('platform/files', { spy: true });

/**
 * Port 0 lets the system choose a free port, so the address is only known from `service.url`.
 */
const service = await startService({ port: 0 });
afterAll(() => service.close());

const { dispatch, getState } = store;
const findRecorded = () => selectUploadedMap(getState())!;
const NOTE = 'file:///downloads/note';

beforeEach(async () => {
  service.reset();
  setConfigs({ serviceUrl: service.url, mediaBaseUrl: service.url });
  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  // The store outlives each case, and a case that expects no recorded uploads would otherwise find
  // those of the previous one.
  dispatch(deleteUploadedMedias([...findRecorded().keys()].map((filePath) => ({ filePath }))));
  // 750,000 bytes are two and a half chunks of 300,000.
  await files.writeFile(NOTE, 'note '.repeat(150_000));
  // Writes a real file, because it is going to be uploaded. Its text shows later whether the
  // resized picture or the original arrived.
  vi.mocked(files.resizeImage).mockImplementation(async () => {
    await files.writeFile('/temporary/small.jpg', 'small');
    return { path: '/temporary/small.jpg' };
  });
  // Forgets only the recorded calls; the replacement for `resizeImage` stays.
  vi.clearAllMocks();
});

async function send(medias: (Attachment | null)[], options?: UploadOptions) {
  const progress: number[] = [];
  const errors: unknown[] = [];
  const reports = { onProgress: (percent: number) => progress.push(percent), onError: (error: unknown) => errors.push(error) };
  const sent = await dispatch(uploadMultiple(medias, { ...options, ...reports }));
  // `uploadMultiple` doesn't reject. A failure must give undefined and exactly one report, a
  // success no report.
  expect(errors).toHaveLength(sent ? 0 : 1);
  return { progress, sent, error: errors[0] };
}

const read = async (url?: string) => (await fetch(url!)).text();

test('files are uploaded in chunks, and files that the service already has are not uploaded again', async () => {
  const web: Attachment = { id: 'web', url: 'https://vnexpress.net/pho.jpg', type: 'image' };
  const note: Attachment = { id: 'note', url: NOTE, playableDuration: 5000, sourceType: 'camera' };
  const first = await send([web, note]);
  expect(first.sent).toEqual([
    web,
    { ...note, url: expect.stringContaining('/media/get/'), mediaCode: expect.any(String), provider: 'zelto' },
  ]);
  expect(await read(first.sent![1]!.url)).toBe('note '.repeat(150_000));
  // The last position of a range is inclusive, so 300,000 bytes end at 299999. The third chunk
  // holds the remaining 150,000.
  expect(vi.mocked(files.uploadRequest).mock.calls.map(([{ headers }]) => headers['Content-Range'])).toEqual([
    '0-299999/750000',
    '300000-599999/750000',
    '600000-749999/750000',
  ]);
  expect(first.progress).toEqual(first.progress.toSorted((a, b) => a - b));
  // The picture from the web needs no upload and counts as 100 at once, so the first report is
  // (100 + 0) / 2 = 50.
  expect([first.progress[0], first.progress.at(-1)]).toEqual([50, 100]);

  // The note is now recorded under its local path. The service confirms the code, so the only
  // report is 100 and the number of chunks stays at 3.
  const again = await send([note]);
  expect(again).toEqual({ sent: [first.sent![1]], progress: [100] });
  expect(files.uploadRequest).toHaveBeenCalledTimes(3);
  // The service no longer knows the code after this, so the record is dropped and the file is sent
  // again.
  service.reset();
  expect((await send([note])).sent![0]!.mediaCode).not.toBe(first.sent![1]!.mediaCode);
});

const photo = (width?: number, height?: number, name = 'photo.jpg') =>
  ({ type: 'image', url: `/downloads/${name}`, width, height }) as const;

// The last column is the side passed to `resizeImage`, or undefined if the original is sent.
// Ordinary pictures are limited to 1280. At 1440 by 12,000 the short side may shrink to 720, which
// halves the long one to 6000; at 400 it is already below 720, so nothing is resized. The WebP
// picture is small enough but still converted, at its own size of 1000.
test.each<[string, Attachment, number | undefined]>([
  ['a large photo', photo(3000, 2000), 1280],
  ['a WebP picture', photo(1000, 800, 'photo.webp'), 1000],
  ['a long screenshot', photo(1440, 12_000), 6000],
  ['a long screenshot that is only just readable', photo(400, 12_000), undefined],
  ['a photo of exactly the largest size', photo(1280, 960), undefined],
  ['a photo of unknown size', photo(), undefined],
  ['an animated picture', { ...photo(3000, 2000), type: 'dynamic_image' }, undefined],
])('%s is uploaded in a suitable size', async (_name, medium, side) => {
  await files.writeFile(medium.url!, 'whole');
  const { sent } = await send([medium]);
  expect(await read(sent![0]!.url)).toBe(side ? 'small' : 'whole');
  const options = { maxWidth: side, maxHeight: side, quality: 100 };
  expect(vi.mocked(files.resizeImage).mock.calls).toEqual(side ? [[`file://${medium.url}`, options]] : []);
  // The user's own file must remain, while the resized copy must be gone.
  expect([await files.fileExists(medium.url!), await files.listFiles('/temporary')]).toEqual([true, []]);
});

test('a video is sent with its measured duration, and preparing it counts as half of the progress', async () => {
  let listener: Parameters<typeof files.onExportProgress>[0] | undefined;
  // Keeps the listener, so that the replaced export below can report progress to it.
  vi.mocked(files.onExportProgress).mockImplementation((given) => {
    listener = given;
    return Object.assign(() => undefined, { remove: () => undefined });
  });
  // Returns the path it was given, so the file counts as the user's own and not as a temporary
  // one.
  vi.mocked(files.exportVideo).mockImplementation(async (id, filePath) => {
    listener!('other', 10);
    // The report for `other` must be ignored. These 60 percent count half, which makes 30 the
    // first value.
    listener!(id, 60);
    return { filePath, playableDuration: 6000 };
  });
  const { progress, sent } = await send([{ id: 'boat', url: NOTE, type: 'video', playableDuration: 5000 }]);
  expect(sent).toMatchObject([{ playableDuration: 6000 }]);
  expect([progress[0], progress.at(-1)]).toEqual([30, 100]);
  // Sending fills the second half, as 50 + percent / 2.
  expect(progress[1]).toBeGreaterThan(50);
});

const UPLOADING = { code: 'CDN_ERROR_UPLOADING' };

// Trouble with a chunk is always reported as the same code, while a refused start or completion
// passes on the status from the service. A completion that names neither an address nor a code is
// a failure too.
test.each([
  ['a chunk is refused', { path: '/media/chunkUpload', status: 500 }, UPLOADING],
  ['a chunk is too large', { path: '/media/chunkUpload', status: 413 }, UPLOADING],
  ['the connection is lost', { path: '/media/chunkUpload', drop: true }, UPLOADING],
  ['the start is refused', { path: '/media/chunkUploadStart', status: 403 }, { status: 403 }],
  ['the completion is refused', { path: '/media/chunkUploadComplete', status: 400 }, { status: 400 }],
  ['the answer contains no file', { path: '/media/chunkUploadComplete', body: {} }, UPLOADING],
])('fails once when %s, and leaves nothing behind', async (_name, fault, error) => {
  service.fault(fault);
  // Large enough to be resized, so there is a temporary file whose removal can be checked.
  const large = photo(3000, 2000);
  await files.writeFile(large.url, 'whole');
  expect(await send([large])).toMatchObject({ sent: undefined, error });
  expect([await files.listFiles('/temporary'), findRecorded().size]).toEqual([[], 0]);
  expect((await send([large])).sent).toHaveLength(1);
});

test('fails without a file', async () => {
  // The first two fail before any file is opened, the third when opening it.
  for (const medium of [null, {}, { url: '/downloads/none' }]) {
    expect((await send([medium])).error).toEqual({ code: 'CDN_ERROR_NO_FILE_PATH' });
  }
});

test('two parallel uploads of the same file both succeed', async () => {
  // Both look for a recorded upload before either has finished, so the file really is sent twice,
  // under separate ids.
  const [first, second] = await Promise.all([send([{ url: NOTE }]), send([{ url: NOTE }])]);
  for (const { sent } of [first, second]) expect(await read(sent![0]!.url)).toBe('note '.repeat(150_000));
});

/** Starts a slow upload, runs `end` meanwhile and returns the result. */
async function interrupt(end: () => void, options?: UploadOptions) {
  // The delay leaves time to interrupt the chunk and is shorter than the wait below, so the late
  // reply falls within the test.
  service.fault({ path: '/media/chunkUpload', delayMs: 300 });
  const completions = service.record('/media/chunkUploadComplete');
  const sending = send([{ url: NOTE }], options);
  // Interrupting must wait until a chunk is on its way; earlier, only the start of the upload
  // would be affected.
  await vi.waitFor(() => expect(files.uploadRequest).toHaveBeenCalled());
  end();
  const { error } = await sending;
  // a late reply must change nothing
  await wait(400);
  expect(completions).toEqual([]);
  return error;
}

test('an upload ends when it is cancelled or the user signs out', async () => {
  const cancelling = new AbortController();
  expect(await interrupt(() => cancelling.abort(), { signal: cancelling.signal })).toEqual(UPLOADING);
  // Nothing is aborted from outside here. The next progress report notices that the person has
  // changed and cancels the batch.
  expect(await interrupt(() => dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false)))).toEqual(UPLOADING);
});

test('an upload ends after two minutes without progress', async () => {
  // The timers must be replaced before the upload starts, so that its stall timer is among them
  // and two minutes can be skipped.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  expect(await interrupt(() => vi.advanceTimersByTime(120_000))).toEqual(UPLOADING);
  vi.useRealTimers();
});
