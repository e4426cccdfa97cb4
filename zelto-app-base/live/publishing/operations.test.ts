/*
 * Drives the publishing thunks through the real store, against a service started for the tests and
 * a fake gateway client. The tests play the gateway themselves: they call the callbacks that the
 * code has left on the fake client, so a stream moves from ready to live when a test says so.
 * Results are read from three places: the store entry of the user's stream, the messages sent to
 * the gateway and the requests recorded by the service. Store and service are shared between the
 * tests, so whatever beforeEach doesn't set again must be put back by the test that changed it.
 */
import { Set } from 'immutable';
import { startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import { reduxContext, setNativeContext } from 'common-components/registries';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { closeCamStream } from 'zelto-app-base/live/lifecycle';
import { getChatcamInfo } from 'zelto-app-base/live/operations';
import { changePrivacyPasscode, changePrivacyScope } from 'zelto-app-base/live/privacy/operations';
import { selectChatcamRequests, selectStream } from 'zelto-app-base/live/selectors';
import { addChatcamRequest, reset } from 'zelto-app-base/live/state';
import { gateways } from 'zelto-app-base/live/testing';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { paths } from 'zelto-app-base/service-client/paths';
import { loadRooms } from 'zelto-app-base/service-client/rooms';
import { prepareStream, startStream } from 'zelto-app-base/service-client/streams';
import { openSession, updateGlobalPermissions } from 'zelto-app-base/session/state';
import { changeNetworkType } from 'zelto-app-base/shell/state';
import { store } from 'zelto-app-base/store/store';
import type { PublishOptions } from './connection';
import {
  changeLocalCamera,
  preparePublishStream,
  publishStream,
  setPublishStreamAudio,
  updateChatcamMetaData,
} from './operations';

// Vitest moves this call above the imports, so the factory can't use an imported name and loads
// the fake class itself.
vi.mock('zelto-app-base/live/gateway', async () => ({
  JanusClient: (await import('zelto-app-base/live/testing')).FakeJanusClient,
}));

const service = await startServiceForLan();
const { dispatch, getState } = store;
/**
 * A function, because a state object read once would not show later changes. The `!` only quiets
 * the type checker: the result is undefined when no stream has been begun.
 */
const own = () => selectStream(getState())!;
/**
 * Takes the last entry, so after a second start the tests look at the new client and not at the
 * one already closed.
 */
const gateway = () => gateways.at(-1)!;
const CONFIGURED = { videoroom: 'event', configured: 'ok' };
const [resolve, reject] = [vi.fn(), vi.fn()];

beforeEach(() => {
  vi.clearAllMocks();
  dispatch(reset());
  // Set again before each test because one of the livestream cases below denies this permission.
  dispatch(updateGlobalPermissions({ permissions: [{ permission: 'stream_audio_publish', status: 'authorized' }] }));
});

/** Prepares a stream up to the point where the gateway waits for video. */
async function prepare(options: PublishOptions = {}): Promise<void> {
  // When this promise settles, the service has answered and the callbacks are in place. Sending
  // 'joined' earlier would reach nobody.
  await dispatch(preparePublishStream({ resolve, reject, ...options }));
  gateway().callbacks.onmessage?.({ videoroom: 'joined' });
}

/**
 * The spread comes last, so a caller can replace even `autoPublish`.
 */
async function goLive(options: PublishOptions = {}): Promise<void> {
  await prepare({ autoPublish: true, ...options });
  gateway().callbacks.onmessage?.(CONFIGURED, { type: 'answer', sdp: 'gateway' });
  // The gateway's answer is not enough to be live: the service must confirm the start too, and
  // that request takes a moment.
  await vi.waitFor(() => expect(own().status).toBe('CHAT_CAM_STATUS_STREAMING'));
}

it('starts a chatcam without sound, and tells the service only then', async () => {
  // The returned array keeps filling while the test runs: it is empty at the first check and holds
  // one request at the second.
  const started = service.record(paths.startStream);
  await prepare({ autoPublish: true, screenRatio: 0.5 });
  expect(gateway().options).toMatchObject({ token: 'token' });
  const room = own().streamRoom;
  // Compares the whole list, so an additional message or a different order fails as well. Audio is
  // false here although beforeEach has granted the permission.
  expect(gateway().messages).toEqual([
    { request: 'join', room, pin: 'pin', ptype: 'publisher' },
    { request: 'configure', audio: false, video: true, bitrate: 256_000 },
  ]);
  // The gateway has the offer but hasn't confirmed it. If the service were told now, viewers could
  // be sent to a stream without a picture.
  expect([started, resolve.mock.calls, own().status]).toEqual([[], [], 'CHAT_CAM_STATUS_READY']);

  gateway().callbacks.onmessage?.(CONFIGURED, { type: 'answer', sdp: 'gateway' });
  await vi.waitFor(() => expect(resolve).toHaveBeenCalledExactlyOnceWith({ streamerId: 'lan' }));
  expect(gateway().handle.handleRemoteJsep).toHaveBeenCalledOnce();
  expect(started).toMatchObject([{ streamMode: 'chatcam', subscribePolicy: { scopes: ['anyone'] } }]);
  expect(own()).toMatchObject({ status: 'CHAT_CAM_STATUS_STREAMING', alive: true, startedTimeMs: expect.any(Number) });

  // The mode defaults to chatcam, the same as that of the live stream, so the stream is kept:
  // `resolve` is called a second time, while the service still has one start.
  await dispatch(preparePublishStream({ resolve, autoPublish: true }));
  expect([resolve.mock.calls.length, started.length]).toEqual([2, 1]);
});

it.each([
  { network: 'wifi', permission: 'authorized', audio: true, bitrate: 2_048_000 },
  { network: '3g', permission: 'denied', audio: false, bitrate: 1_024_000 },
] as const)(
  'a livestream waits for its start; on $network its sound is $audio',
  async ({ network, permission, audio, bitrate }) => {
    dispatch(changeNetworkType(network, true));
    dispatch(updateGlobalPermissions({ permissions: [{ permission: 'stream_audio_publish', status: permission }] }));
    await prepare({ streamMode: 'livestream' });
    // Without `autoPublish` the caller hears back as soon as the connection is under way, before
    // anything is published.
    expect(resolve).toHaveBeenCalledExactlyOnceWith({ streamerId: 'lan' });
    dispatch(publishStream());
    // The first call has used up the offer and cleared `jsep`, so this one returns early.
    // Otherwise the list below would hold two 'configure' messages.
    dispatch(publishStream());
    // Cuts off the 'join' message. In the second case the livestream asks for sound, but the
    // denied permission turns `audio` to false.
    expect(gateway().messages.slice(1)).toEqual([{ request: 'configure', audio, video: true, bitrate }]);
  },
);

it('tells the service who may watch, with the passcode only if it is used', async () => {
  const started = service.record(paths.startStream);
  // Saves a passcode while the scope is still 'anyone', so the first start must not contain it.
  await dispatch(changePrivacyPasscode('1234'));
  await goLive();
  // A live stream of the same mode would be kept, and the second `goLive` would then send no new
  // start to compare.
  await dispatch(closeCamStream());
  await dispatch(changePrivacyScope('passcode', true));
  await dispatch(changePrivacyScope('whitelist', true));
  await goLive();
  expect(started.map((start) => (start as Record<string, unknown>).subscribePolicy)).toEqual([
    { scopes: ['anyone'] },
    { scopes: ['passcode', 'whitelist'], passcode: '1234' },
  ]);
  // Puts the scope back, because the first test expects 'anyone' and beforeEach doesn't set it.
  await dispatch(changePrivacyScope('anyone', true));
});

describe('a stream that can’t start', () => {
  // Each row holds the name, the service's answer and the expected error. A refusal repeats its
  // code as the message, while an answer with code 0 but no `streamUrl` gets a text.
  it.each([
    ['is not allowed', { code: 7 }, { code: 7, message: 7 }],
    ['finds no room', { code: 9 }, { code: 9, message: 9 }],
    ['gets no address', { code: 0, data: { streamAccessToken: 'token' } }, { message: 'No Stream Info' }],
  ])('reports that it %s', async (_, body, error) => {
    service.fault({ path: paths.prepareStream, body });
    await dispatch(preparePublishStream({ resolve, reject }));
    // The nesting reads as list of calls, then arguments: no call of `resolve`, and one call of
    // `reject` with one argument.
    expect([resolve.mock.calls, reject.mock.calls]).toEqual([[], [[error]]]);
    expect(own()).toMatchObject({ status: 'CHAT_CAM_STATUS_ERROR', alive: false, error });
  });

  it('turns the camera off when the service does not start it', async () => {
    service.fault({ path: paths.startStream, body: { code: 9 } });
    await prepare({ autoPublish: true });
    gateway().callbacks.onmessage?.(CONFIGURED);
    // The gateway has already accepted the video at this point, so the refusal comes last and the
    // open camera and connection must be undone.
    await vi.waitFor(() => expect(reject).toHaveBeenCalledExactlyOnceWith({ code: 9 }));
    expect(gateway().destroySession).toHaveBeenCalledOnce();
    expect(own()).toMatchObject({ status: 'CHAT_CAM_STATUS_ERROR', janus: null, stream: null, pingInterval: null });

    // A new attempt begins with a fresh state, so the error of the failed one must not remain
    // visible.
    await prepare();
    expect(own()).toMatchObject({ status: 'CHAT_CAM_STATUS_READY', error: null });
  });

  it('reports that the gateway does not answer', async () => {
    await prepare({ autoPublish: true });
    gateway().fail('Is the gateway down?');
    // No waiting is needed: the failure reaches `reject` and the store within the call of `fail`.
    expect(reject.mock.calls).toEqual([[{ message: 'Is the gateway down?' }]]);
    expect(own().status).toBe('CHAT_CAM_STATUS_ERROR');
  });

  it('does nothing without permission', async () => {
    await dispatch(preparePublishStream({ reject, checkPermissionCallback: () => false }));
    expect(reject).toHaveBeenCalledExactlyOnceWith({ message: 'No Permission' });
    // The permission is checked before an attempt is begun, so the store has no entry at all, not
    // even one with an error.
    expect(own()).toBeUndefined();
  });
});

describe('closing the user’s stream', () => {
  it('ends everything at once: camera, service, room and requests', async () => {
    const setKeepScreenOn = vi.fn();
    setNativeContext({ setKeepScreenOn });
    await goLive();
    dispatch(addChatcamRequest({ id: 'chatcam-request:an', senderId: 'an', createdTimeMs: 1 }));
    const ended = service.record(paths.endStream);
    // Not awaited on purpose: the next two checks cover what must have happened before the service
    // answers, so that the camera goes off without delay.
    const closing = dispatch(closeCamStream());
    expect(gateway().destroySession).toHaveBeenCalledOnce();
    expect(own()).toMatchObject({ status: 'CHAT_CAM_STATUS_NOT_READY', alive: false, janus: null, pingInterval: null });
    await closing;
    // Closing twice must be harmless: one request to end the stream, and one release of the
    // screen, as the checks below show.
    await dispatch(closeCamStream());
    expect(ended).toHaveLength(1);
    expect(selectChatcamRequests(getState())?.size).toBe(0);
    expect(selectConversations(getState())?.get('lan')?.attending).toBe(false);
    expect(setKeepScreenOn.mock.calls).toEqual([[true], [false]]);
  });

  it('leaves nothing open if the stream has not started', async () => {
    await prepare({ streamMode: 'livestream' });
    await dispatch(closeCamStream());
    // Asks the service too, because the room could be closed on the phone and still be open there.
    const { userRooms } = await loadRooms('lan.test');
    const rooms = [selectConversations(getState())?.get('lan'), userRooms?.find(({ id }) => id === 'lan')];
    // A room that is missing counts as not open, so the test passes if it is absent or if
    // `attending` is false.
    expect(rooms.filter((room) => room?.attending)).toEqual([]);
  });

  it('cancels the start while the service prepares the stream', async () => {
    // The delay leaves time to close the stream while `preparePublishStream` is still waiting for
    // the answer.
    service.fault({ path: paths.prepareStream, lateMs: 50 });
    const preparing = dispatch(preparePublishStream({ resolve, reject, autoPublish: true }));
    void dispatch(closeCamStream());
    await preparing;
    // Undefined callbacks prove that the code never went on to connect. The caller gets neither
    // result, since the user has cancelled and nothing has failed.
    expect([gateway().callbacks, resolve.mock.calls, reject.mock.calls]).toEqual([undefined, [], []]);
    expect(gateway().destroySession).toHaveBeenCalledOnce();
    expect(own().status).toBe('CHAT_CAM_STATUS_NOT_READY');
  });

  it('ends a stream that the service was just starting', async () => {
    service.fault({ path: paths.startStream, lateMs: 50 });
    const ended = service.record(paths.endStream);
    await prepare({ autoPublish: true });
    gateway().callbacks.onmessage?.(CONFIGURED);
    void dispatch(closeCamStream());
    // The start was already on its way when the user closed the stream. Without a request to end
    // it, the service would list a live stream that has no camera.
    await vi.waitFor(() => expect(ended).toHaveLength(1));
    expect(own().status).toBe('CHAT_CAM_STATUS_NOT_READY');
  });
});

it.each([
  ['resetting the app', () => dispatch(reset())],
  ['signing out', () => dispatch(resetGlobal())],
  ['signing in with another account', () => dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false))],
])('%s turns the camera off, ends the stream on the service and closes its windows', async (_, leave) => {
  await goLive();
  const ended = service.record(paths.endStream);
  // The outer function is the spy and the inner one the thunk it creates, so the result can be
  // dispatched.
  const closeOwnCamAndOverlays = vi.fn(() => async () => undefined);
  Object.assign(reduxContext, { reduxStore: store, closeOwnCamAndOverlays });
  // The next three checks don't wait: windows, camera and store entry must be gone when the
  // dispatch returns. The service alone is told later.
  leave();
  expect(closeOwnCamAndOverlays).toHaveBeenCalledOnce();
  expect(gateway().destroySession).toHaveBeenCalledOnce();
  // Names 'lan' because the last case signs in as 'minh', and the stream to look for is still the
  // old user's.
  expect(selectStream(getState(), 'lan')).toBeUndefined();
  await vi.waitFor(() => expect(ended).toHaveLength(1));
});

