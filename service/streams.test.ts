// @vitest-environment node
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { setConfigs } from 'zelto-app-base/model/configs';
import { blockUsers } from 'zelto-app-base/service-client/people';
import { getPostList } from 'zelto-app-base/service-client/posts';
import * as client from 'zelto-app-base/service-client/streams';
import type { Endpoint } from './endpoint';
import { Pushes } from './pushes';
import { seed } from './seed/seed';
import { startService } from './service';
import { endForbiddenViews, endSilentStreams } from './streamLife';
import { streamEndpoints } from './streams';
import { fakeGateway } from './testing';

/**
 * Both the service and the contexts that some tests build themselves use this one object, so a spy
 * on its methods takes effect in either.
 */
const gateway = fakeGateway();
/**
 * Port 0 lets the system pick a free port, which is why the address is read from `service.url`.
 */
const service = await startService({ port: 0, gateway });
afterAll(() => service.close());

/** The push messages to each person since the test began. */
let pushed: { to: string; action: string; fields: Record<string, unknown> }[] = [];
/**
 * Returns only the fields, in the order of sending. With several actions the messages stay mixed
 * in that order, so a test can follow a count across them.
 */
const heard = (userId: string, ...actions: string[]) =>
  pushed.filter(({ to, action }) => to === userId && actions.includes(action)).map(({ fields }) => fields);

// The spies are on the prototype, so they also cover each `Pushes` that a test creates for its own
// context.
beforeEach(() => {
  service.reset();
  setConfigs({ serviceUrl: service.url });
  pushed = [];
  vi.spyOn(Pushes.prototype, 'listeners').mockReturnValue(new Set(['lan', 'minh', 'yen']));
  // Records whoever is addressed, even a person who isn't among the listeners above. A single id
  // must not be iterated, as that would give its letters.
  vi.spyOn(Pushes.prototype, 'send').mockImplementation((userIds, action, fields) => {
    for (const to of typeof userIds === 'string' ? [userIds] : userIds) pushed.push({ to, action, fields });
  });
  // Vitest runs a function returned from `beforeEach` after the test, so the real clock comes back
  // even if the test fails.
  return () => vi.useRealTimers();
});

const token = (userId: string) => `${userId}.test`;

/**
 * Prepares and starts a stream, and returns the streamer's own access. The mode is needed by the
 * first call, because the stream gets its mode when it is prepared.
 */
async function goLive(streamerId: string, policy: Partial<Parameters<typeof client.startStream>[1]> = {}) {
  const access = await client.prepareStream(token(streamerId), { streamMode: policy.streamMode });
  await client.startStream(token(streamerId), { metaData: '{"ratio":0.5}', ...policy });
  return access.data!;
}

/**
 * Resolves to the reply code: 0 for access, 7 if the policy refuses the viewer, 9 if there is no
 * stream for them.
 */
const watch = async (userId: string, streamerId: string, passcode?: string) =>
  (await client.subcribeStream(token(userId), { streamerId, passcode })).code;

/**
 * Undefined if the person can't find the stream at all, unlike 'unknown', which means a visible
 * stream without access.
 */
const seenBy = async (userId: string, streamerId: string) =>
  (await client.getChatcamInfo(token(userId), { id: streamerId }))?.subscribeMode;

test('starts a stream that others watch, and notifies the same people of its start and end', async () => {
  const destroyRoom = vi.spyOn(gateway, 'destroyRoom');
  const { streamRoom, streamUrl } = await goLive('minh');
  expect(streamUrl).toContain(`${service.url.replace('http', 'ws')}/gateway/`);
  expect(heard('lan', 'stream-publish')).toEqual([
    expect.objectContaining({ streamerId: 'minh', subscribeMode: 'anyone', streamMode: 'chatcam' }),
  ]);
  expect(await client.getChatCamList(token('lan'), { scope: 'chatlist' })).toHaveLength(1);
  // The streamer's own stream is left out of the list.
  expect(await client.getChatCamList(token('minh'), { scope: 'chatlist' })).toEqual([]);

  expect((await client.subcribeStream(token('yen'), { streamerId: 'minh' })).data).toMatchObject({
    streamRoom,
    streamMetaData: '{"ratio":0.5}',
    noSubscribers: 1,
  });
  await watch('lan', 'minh');
  expect((await client.pingStream(token('minh'), { streamerId: 'minh' })).data).toEqual({
    noSubscribers: 2,
    latestSubscribers: ['lan', 'yen'],
  });
  await client.unsubcribeStream(token('lan'), { streamerId: 'minh' });
  // Yen joins (1), Lan joins (2), Lan leaves (1).
  expect(heard('minh', 'stream-subscribe', 'stream-unsubscribe').map(({ noSubscribers }) => noSubscribers)).toEqual([1, 2, 1]);

  // Lan has stopped watching by now but must still hear of the end, because he was told of the
  // start.
  await client.endStream(token('minh'), { streamerId: 'minh' });
  expect([heard('lan', 'stream-unpublish'), heard('yen', 'stream-unpublish')]).toEqual([
    [{ streamerId: 'minh' }],
    [{ streamerId: 'minh' }],
  ]);
  expect(destroyRoom).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ room: streamRoom }));
  expect(await seenBy('lan', 'minh')).toBeUndefined();
});

