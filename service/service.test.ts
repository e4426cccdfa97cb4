// @vitest-environment node
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { newService } from '../e2e/service';
import type { Service } from './service';

let service: Service;

// The tests share one service, and the reset before each of them removes what an earlier test
// changed in the data, on which their ids and counts rely.
beforeAll(async () => {
  service = await newService();
});

beforeEach(() => service.reset());

/**
 * A token of this form acts as the user whose id precedes the dot; `hoa.test` and `quan.test` are
 * used in the same way below.
 */
const LAN = 'lan.test';
const MINH = 'minh.test';

/**
 * Sends a request as Lan unless another token is given; the sign-in tests pass an empty one. An
 * error status doesn't throw, so the tests can compare it, but a reply that isn't JSON or a broken
 * connection rejects.
 */
async function call(path: string, request: object = {}, token = LAN, address = service.url) {
  const response = await fetch(address + path, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', 'X-ACCESS-TOKEN': token },
    body: JSON.stringify(request),
  });
  return { status: response.status, body: await response.json() };
}

/**
 * `last` is inclusive, as in the `Content-Range` header, whereas `subarray` excludes its end: 0
 * and 9 send ten bytes. A different `range` lets a test announce more bytes than it sends.
 */
const sendChunk = (file: Buffer, first: number, last: number, range = `${first}-${last}/${file.length}`) =>
  fetch(`${service.url}/media/chunkUpload`, {
    method: 'POST',
    headers: {
      'Content-Type': 'application/octet-stream',
      'X-ACCESS-TOKEN': LAN,
      'File-Id': 'file',
      'Content-Range': range,
    },
    body: new Uint8Array(file.subarray(first, last + 1)),
  });

/** Collects the push messages for a device. */
async function openPushes(token: string, query = '') {
  // `fetch` resolves as soon as the headers arrive, so the connection is open when this function
  // returns, while the messages come in later.
  const response = await fetch(`${service.url}/push?token=${token}${query}`);
  const messages: Record<string, string>[] = [];
  const ended = (async () => {
    for await (const chunk of response.body!.pipeThrough(new TextDecoderStream())) {
      for (const event of chunk.split('\n\n').filter(Boolean)) messages.push(JSON.parse(event.replace('data: ', '')));
    }
  })().catch(() => 'cut');
  // `messages` keeps growing after the return, so tests poll it. `ended` is wrapped in the object
  // because an async function that returned it directly would wait until the stream closes.
  return { messages, ended };
}

test('signs in a phone number permanently, and a guest until the service restarts', async () => {
  const signIn = async (idToken: string) => (await call('/auth', { type: 'fpa', idToken }, '')).body;
  const lan = await signIn('phone:+84900000001');
  const guest = await signIn('guest:abc');
  expect(lan).toMatchObject({ userId: 'lan', newUser: false });
  expect(guest.newUser).toBe(true);
  const account = (token: string) => call('/user/info', {}, token);
  const name = { content: 'Nguyễn Thị Lan' };
  expect((await account(lan.token)).body).toMatchObject({ id: 'lan', anonymous: false, name });
  expect((await account(guest.token)).body).toMatchObject({ anonymous: true });

  // The reset drops the guest, whose token then gets 401, while the token from the phone number
  // still leads to Lan.
  service.reset();
  expect((await account(lan.token)).status).toBe(200);
  expect(await account(guest.token)).toMatchObject({ status: 401, body: { path: '/user/info' } });
  expect((await call('/auth', { type: 'fpa', idToken: '+84900000001' })).status).toBe(400);
});

test('keeps a guest’s data after signing in', async () => {
  const signIn = async (idToken: string, token = '') => (await call('/auth', { type: 'fpa', idToken }, token)).body.token;
  const read = async (token: string) => (await call('/home/feed/get', { ids: ['banh-mi'] }, token)).body.payloads[0].payload;
  const guest = await signIn('guest:abc');
  await call('/home/feed/addReaction', { id: 'banh-mi', type: 'WOW' }, guest);
  const { reactions } = await read(guest);
  const interact = { lastReaction: 'WOW', reactions: { WOW: 1 } };
  // No seeded person has this number. The guest's token is sent along, and the account signed in
  // takes over the reaction.
  expect(await read(await signIn('phone:+84900000999', guest))).toMatchObject({ interact, reactions });
  // The guest keeps access but not the reaction, and the unchanged total shows that it was moved
  // and not counted twice.
  expect(await read(guest)).toMatchObject({ interact: { reactions: {} }, reactions });
});

