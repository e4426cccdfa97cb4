/*
 * Runs the watching operations against a service started for this file and a fake gateway, then
 * checks the stream's record in the store, the messages sent to the gateway and the requests that
 * reached the service. Before each test Hoa goes live with a livestream. `watch` ends once the
 * service has answered; what follows, an offer and then the picture, happens only when a test
 * calls the gateway's callbacks by hand. The store and the service are shared by all tests, and
 * the setup between tests resets only part of them.
 */
import { startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { deleteConversations, updateConversations } from 'zelto-app-base/chat/actions';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { closeCamStream } from 'zelto-app-base/live/lifecycle';
import { selectStream } from 'zelto-app-base/live/selectors';
import { fromJs, reset, toJs, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { gateways } from 'zelto-app-base/live/testing';
import { paths } from 'zelto-app-base/service-client/paths';
import { getRoomMembers, joinRoom, quitRoom } from 'zelto-app-base/service-client/rooms';
import { prepareStream, startStream } from 'zelto-app-base/service-client/streams';
import { updateGlobalPermissions } from 'zelto-app-base/session/state';
import { RESTORE } from 'zelto-app-base/store/reducer';
import { store } from 'zelto-app-base/store/store';
import { setSubcriptionStreamAudio, subcribeChatcam, type SubscribeOptions } from './operations';
import { enterStreamRoom } from './room';

// `vi.mock` is hoisted above the imports, so the factory must load the fake with its own
// `import()` rather than use an imported name.
vi.mock('zelto-app-base/live/gateway', async () => ({
  JanusClient: (await import('zelto-app-base/live/testing')).FakeJanusClient,
}));

const service = await startServiceForLan();
const { dispatch, getState } = store;
const hoa = () => selectStream(getState(), 'hoa')!;
/**
 * The newest connection. After a reconnect this is the replacement, so a test that still needs the
 * earlier one has to keep its own reference.
 */
const gateway = () => gateways.at(-1)!;
const [resolve, reject] = [vi.fn(), vi.fn()];
const OFFER = { type: 'offer', sdp: 'gateway' } as const;

/** Goes live as Hoa on another phone. */
async function putOnAir(streamMode: 'chatcam' | 'livestream', metaData?: string): Promise<void> {
  await prepareStream('hoa.test', { streamMode });
  await startStream('hoa.test', { streamMode, metaData, scopes: ['anyone'] });
}

beforeEach(async () => {
  vi.clearAllMocks();
  // Empties the array in place, because the fake client adds to this same array.
  gateways.length = 0;
  dispatch(reset());
  // One test below denies this permission and the store outlives it, so it is granted again each
  // time.
  dispatch(updateGlobalPermissions({ permissions: [{ permission: 'stream_audio_subscribe', status: 'authorized' }] }));
  await putOnAir('livestream', '{"ratio": 0.75}');
});

/**
 * The options come last, so a test can replace the streamer or the callbacks too.
 */
const watch = (options: SubscribeOptions = {}) =>
  dispatch(subcribeChatcam({ streamerId: 'hoa', resolve, reject, ...options }));

function showPicture(): void {
  gateway().callbacks.onremotestream?.('picture' as never);
  gateway().callbacks.onpicture?.();
}

/** Watches up to the first video frame. */
async function see(options?: SubscribeOptions): Promise<void> {
  await watch(options);
  // `watch` has ended by now, but without this offer the viewer would never send `configure` and
  // `start`. After `see` the gateway has therefore received three messages: `join`, `configure`
  // and `start`.
  gateway().callbacks.onmessage?.({ videoroom: 'attached' }, OFFER);
  showPicture();
}

it('joins the stream with the data from the service, and answers only one offer', async () => {
  await watch();
  // Permission to watch is reported while the record is still initializing; no video has arrived
  // yet.
  expect(resolve).toHaveBeenCalledExactlyOnceWith({ streamerId: 'hoa' });
  expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_INITIALIZING', ratio: 0.75, orientation: 'portrait' });
  const room = hoa().streamRoom;
  gateway().callbacks.onmessage?.({ videoroom: 'attached' }, OFFER);
  // The second offer must add nothing to the messages, so `configure` and `start` appear once each
  // below.
  gateway().callbacks.onmessage?.({ videoroom: 'updated' }, OFFER);
  expect(gateway().messages).toEqual([
    { request: 'join', room, pin: 'pin', ptype: 'subscriber', feed: 7 },
    { request: 'configure', audio: true },
    { request: 'start', room },
  ]);
  // A working connection alone makes the record ready. It counts as streaming only when the
  // picture is there.
  gateway().callbacks.webrtcState?.(true);
  expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_READY', stream: null });
  showPicture();
  expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_STREAMING', stream: 'picture' });
});

it('can watch streams that are not from a video room', async () => {
  const data = { streamUrl: 'ws://gateway', streamAccessToken: 'token', streamRoom: 5, streamPin: 'pin' };
  // The metadata lacks its closing brace and can't be parsed, so the expected ratio is the 0.6
  // from the options.
  service.fault({ path: paths.subcribeStream, body: { code: 0, data: { ...data, streamMetaData: '{"ratio": "wide"' } } });
  await watch({ defaultPlayerRatio: 0.6 });
  expect(gateway().callbacks.plugin).toBe('janus.plugin.streaming');
  expect(gateway().messages).toEqual([{ request: 'watch', id: 5, pin: 'pin' }]);
  expect(hoa().ratio).toBe(0.6);
});

// The first call registers itself as pending before it first waits, so the second waits for it and
// then finds the stream active. The third finds it active at once. That gives one request and one
// gateway, but three calls of `resolve`.
it('asks the service only once when several views watch at the same time', async () => {
  const asked = service.record(paths.subcribeStream);
  await Promise.all([watch(), watch()]);
  await watch();
  expect([asked.length, gateways.length, resolve.mock.calls.length]).toEqual([1, 1, 3]);
});

describe('without anything to watch', () => {
  // Each row holds a name, a step that prepares the service, the options for watching, the
  // expected reason and the expected record. A wrong mode or an ended stream closes the record,
  // which leaves it not ready; the other cases go through `attempt.fail` and leave an error.
  it.each<[string, () => void, SubscribeOptions, object, object]>([
    [
      'a stream in another mode',
      () => undefined,
      { preferStreamMode: 'chatcam' },
      { message: 'Stream mode not match. Prefer is: chatcam But stream mode is: livestream' },
      { status: 'CHAT_CAM_STATUS_NOT_READY', alive: true },
    ],
    [
      'a stream that the service refuses',
      () => service.fault({ path: paths.subcribeStream, body: { code: 7 } }),
      {},
      { message: 'Call Subcribe API error: 7' },
      { status: 'CHAT_CAM_STATUS_ERROR', alive: true },
    ],
    [
      'a failure of the service',
      () => service.fault({ path: paths.getChatcamInfo, status: 500 }),
      {},
      { status: 500 },
      { status: 'CHAT_CAM_STATUS_ERROR', alive: true },
    ],
    [
      'a stream that has ended',
      () => service.fault({ path: paths.getChatcamInfo, body: null }),
      {},
      { message: 'No Stream Info' },
      { status: 'CHAT_CAM_STATUS_NOT_READY', alive: false },
    ],
    [
      'an answer without an address',
      () => service.fault({ path: paths.subcribeStream, body: { code: 0, data: {} } }),
      {},
      { message: 'No Stream Info' },
      { status: 'CHAT_CAM_STATUS_ERROR', alive: true },
    ],
  ])('reports %s, and can watch at the next attempt', async (_, prepare, options, reason, record) => {
    prepare();
    await watch(options);
    expect(reject).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(reason));
    expect([gateways.length, hoa()]).toEqual([0, expect.objectContaining(record)]);
    // A fault applies to one request and the options aren't passed again, so this attempt meets no
    // obstacle. It must also clear the error of the one before.
    await see();
    expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_STREAMING', alive: true, error: null });
  });

  // Without a streamer id, `selectStream` refers to the user's own stream. The failure may
  // therefore only be reported through `reject`, and not be written to a record.
  it('does not affect the user’s own stream when no streamer is given', async () => {
    await dispatch(subcribeChatcam({ reject }));
    expect(reject).toHaveBeenCalledOnce();
    expect(selectStream(getState())).toBeUndefined();
  });
});

describe('ending', () => {
  // The returned array grows as requests arrive, so call this before the step that ends the
  // stream.
  const quit = () => service.record(paths.unsubcribeStream);

  // The connection drops, the gateway cleans up and the user closes the stream: three endings in a
  // row, of which only one may reach the service.
  it('tells the service only once, whoever ends the stream', async () => {
    await see();
    const left = quit();
    gateway().callbacks.webrtcState?.(false);
    expect(hoa().status).toBe('CHAT_CAM_STATUS_END');
    gateway().callbacks.oncleanup?.();
    // The request isn't awaited by the callbacks, so the test has to wait for it before it can
    // check that no second one follows.
    await vi.waitFor(() => expect(left).toHaveLength(1));
    await dispatch(closeCamStream({ streamerId: 'hoa' }));
    expect(left).toHaveLength(1);
    expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_END', janus: null, stream: null });
  });

  it('before the first frame also removes the user from the viewers', async () => {
    await watch();
    const left = quit();
    await dispatch(closeCamStream({ streamerId: 'hoa' }));
    expect(gateway().destroySession).toHaveBeenCalledOnce();
    expect(hoa().status).toBe('CHAT_CAM_STATUS_NOT_READY');
    expect(left).toHaveLength(1);
  });

  // Asks the service directly, so the answer doesn't depend on what this phone has stored.
  const isInRoom = async () => (await getRoomMembers('lan.test', { roomId: 'hoa' })).attending;

  // The third case is the reason why `enterStreamRoom` loads the members first: with no
  // conversation on the phone, a long-standing member would otherwise be marked as a guest and
  // removed at the end.
  it.each([
    { who: 'came to watch', wasMember: false, isKnown: false },
    { who: 'was in the room before', wasMember: true, isKnown: true },
    { who: 'was in the room before, which only the service knows', wasMember: true, isKnown: false },
  ])('leaves the room of a livestream only if the user joined it to watch: one who $who', async ({ wasMember, isKnown }) => {
    dispatch(deleteConversations(['hoa']));
    // Changes the membership behind the phone's back; the store learns of it only if `isKnown` is
    // set.
    await (wasMember ? joinRoom : quitRoom)('lan.test', { roomId: 'hoa' });
    if (isKnown) dispatch(updateConversations([{ id: 'hoa', attending: wasMember }]));
    await see();
    // watching a preview doesn't join the room
    expect(await isInRoom()).toBe(wasMember);
    await dispatch(enterStreamRoom('hoa'));
    // Entering again must not change who counts as a guest. The user is a member by now, but the
    // mark from the first call has to stay.
    await dispatch(enterStreamRoom('hoa'));
    expect(await isInRoom()).toBe(true);
    await dispatch(closeCamStream({ streamerId: 'hoa' }));
    // Closing doesn't wait until the room has been left, so the membership is polled.
    await vi.waitFor(async () => expect(await isInRoom()).toBe(wasMember));
    expect(selectConversations(getState())?.get('hoa')?.attending).toBe(wasMember);
  });

  it('leaves the room at the next start if the app was killed during a livestream', async () => {
    await see();
    await dispatch(enterStreamRoom('hoa'));
    expect(await isInRoom()).toBe(true);
    // Going through JSON proves that the guest rooms survive being stored as text, as they must
    // when the app restarts.
    const stored = JSON.stringify(toJs(getState().chatCamState!));
    dispatch({ type: RESTORE, restored: { chatCamState: fromJs(JSON.parse(stored)) } });
    // A module's code runs only at its first import. Importing it after the restore lets it find
    // the room that is still to be left.
    await import('zelto-app-base/live/phone');
    await vi.waitFor(async () => expect(await isInRoom()).toBe(false));
    expect(toJs(getState().chatCamState!).guestRooms).toEqual([]);
  });

  it('while the service still answers opens no connection and cancels the subscription', async () => {
    const asked = service.record(paths.subcribeStream);
    const left = quit();
    let reply = () => {};
    // Holds back the service's answer until `reply` is called. The promise's executor runs at
    // once, so `reply` is already the real function when it is needed.
    service.fault({ path: paths.subcribeStream, lateUntil: new Promise((resolve) => (reply = resolve)) });
    const watching = watch();
    // Makes sure the subscription is on its way; closing any earlier would end the attempt before
    // the service was asked.
    await vi.waitFor(() => expect(asked).toHaveLength(1));
    void dispatch(closeCamStream({ streamerId: 'hoa' }));
    reply();
    await watching;
    // The late answer is accepted but its attempt is gone, so `subscribe` signs off and returns
    // `CLOSED`, which is not passed to `reject`.
    expect([gateways.length, left.length, reject.mock.calls.length]).toEqual([0, 1, 0]);
  });
});

describe('a lost connection', () => {
  it('is replaced by a new one, and keeps the last picture and the sound setting meanwhile', async () => {
    await see();
    dispatch(setSubcriptionStreamAudio('hoa', true));
    const [first] = gateways;
    first!.callbacks.onlostline?.();
    await vi.waitFor(() => expect(gateways).toHaveLength(2));
    // The old session stays open while the new one connects, since its last picture is still on
    // display. It is destroyed once the new picture has arrived.
    expect([first!.destroySession.mock.calls.length, hoa().stream]).toEqual([0, 'picture']);
    gateway().callbacks.onmessage?.({ videoroom: 'attached' }, OFFER);
    showPicture();
    expect(first!.destroySession).toHaveBeenCalledOnce();
    expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_STREAMING', audioEnable: true, janus: gateway() });
  });

  it('leaves nothing open when the user leaves while reconnecting', async () => {
    await see();
    const left = service.record(paths.unsubcribeStream);
    gateway().callbacks.onlostline?.();
    await vi.waitFor(() => expect(gateways).toHaveLength(2));
    await dispatch(closeCamStream({ streamerId: 'hoa' }));
    // Both the old connection and the unfinished new one have to be closed, each exactly once.
    expect(gateways.map(({ destroySession }) => destroySession.mock.calls.length)).toEqual([1, 1]);
    expect([hoa().stream, left.length]).toEqual([null, 1]);
  });

  it.each([
    ['when the service fails', { status: 500 }, { stream: 'picture', alive: true, error: { status: 500 } }],
    ['when no one publishes', { body: { code: 9 } }, { stream: 'picture', alive: true, error: { code: 9 } }],
    ['when the passcode has changed', { body: { code: 7 } }, { stream: null, alive: true, error: { code: 7 }, passcode: null }],
  ])('waits for the next attempt %s', async (_, fault, record) => {
    await see();
    // Sets a passcode first, so that the `null` expected in the last case is a real change.
    dispatch(updateChatCamStreamInfo({ streamerId: 'hoa', passcode: '2468' }));
    service.fault({ path: paths.subcribeStream, ...fault });
    gateway().callbacks.onlostline?.();
    await vi.waitFor(() => expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_ERROR', ...record }));
  });

  // With no picture to keep, a failure ends the attempt and destroys the session instead of
  // reconnecting.
  it('counts as a failure if there was no picture yet', async () => {
    await watch();
    gateway().fail('Is the gateway down?');
    expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_ERROR', error: { message: 'Is the gateway down?' } });
    expect(gateway().destroySession).toHaveBeenCalledOnce();
  });
});

it('plays the sound if the user turned it on while connecting', async () => {
  dispatch(updateChatCamStreamInfo({ streamerId: 'hoa', streamMode: 'livestream', audioEnable: false }));
  const watching = watch();
  // `watch` has run up to its first request and created the attempt, but nothing is streaming. The
  // setting is only stored, and the first `configure` picks it up.
  dispatch(setSubcriptionStreamAudio('hoa', true));
  await watching;
  gateway().callbacks.onmessage?.({ videoroom: 'attached' }, OFFER);
  // Still no picture, so this change isn't sent at once either. It follows as the last message
  // when the picture arrives.
  dispatch(setSubcriptionStreamAudio('hoa', false));
  showPicture();
  expect(gateway().messages.slice(1)).toEqual([
    { request: 'configure', audio: true },
    { request: 'start', room: hoa().streamRoom },
    { request: 'configure', audio: false, video: true },
  ]);
});

it('turns the sound of a livestream on and off, if moderators allow it', async () => {
  await see();
  dispatch(setSubcriptionStreamAudio('hoa', false));
  // Repeating the same setting returns early, so only one message follows the three that `see`
  // caused.
  dispatch(setSubcriptionStreamAudio('hoa', false));
  expect(gateway().messages.slice(3)).toEqual([{ request: 'configure', audio: false, video: true }]);
  dispatch(updateGlobalPermissions({ permissions: [{ permission: 'stream_audio_subscribe', status: 'denied' }] }));
  dispatch(setSubcriptionStreamAudio('hoa', true));
  // Without the permission, `enable` is reduced to false before it is stored.
  expect(hoa().audioEnable).toBe(false);
  dispatch(updateChatCamStreamInfo({ streamerId: 'hoa', streamMode: 'chatcam', audioEnable: false }));
  // Counted only now, because the denied attempt above still sent a `configure` without audio. In
  // chatcam mode the function returns before sending, so the number must stay the same.
  const { length } = gateway().messages;
  dispatch(setSubcriptionStreamAudio('hoa', true));
  expect(gateway().messages).toHaveLength(length);
});