test('lets early viewers wait for the first frame, and refuses them if the stream has ended', async () => {
  // Only the first look finds nobody. The second gets the fake gateway's usual publisher, hence
  // two calls.
  const findPublisher = vi.spyOn(gateway, 'findPublisher').mockResolvedValueOnce(undefined);
  await goLive('minh');
  expect(await watch('lan', 'minh')).toBe(0);
  expect(findPublisher).toHaveBeenCalledTimes(2);

  findPublisher.mockResolvedValue(undefined);
  const watching = watch('yen', 'minh');
  // The third look is the first one for Yen. Ending the stream before it could give the same code
  // 9 from the check at the start, without testing the wait.
  await vi.waitFor(() => expect(findPublisher).toHaveBeenCalledTimes(3));
  await client.endStream(token('minh'), { streamerId: 'minh' });
  expect(await watching).toBe(9);
  findPublisher.mockRestore();
});

test.each([
  // Lan is Minh's friend, Yen is a stranger
  { policy: { scopes: ['friend'] }, lan: 'anyone', yen: 'unknown' },
  { policy: { scopes: ['whitelist', 'request'], whitelist: ['yen'] }, lan: 'unknown', yen: 'anyone' },
  { policy: { scopes: [] }, lan: 'unknown', yen: 'unknown' },
  { policy: { scopes: ['passcode', 'whitelist'], whitelist: ['lan'], passcode: '2468' }, lan: 'anyone', yen: 'passcode' },
  { policy: { scopes: ['passcode'] }, lan: 'passcode', yen: 'passcode' },
])('gives access to the people allowed by $policy', async ({ policy, ...modes }) => {
  // Each remaining field of a row is a person's id with the mode that they should see.
  await goLive('minh', policy);
  for (const [userId, mode] of Object.entries(modes)) {
    expect(await seenBy(userId, 'minh')).toBe(mode);
    expect(await watch(userId, 'minh')).toBe(mode === 'anyone' ? 0 : 7);
    // The passcode is wrong in every row. It must neither open a stream nor shut out someone who
    // has access without it.
    expect(await watch(userId, 'minh', '1357')).toBe(mode === 'anyone' ? 0 : 7);
  }
  if (modes.yen === 'passcode') {
    // Holds the expected reply code, not a boolean: 0 if the policy has the passcode, 1 if it has
    // none to match.
    const isRight = policy.passcode ? 0 : 1;
    expect((await client.checkStreamPasscode(token('yen'), { streamerId: 'minh', passcode: '2468' })).code).toBe(isRight);
    // 0 stays 0, and 1 becomes 7, the code for a refused viewer.
    expect(await watch('yen', 'minh', '2468')).toBe(isRight && 7);
  }
});

test('never shows another publisher who joins the streamer’s room', async () => {
  await goLive('minh');
  // The gateway names publisher 3 to Yen and 4 to Lan. Both must get 3, since the stream keeps the
  // first one found.
  const publishers = vi.spyOn(gateway, 'findPublisher').mockResolvedValueOnce(3).mockResolvedValueOnce(4);
  const seen = [];
  for (const userId of ['yen', 'lan']) {
    seen.push((await client.subcribeStream(token(userId), { streamerId: 'minh' })).data!.streamPublisher);
  }
  publishers.mockRestore();
  expect(seen).toEqual([3, 3]);
});

test('gives access when the streamer accepts a request, and removes it with the whitelist entry', async () => {
  await goLive('minh', { scopes: ['whitelist', 'request'], whitelist: ['lan'] });
  await client.requestChatcam(token('yen'), { streamerId: 'minh' });
  expect(heard('minh', 'stream-subscribe-ask')).toEqual([{ userId: 'yen' }]);
  // The second round must not notify Yen again, because the first has already settled the request.
  for (let times = 0; times < 2; times++) await client.respondChatcamRequest(token('minh'), { approvedList: ['yen', 'hoa'] });
  expect(heard('yen', 'stream-subscribe-approved')).toEqual([{ streamerId: 'minh', streamMode: 'chatcam' }]);
  // the message opens the stream on the phone, so it must not reach people who haven't asked
  expect(heard('hoa', 'stream-subscribe-approved')).toEqual([]);
  expect(await watch('yen', 'minh')).toBe(0);

  await client.updateChatcamPrivacy(token('minh'), { removedWhitelist: ['lan'] });
  // A change of privacy announces the stream again, so the last message carries Lan's new mode.
  expect(heard('lan', 'stream-publish').at(-1)).toMatchObject({ subscribeMode: 'unknown' });
  expect(await watch('lan', 'minh')).toBe(7);
  await blockUsers(token('minh'), { ids: ['yen'] });
  // The code is 9 and not 7, because a block hides the stream instead of merely refusing access.
  expect(await watch('yen', 'minh')).toBe(9);
});