test('reports a field that the app would ignore, because it has another type in other records', async () => {
  // Keeps the expected report out of the output. The replacement holds for one call; a further one
  // would be printed and fail the count below.
  const report = vi.spyOn(console, 'error').mockReturnValueOnce();
  const create = (name: unknown) => call('/home/feed/topic/create', { payload: { name, color: null } });
  expect((await create('Mèo')).status).toBe(200);
  const { status, body } = await create(5);
  expect([status, body.message]).toEqual([400, expect.stringContaining('"name"')]);
  expect(report).toHaveBeenCalledOnce();
  report.mockRestore();
});

test('refuses unknown reactions', async () => {
  const id = (await call('/home/feeds', { size: 1 }, MINH)).body.payload.feeds[0].id;
  // Plain objects inherit a property `constructor`, so a lookup by name alone would accept this
  // type.
  expect((await call('/home/feed/addReaction', { id, type: 'constructor' }, MINH)).status).toBe(400);
  expect((await call('/home/feed/addReaction', { id, type: 'WOW' }, MINH)).status).toBe(200);
});

test('refuses posts and comments that are far too long, but no messages', async () => {
  const long = (length: number) => 'ữ'.repeat(length);
  const post = async (payload: object) => (await call('/home/feed/post', { payload }, MINH)).status;
  expect(await post({ title: long(160), description: long(280) })).toBe(200);
  expect([await post({ title: long(300_000) }), await post({ description: long(300_000) })]).toEqual([413, 413]);
  expect((await call('/home/comment/post', { threadId: 'banh-mi', message: long(300_000) }, MINH)).status).toBe(413);
  const message = { conversationId: 'lan-minh', cid: 'long', text: long(300_000) };
  expect((await call('/chat/message/send', message, MINH)).status).toBe(200);
});

test('pages through a list without repeats, even if the last item was hidden meanwhile', async () => {
  const seen: string[] = [];
  let nextToken: string | null | undefined;
  // The first request has no token, since `JSON.stringify` leaves out undefined. The last page
  // returns null, which ends the loop.
  while (nextToken !== null) {
    const { feeds, ...page } = (await call('/home/feeds', { size: 20, nextToken })).body.payload;
    seen.push(...feeds.map(({ id }: { id: string }) => id));
    nextToken = page.nextToken;
    // The token is used as the id of a post: hiding that post removes the very place where the
    // next page has to continue.
    if (nextToken) await call('/home/feed/delete', { id: nextToken });
  }
  // Pages of 20 need at least three requests for 45 posts, so at least two posts are hidden on the
  // way.
  expect(seen).toHaveLength(45);
  expect(new Set(seen).size).toBe(45);

  const notifications = (await call('/home/notifies', { size: 25 })).body;
  // The seed has 28 notifications, so three remain after the first 25. The last one shown is from
  // Linh, who sent none of the remaining three, so blocking her mustn't change their number.
  await call('/home/user/block', { ids: [notifications.notifies.at(-1).fromUser.id] });
  expect((await call('/home/notifies', { nextToken: notifications.nextToken })).body.notifies).toHaveLength(3);
});

test('notifies the author of a comment, counts it everywhere, and hides it when its writer is blocked', async () => {
  const device = await openPushes('device-1');
  await call('/home/push/addToken', { token: 'device-1' });
  const { id } = (await call('/home/comment/post', { threadId: 'banh-mi', message: 'Thêm pate!' }, MINH)).body;
  const activity = { type: 'feed-reply', threadId: 'banh-mi', contentId: id };
  await expect.poll(() => device.messages).toMatchObject([{ ...activity, action: 'notify', ownerId: 'minh' }]);
  expect((await call('/home/notifies', { size: 1 })).body.notifies).toMatchObject([{ ...activity, unread: true }]);

  async function countComments() {
    const [{ payload }] = (await call('/home/feed/get', { ids: ['banh-mi'] })).body.payloads;
    return payload.numberOfReplys;
  }
  expect(await countComments()).toBe(3);
  await call('/home/user/block', { ids: ['minh'] });
  expect(await countComments()).toBe(2);
  // A hidden comment still gets an entry, with its id but without `payload`.
  expect((await call('/home/comment/get', { ids: [id] })).body.payloads).toEqual([{ id }]);

  // The loop waits for each call, so Minh's comment comes before Hoa's, and the exact list below
  // shows that the blocked Minh caused no second push.
  for (const token of [MINH, 'hoa.test']) await call('/home/comment/post', { threadId: 'banh-mi', message: 'Ngon!' }, token);
  await expect.poll(() => device.messages.map(({ ownerId }) => ownerId)).toEqual(['minh', 'hoa']);
});