it('ends with the reason when the connection to the gateway is lost', async () => {
  await goLive();
  const ended = service.record(paths.endStream);
  gateway().fail('Lost connection to the gateway (is it down?)');
  await vi.waitFor(() => expect(ended).toHaveLength(1));
  const error = { message: 'Lost connection to the gateway (is it down?)' };
  expect(own()).toMatchObject({ status: 'CHAT_CAM_STATUS_ERROR', alive: false, error });
  // The start had already succeeded, so this failure shows in the store and through the ended
  // stream, not through the callback for starting.
  expect(reject).not.toHaveBeenCalled();
});

describe('while live', () => {
  it('changes the sound of a livestream, but never of a chatcam', async () => {
    await goLive({ streamMode: 'livestream' });
    dispatch(setPublishStreamAudio(false));
    dispatch(setPublishStreamAudio(true));
    // Skips the 'join' and the first 'configure', which belong to going live.
    expect(gateway().messages.slice(2)).toEqual([
      { request: 'configure', audio: false },
      { request: 'configure', audio: true },
    ]);
    expect([gateway().handle.muteAudio.mock.calls.length, gateway().handle.unmuteAudio.mock.calls.length]).toEqual([1, 1]);
    // The mode differs from that of the live stream, so this replaces it, and `gateway()` now
    // returns a new client.
    await goLive();
    dispatch(setPublishStreamAudio(true));
    expect(own().audioEnable).toBe(false);
  });

  it('shows the other camera when it is ready', async () => {
    await goLive();
    await dispatch(changeLocalCamera());
    expect(own().facing).toBe(false);
    // The camera reports that it could not switch, so `facing` must keep the value from the first
    // change.
    gateway().changeLocalCamera.mockResolvedValue(false);
    await dispatch(changeLocalCamera());
    expect(own().facing).toBe(false);
  });

  it('tells viewers when the picture was rotated', async () => {
    const told = service.record(paths.updateChatcamMetaData);
    // Comes before the stream is live and must send nothing, which is why one report is expected
    // below, not two.
    await dispatch(updateChatcamMetaData({ ratio: 2 }));
    await goLive();
    await dispatch(updateChatcamMetaData({ ratio: 2, orientation: 'landscape' }));
    // Compares text, so the order of the keys counts: `ratio` is written before `orientation`.
    expect(told).toEqual([{ metaData: '{"ratio":2,"orientation":"landscape"}' }]);
  });

  it('updates the viewers at intervals', async () => {
    service.fault({
      path: paths.prepareStream,
      body: { code: 0, data: { streamUrl: 'ws://gateway', streamAccessToken: 'token', touchInterval: 1 } },
    });
    // The number and the object in the list are not user ids and must be dropped, which leaves
    // 'minh' and 'hoa'.
    const answer = { code: 0, data: { noSubscribers: 2, latestSubscribers: ['minh', 7, {}, 'hoa'] } };
    service.fault({ path: paths.pingStream, body: answer });
    await prepare();
    // The first report comes after a second, which is as long as `waitFor` tries by default, hence
    // the longer limit.
    await vi.waitFor(() => expect(own()).toMatchObject({ noSubscribers: 2, subcriberIdSet: Set(['minh', 'hoa']) }), 5000);
  });

  it('soon repeats a failed report, so that the service doesn’t end the stream', async () => {
    // Must come before `prepare`, or the reports would run on a real timer. Nothing else is faked,
    // so requests to the service still work.
    vi.useFakeTimers({ toFake: ['setInterval', 'setTimeout'] });
    onTestFinished(() => void vi.useRealTimers());
    await prepare();
    const reports = service.record(paths.pingStream);
    service.fault({ path: paths.pingStream, status: 503 });
    // Moves to the first regular report, which the service answers with 503.
    vi.advanceTimersByTime(30_000);
    await vi.waitFor(() => expect(reports).toHaveLength(1));
    await vi.waitFor(() => {
      // Each try moves the clock a little, a few seconds in total. That is far less than 30 s, so
      // the second report can't be the next regular one.
      vi.advanceTimersByTime(100);
      expect(reports).toHaveLength(2);
    });
  });

  // The first value would mean a report each millisecond, the second is negative, and the third is
  // more than a timer can hold. In each case 30 s is used instead.
  it.each([0.001, -5, 1e300])('never reports the stream every %f s', async (touchInterval) => {
    const data = { streamUrl: 'ws://gateway', streamAccessToken: 'token', touchInterval };
    service.fault({ path: paths.prepareStream, body: { code: 0, data } });
    const timer = vi.spyOn(globalThis, 'setInterval');
    await prepare();
    expect(timer.mock.calls.map(([, time]) => time)).toContain(30_000);
    timer.mockRestore();
  });
});

it('does not end the stream of another phone that has taken its place', async () => {
  const ended = service.record(paths.endStream);
  await goLive();
  // These calls go to the service directly and pass by the store, just as a second phone with the
  // same account would.
  await prepareStream('lan.test', { streamMode: 'chatcam' });
  await startStream('lan.test', { streamMode: 'chatcam' });
  gateway().callbacks.oncleanup?.();
  expect(own()).toMatchObject({ status: 'CHAT_CAM_STATUS_NOT_READY', alive: false });
  await dispatch(getChatcamInfo({ id: 'lan' }));
  // A request to end the stream would have hit the other phone. None was sent, and asking the
  // service again shows the stream as alive.
  expect([own().alive, ended]).toEqual([true, []]);
});