test('announces a live stream with sound to followers and in the streamer’s room, and in the feed if it is public', async () => {
  // Keeps only the posts in Lan's feed that have a stream attached.
  const posts = async () => {
    const { feeds = [] } = (await getPostList(token('lan'), {}))!;
    return feeds.filter(({ attachments }) => attachments?.some(({ streamerId }) => streamerId));
  };
  await goLive('bao', { streamMode: 'livestream', scopes: ['friend'] });
  expect(await posts()).toEqual([]);
  // Also ends the stream for friends, since preparing a stream ends the previous one.
  await goLive('bao', { streamMode: 'livestream' });
  // One for each of the two streams: the one for friends stays out of the feed but is still
  // notified.
  expect(heard('lan', 'notify')).toHaveLength(2);
  expect(heard('lan', 'notify')[1]).toMatchObject({ type: 'livestream', streamerId: 'bao', streamMode: 'livestream' });
  expect(heard('lan', 'chat-message').at(-1)).toMatchObject({ conversationId: 'bao', code: 'stream-publish' });
  expect(await posts()).toMatchObject([{ owner: { id: 'bao' }, attachments: [{ type: 'chatcam', streamerId: 'bao' }] }]);
  await client.endStream(token('bao'), { streamerId: 'bao' });
  expect(await posts()).toEqual([]);
});

test('keeps viewers with a passcode until the passcode changes', async () => {
  // Calls the endpoints directly on data of its own, so that the test can run the clean-up itself
  // and look into `viewers`.
  const context = { data: seed(), pushes: new Pushes(), gateway };
  const call = (userId: string, request: object) => ({ ...context, user: context.data.users.get(userId)!, request }) as never;
  const { prepareStream, startStream, subcribeStream, updateChatcamPrivacy } = streamEndpoints as Record<string, Endpoint>;
  await prepareStream!(call('minh', {}));
  // Needs no await, because only the handlers that talk to the gateway are asynchronous.
  startStream!(call('minh', { subscribePolicy: { scopes: ['passcode'], passcode: '2468' } }));
  await subcribeStream!(call('yen', { streamerId: 'minh', passcode: '2468' }));
  const watchersAfter = (change: object) => {
    updateChatcamPrivacy!(call('minh', change));
    endForbiddenViews(context);
    return [...context.data.streams.get('minh')!.viewers.keys()];
  };
  // Yen's passcode 2468 still matches, so a change to the whitelist alone leaves her in place.
  // After the change to 1357 it no longer does.
  expect(watchersAfter({ addedWhitelist: ['lan'] })).toEqual(['yen']);
  expect(watchersAfter({ passcode: '1357' })).toEqual([]);
});

test('ends a stream without signs of life, and removes such viewers', async () => {
  // Only the date is simulated. Timers stay real, so nothing that awaits one gets stuck.
  vi.useFakeTimers({ toFake: ['Date'] });
  const context = { data: seed(), pushes: new Pushes(), gateway };
  const destroyRoom = vi.spyOn(gateway, 'destroyRoom');
  const call = (userId: string, request: object) => ({ ...context, user: context.data.users.get(userId)!, request }) as never;
  const { prepareStream, startStream, subcribeStream, pingStream } = streamEndpoints as Record<string, Endpoint>;
  await prepareStream!(call('minh', {}));
  startStream!(call('minh', { subscribePolicy: { scopes: ['anyone'] } }));
  await subcribeStream!(call('lan', { streamerId: 'minh' }));

  // Moves the clock and then runs the check by hand, so the result doesn't depend on when the
  // service would run it.
  const later = (seconds: number) => {
    vi.setSystemTime(Date.now() + seconds * 1000);
    endSilentStreams(context);
  };
  later(30);
  pingStream!(call('minh', { streamerId: 'minh' }));
  // 60 seconds after the start, Lan has been silent for all 60 but Minh for only 30, so just the
  // viewer goes. After 30 more, Minh has been silent for 60 too and the stream ends.
  later(30);
  expect(heard('minh', 'stream-unsubscribe')).toEqual([{ streamerId: 'minh', noSubscribers: 0 }]);
  expect(destroyRoom).not.toHaveBeenCalled();
  later(30);
  expect(heard('lan', 'stream-unpublish')).toHaveLength(1);
  expect(destroyRoom).toHaveBeenCalledOnce();
});

test('keeps a new stream when the end of the previous one is reported late', async () => {
  await goLive('minh');
  // Ends the first stream and leaves a second one that hasn't started. The late call below finds
  // no started stream and must leave the second alone.
  await client.prepareStream(token('minh'), { streamMode: 'livestream' });
  expect(heard('lan', 'stream-unpublish')).toHaveLength(1);
  await client.endStream(token('minh'), { streamerId: 'minh' });
  // Code 0 shows that the prepared stream has survived; otherwise it would be 9.
  expect((await client.startStream(token('minh'), {})).code).toBe(0);
  expect(await seenBy('lan', 'minh')).toBe('anyone');
});