test('lets everyone hide a post for themselves, but only its author and administrators for others', async () => {
  async function seesPost(token: string) {
    const [{ payload }] = (await call('/home/feed/get', { ids: ['banh-mi'] }, token)).body.payloads;
    return payload !== undefined;
  }
  const post = { id: 'banh-mi', payload: { title: 'Của Minh' } };
  expect((await call('/home/feed/post', post, MINH)).status).toBe(400);
  expect((await call('/managing/home/abortFeed', post, MINH)).status).toBe(400);
  // From someone who isn't the author, this call hides the post for the caller alone.
  await call('/home/feed/delete', post, MINH);
  expect([await seesPost(MINH), await seesPost(LAN)]).toEqual([false, true]);
  // Quân has the roles `DIRECTOR` and `REVIEWER` in the seed, unlike Minh, whose same call was
  // refused above.
  await call('/managing/home/abortFeed', post, 'quan.test');
  expect(await seesPost(LAN)).toBe(false);
});

test('sends only strings in push messages, and tells reconnected devices to reload', async () => {
  await call('/home/push/addToken', { token: 'device-2' }, MINH);
  const first = await openPushes('device-2');
  // The fields cover the cases of the conversion: an object becomes JSON text, 3 becomes '3', and
  // null is left out.
  service.push('minh', { action: 'stream-publish', metaData: { ratio: 0.5 }, noSubscribers: 3, passcode: null });
  service.push('lan', { action: 'notify' });
  service.cut('minh');
  // After the end of the stream nothing more can arrive, so the exact comparison below needs no
  // polling.
  await first.ended;
  const sentTime = expect.any(String);
  expect(first.messages).toEqual([{ action: 'stream-publish', sentTime, metaData: '{"ratio":0.5}', noSubscribers: '3' }]);
  const second = await openPushes('device-2', '&reconnected=1');
  await expect
    .poll(() => second.messages)
    .toMatchObject([{ action: 'sync-request', type: 'conversations' }, { action: 'notify' }]);
});

test('applies faults only to the intended calls', async () => {
  const getStatus = async (token = LAN) => (await call('/home/notify/status', {}, token)).status;
  service.fault({ path: '/home/notify/status', userId: 'lan', status: 503, times: 2 });
  // Minh's call comes first and doesn't use up the fault; then Lan's next two calls fail and her
  // third succeeds.
  expect([await getStatus(MINH), await getStatus(), await getStatus(), await getStatus()]).toEqual([200, 503, 503, 200]);

  service.fault({ path: '/user/info', body: '<html>' });
  await expect(call('/user/info')).rejects.toThrow('JSON');
  service.fault({ drop: true });
  await expect(call('/user/info')).rejects.toThrow('fetch failed');
  service.fault({ path: '/user/info', delayMs: 60 });
  const start = performance.now();
  expect((await call('/user/info')).status).toBe(200);
  // The limit lies below the 60 ms of the fault, which leaves room for inexact timers.
  expect(performance.now() - start).toBeGreaterThan(50);

  await call('/test/fault', { status: 500, times: 9 });
  service.reset();
  expect(await getStatus()).toBe(200);
});

test('completes an upload after receiving all bytes, and uses each reader’s own URL of the service', async () => {
  // `latin1` makes one byte of each character, 18 in total. The header gives a width of 4 and a
  // height of 2, from which the ratio 2 below follows.
  const gif = Buffer.from('GIF89a\x04\x00\x02\x00........', 'latin1');
  await call('/media/chunkUploadStart', { id: 'file', size: gif.length });
  await sendChunk(gif, 0, 9);
  expect((await call('/media/chunkUploadComplete', { id: 'file' })).status).toBe(400);
  // Byte 17 is the last. The next call announces 10-17, eight bytes, but sends seven.
  const last = gif.length - 1;
  // the connection broke before the last byte
  expect((await sendChunk(gif.subarray(0, last), 10, last, `10-${last}/${gif.length}`)).status).toBe(400);
  await sendChunk(gif, 10, last);
  // The upload `file` is Lan's, so Minh can't complete it even with the right id.
  expect((await call('/media/chunkUploadComplete', { id: 'file' }, MINH)).status).toBe(400);
  const { url, mediaCode } = (await call('/media/chunkUploadComplete', { id: 'file' })).body;
  const repeated = await call('/media/chunkUploadComplete', { id: 'file' });
  expect(repeated.body, 'a repeated call').toEqual({ url, mediaCode });
  expect(Buffer.from(await (await fetch(url)).arrayBuffer())).toEqual(gif);

  await call('/home/feed/post', { payload: { attachments: [{ url, mediaCode, type: 'image' }] } });
  // Both names reach the same service, so the address in the reply must follow the reader's host,
  // not the one used at the upload.
  const elsewhere = service.url.replace('127.0.0.1', 'localhost');
  const [post] = (await call('/home/feeds', { size: 1 }, MINH, elsewhere)).body.payload.feeds;
  expect(post.attachments[0].url).toBe(url.replace('127.0.0.1', 'localhost'));
  const [{ payload }] = (await call('/media/infos', { ids: [mediaCode] })).body.payloads;
  expect(payload).toMatchObject({ mediaType: 'dynamic_image', ratio: 2, formats: [{ url, mimeType: 'image/gif' }] });
});

test('gives an uploaded video a preview picture', async () => {
  const video = Buffer.from(await (await fetch(`${service.url}/media/get/thuyen`)).arrayBuffer());
  await call('/media/chunkUploadStart', { id: 'file', size: video.length });
  await sendChunk(video, 0, video.length - 1);
  const { mediaCode } = (await call('/media/chunkUploadComplete', { id: 'file' })).body;
  const [{ payload }] = (await call('/media/infos', { ids: [mediaCode] })).body.payloads;
  expect(payload).toMatchObject({ mediaType: 'video', ratio: 16 / 9, playableDuration: 6000 });
  expect((await fetch(payload.coverUrl)).headers.get('Content-Type')).toBe('image/svg+xml');
});

test('sends players only the requested part of a file', async () => {
  const address = `${service.url}/media/get/thuyen`;
  const whole = Buffer.from(await (await fetch(address)).arrayBuffer());
  const size = whole.length;
  // `end` is exclusive, as for `subarray`, while the header names the last byte, hence `end - 1`.
  // `-7` asks for the last seven bytes, and an end beyond the file is cut to its size.
  for (const [range, start, end] of [
    ['bytes=0-99', 0, 100],
    [`bytes=${size - 5}-`, size - 5, size],
    ['bytes=-7', size - 7, size],
    [`bytes=10-${size * 2}`, 10, size],
  ] as const) {
    const response = await fetch(address, { headers: { Range: range } });
    expect([response.status, response.headers.get('Content-Range')]).toEqual([206, `bytes ${start}-${end - 1}/${size}`]);
    expect(Buffer.from(await response.arrayBuffer()).equals(whole.subarray(start, end))).toBe(true);
  }
  // The last byte has the index `size - 1`, so a range from `size` lies outside.
  expect((await fetch(address, { headers: { Range: `bytes=${size}-` } })).status).toBe(416);
});

test('refuses media that would be loaded from other servers, wherever they are sent', async () => {
  const own = (path: string) => `${service.url}${path}`;
  const video = { type: 'video', provider: 'youtube', url: 'https://www.youtube.com/watch?v=jNQXAC9IVRw' };
  // A `web` attachment may lead anywhere, as it is a link; the same host is refused below for
  // pictures, sound and covers.
  const known = [
    { url: own('/media/get/pho') },
    { type: 'sticker', url: own('/sticker/001/1.gif') },
    { type: 'dynamic_image', url: 'https://media2.giphy.com/media/a/200.gif' },
    { type: 'web', url: 'https://evil.vn/' },
    { ...video, coverUrl: 'https://i.ytimg.com/vi/jNQXAC9IVRw/hqdefault.jpg' },
  ];
  // The fourth address begins with the service's own URL, so comparing beginnings isn't enough to
  // refuse it.
  const foreign = [
    { url: 'https://evil.vn/a.jpg' },
    { type: 'audio', url: 'https://evil.vn/a.m4a' },
    { url: own('/media/get/none') },
    { url: `${service.url}.evil.vn/media/get/pho` },
    { type: 'video', provider: 'youtube', url: 'https://evil.vn/a.mp4' },
    { ...video, coverUrl: 'https://evil.vn/a.jpg' },
  ];
  const calls = {
    '/chat/message/send': { conversationId: 'lan-minh' },
    '/home/comment/post': { threadId: 'mua-an-gi' },
  };
  const send = async (attachment: object) => {
    const replies = Object.entries(calls).map(([path, fields]) => call(path, { ...fields, attachments: [attachment] }));
    replies.push(call('/home/feed/post', { payload: { attachments: [attachment] } }));
    return (await Promise.all(replies)).map(({ status }) => status);
  };
  for (const attachment of known) expect([attachment, await send(attachment)]).toEqual([attachment, [200, 200, 200]]);
  for (const attachment of foreign) expect([attachment, await send(attachment)]).toEqual([attachment, [400, 400, 400]]);
});
