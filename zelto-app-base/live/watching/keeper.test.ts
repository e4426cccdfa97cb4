/*
 * Tests how views, the keeper and the gateway connection work together, using the app's real
 * store, a test service and fake gateway clients. A test opens views with `watch` or `see`, plays
 * the gateway through the callbacks of the latest client, and then checks the record of Hoa's
 * stream, the messages sent and the requests recorded by the service. The store, the keepers and
 * the list of clients outlive a single test, so the setup below clears what the previous one left.
 * Requests take real time and are waited for, while the fake gateway responds at once.
 */
import { startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { deleteConversations, updateConversations } from 'zelto-app-base/chat/actions';
import { selectConversations } from 'zelto-app-base/chat/conversations/selectors';
import { closeOwnCamAndOverlays } from 'zelto-app-base/live/closing';
import { preparePublishStream } from 'zelto-app-base/live/publishing/operations';
import { selectStream } from 'zelto-app-base/live/selectors';
import { addStreams, fromJs, reset, toJs, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { gateways } from 'zelto-app-base/live/testing';
import { handleStreamPublish } from 'zelto-app-base/live/pushHandlers';
import { joinRoomAndAlertWithFail } from 'zelto-app-base/rooms/operations';
import { paths } from 'zelto-app-base/service-client/paths';
import { getRoomMembers, joinRoom, quitRoom } from 'zelto-app-base/service-client/rooms';
import { endStream, prepareStream, startStream } from 'zelto-app-base/service-client/streams';
import { openSession, updateGlobalPermissions } from 'zelto-app-base/session/state';
import { CHANGE_APP_STATE, type LifecycleState } from 'zelto-app-base/shell/state';
import { RESTORE } from 'zelto-app-base/store/reducer';
import { store } from 'zelto-app-base/store/store';
import { leaveStream, type LiveView, watchStream } from './keeper';
import { enterStreamRoom } from './room';
import { setSubcriptionStreamAudio } from './sound';

// Vitest moves this call above the imports, so the factory loads the fake itself instead of using
// an imported name. Both ways lead to the same module, so `gateways` lists the clients that the
// app creates.
vi.mock('zelto-app-base/live/gateway', async () => ({
  JanusClient: (await import('zelto-app-base/live/testing')).FakeJanusClient,
}));

const service = await startServiceForLan();
const { dispatch, getState } = store;
const hoa = () => selectStream(getState(), 'hoa')!;
/**
 * The latest client, so after a reconnect this is the new one. Tests that still need the old one
 * take it from `gateways` first.
 */
const gateway = () => gateways.at(-1)!;
const OFFER = { type: 'offer', sdp: 'gateway' } as const;

/** Goes live as Hoa on another phone. */
async function putOnAir(streamMode: 'chatcam' | 'livestream', metaData?: string): Promise<void> {
  await prepareStream('hoa.test', { streamMode });
  await startStream('hoa.test', { streamMode, metaData, scopes: ['anyone'] });
}

/**
 * Views that are still open, so that the cleanup can close them. The keeper for Hoa lives as long
 * as the module and would otherwise count them in the next test.
 */
const views = new Set<LiveView>();

/** Opens a view on Hoa's stream. */
function watch(options: Partial<LiveView> = {}): LiveView {
  // Has to be a new object for each call, because the keeper tells views apart by identity. Two
  // calls with equal options count as two views.
  const view = { streamerId: 'hoa', autoPlay: true, wantsSound: true, ...options };
  views.add(view);
  dispatch(watchStream(view));
  return view;
}

/** Closes views, and skips the time until they no longer count. */
function leave(...closed: LiveView[]): void {
  // Only `setTimeout` is faked, and before the views leave, so that their removal is scheduled on
  // the fake clock.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  for (const view of closed) {
    dispatch(leaveStream(view));
    views.delete(view);
  }
  // Runs the removals within this call, so the caller can check the status right after `leave`
  // without waiting.
  vi.advanceTimersByTime(1000);
  vi.useRealTimers();
}

beforeEach(async () => {
  // Empties the array in place, because the fake clients add themselves to this same array.
  gateways.length = 0;
  // Set before each test because sound depends on it and one test below denies it.
  dispatch(updateGlobalPermissions({ permissions: [{ permission: 'stream_audio_subscribe', status: 'authorized' }] }));
  await putOnAir('livestream', '{"ratio": 0.75}');
  dispatch(addStreams([{ streamerId: 'hoa', alive: true, streamMode: 'livestream' }]));
  // Vitest runs the returned function after the test. The views go first, so that the keeper has
  // nothing left to connect for when the state is reset.
  return () => {
    // Spreading copies the set into a list, so `leave` can delete from the set while it loops.
    leave(...views);
    dispatch(reset());
  };
});

/**
 * The handler appears once the plugin is attached. The status is still initializing then, since no
 * offer has come.
 */
const connected = () => vi.waitFor(() => expect(hoa().handler).toBeTruthy());

function showPicture(): void {
  // The order matters: the offer sets the status to ready, the next call hands over the media, and
  // the last one puts it in the record as streaming. The fake creates the answer at once, so all
  // this is done when the function returns.
  gateway().callbacks.onmessage?.({ videoroom: 'attached' }, OFFER);
  gateway().callbacks.onremotestream?.('picture' as never);
  gateway().callbacks.onpicture?.();
}

/** Watches up to the first video frame. */
async function see(options?: Partial<LiveView>): Promise<LiveView> {
  const view = watch(options);
  await connected();
  showPicture();
  return view;
}

it('joins the stream once for all views, with the data from the service, and answers only one offer', async () => {
  const asked = service.record(paths.subcribeStream);
  watch();
  watch();
  await connected();
  // The second view came while the service still had to answer; this one comes when the client
  // exists but has no picture. Neither may start another attempt.
  watch();
  expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_INITIALIZING', ratio: 0.75, orientation: 'portrait' });
  const room = hoa().streamRoom;
  gateway().callbacks.onmessage?.({ videoroom: 'attached' }, OFFER);
  // The first offer has already moved the status to ready, so this one adds no messages to the
  // three expected below.
  gateway().callbacks.onmessage?.({ videoroom: 'updated' }, OFFER);
  expect(gateway().messages).toEqual([
    { request: 'join', room, pin: 'pin', ptype: 'subscriber', feed: 7 },
    { request: 'configure', audio: true },
    { request: 'start', room },
  ]);
  // A working transport isn't enough to count as streaming; that takes the first picture.
  gateway().callbacks.webrtcState?.(true);
  expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_READY', stream: null });
  showPicture();
  expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_STREAMING', stream: 'picture' });
  expect([asked.length, gateways.length]).toEqual([1, 1]);
});

it('can watch streams that are not from a video room', async () => {
  const data = { streamUrl: 'ws://gateway', streamAccessToken: 'token', streamRoom: 5, streamPin: 'pin' };
  // Without a source type, the stream isn't taken for a video room. The metadata lacks its closing
  // brace, so the ratio stays at the default.
  service.fault({ path: paths.subcribeStream, body: { code: 0, data: { ...data, streamMetaData: '{"ratio": "wide"' } } });
  watch();
  await connected();
  expect(gateway().callbacks.plugin).toBe('janus.plugin.streaming');
  expect(gateway().messages).toEqual([{ request: 'watch', id: 5, pin: 'pin' }]);
  expect(hoa().ratio).toBe(0.5625);
});

// The cases fail at different steps: the second when asking about the stream, the others when
// subscribing. All come before a client is created, so `gateways` stays empty.
it.each([
  ['the service refuses', { path: paths.subcribeStream, body: { code: 7 } }, { code: 7 }],
  ['the service fails', { path: paths.getChatcamInfo, status: 500 }, { status: 500 }],
  ['the gateway has no address', { path: paths.subcribeStream, body: { code: 0, data: {} } }, { message: 'No Stream Info' }],
])('tries again after five seconds if %s', async (_, fault, error) => {
  // `clearTimeout` is faked as well, because the keeper clears its pause with the timer that the
  // faked `setTimeout` returned.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  service.fault({ ...fault, times: 1 });
  watch();
  const failed = { alive: true, status: 'CHAT_CAM_STATUS_ERROR', error };
  await vi.waitFor(() => expect(hoa()).toMatchObject(failed));
  expect(gateways).toHaveLength(0);
  // The pause began with the attempt, so after 3000 ms it still runs, and the change of the record
  // below must not start a new attempt. Another 2000 ms complete the five seconds.
  vi.advanceTimersByTime(3000);
  dispatch(addStreams([{ streamerId: 'hoa', alive: true }]));
  expect(hoa()).toMatchObject(failed);
  vi.advanceTimersByTime(2000);
  vi.useRealTimers();
  await connected();
  showPicture();
  expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_STREAMING', alive: true, error: null });
});

it('connects to a stream that has ended and started again while the service was answering', async () => {
  let answer = () => {};
  const until = new Promise<void>((resolve) => (answer = resolve));
  const asked = service.record(paths.getChatcamInfo);
  // The reply is held back until `answer` is called, so the push below reaches the phone first.
  // The late reply must not stop the attempt.
  service.fault({ path: paths.getChatcamInfo, body: null, until, times: 1 });
  watch();
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  dispatch(handleStreamPublish({ streamerId: 'hoa', streamMode: 'livestream' }));
  answer();
  await connected();
});

it('connects for another user at once while the service still has to answer the previous one', async () => {
  let answer = () => {};
  const lateUntil = new Promise<void>((resolve) => (answer = resolve));
  const left = service.record(paths.unsubcribeStream);
  const asked = service.record(paths.subcribeStream);
  service.fault({ path: paths.subcribeStream, lateUntil, times: 1 });
  watch();
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
  // Hoa's stream has to be added again for the new user. The view is still counted, so the keeper
  // connects without another call to `watch`.
  dispatch(addStreams([{ streamerId: 'hoa', alive: true, streamMode: 'livestream' }]));
  await connected();
  answer();
  // The late answer belongs to Lan's attempt, whose record is gone. The keeper then reports the
  // end with Lan's token and creates no client, so one gateway remains.
  await vi.waitFor(() => expect(left).toHaveLength(1));
  expect(gateways).toHaveLength(1);
  // Later tests use the same store and expect Lan to be signed in.
  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
});

it('joins only once if the user was away while the service was answering', async () => {
  let answer = () => {};
  const lateUntil = new Promise<void>((resolve) => (answer = resolve));
  const asked = service.record(paths.subcribeStream);
  service.fault({ path: paths.subcribeStream, lateUntil });
  watch();
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  await dispatch(closeOwnCamAndOverlays());
  answer();
  await connected();
  // A second request would mean that the pending one was given up; instead its answer leads to the
  // connection.
  expect(asked).toHaveLength(1);
});

it.each<[string, Partial<LiveView>, Parameters<typeof updateChatCamStreamInfo>[0]]>([
  ['its mode', { streamMode: 'chatcam' }, {}],
  ['a passcode', {}, { subscribeMode: 'passcode' }],
  ['another view', { autoPlay: false }, {}],
])('does not connect to a stream that needs %s', async (_, view, changes) => {
  dispatch(updateChatCamStreamInfo({ streamerId: 'hoa', ...changes }));
  const asked = service.record(paths.subcribeStream);
  watch(view);
  // There is no event to wait for when nothing should happen, so a wrong request gets 100 ms to
  // show up.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect([asked.length, hoa().status]).toEqual([0, 'CHAT_CAM_STATUS_NOT_READY']);
});

it('does not ask for a stream that needs a passcode, as it turns out', async () => {
  const asked = service.record(paths.subcribeStream);
  // The phone doesn't know about the passcode when the attempt begins. The keeper checks again
  // after this answer and closes the stream before it would subscribe.
  service.fault({ path: paths.getChatcamInfo, body: { streamerId: 'hoa', subscribeMode: 'passcode' } });
  watch();
  await vi.waitFor(() => expect(hoa()).toMatchObject({ subscribeMode: 'passcode', status: 'CHAT_CAM_STATUS_NOT_READY' }));
  expect(asked).toEqual([]);
});

it('notices that the streamer has changed the mode while pushes were lost', async () => {
  // The service still has the stream as a livestream. The view can't show the mode in the record,
  // so adding it makes the keeper ask for the current one, and the answer lets it connect.
  dispatch(updateChatCamStreamInfo({ streamerId: 'hoa', streamMode: 'chatcam' }));
  await see({ streamMode: 'livestream' });
  expect(hoa().status).toBe('CHAT_CAM_STATUS_STREAMING');
});

describe('ends', () => {
  const quit = () => service.record(paths.unsubcribeStream);

  it('a second after the last view that can show it has gone', async () => {
    const left = quit();
    const screen = await see();
    // This view stays open to the end of the test but can't show a livestream, so it must not keep
    // the stream connected.
    watch({ streamMode: 'chatcam' });
    const balloon = watch();
    leave(screen);
    expect(hoa().status).toBe('CHAT_CAM_STATUS_STREAMING');
    // This timer runs in real time, so the stream still plays on the next line. The call to
    // `leave` below schedules another removal and skips its second.
    dispatch(leaveStream(balloon));
    expect(hoa().status).toBe('CHAT_CAM_STATUS_STREAMING');
    leave(balloon);
    await vi.waitFor(() => expect(left).toHaveLength(1));
    expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_END', janus: null, stream: null });
    expect(gateway().destroySession).toHaveBeenCalledOnce();
  });

  it('and starts again if the gateway closes it', async () => {
    await see();
    const [first] = gateways;
    first!.callbacks.webrtcState?.(false);
    first!.callbacks.oncleanup?.();
    // The view is still open, so the keeper connects again. It ended its pause when streaming
    // began, so there are no five seconds to wait.
    await vi.waitFor(() => expect(gateways).toHaveLength(2));
    // Destroying the fake calls its cleanup callback again, which must not close the stream a
    // second time.
    expect(first!.destroySession).toHaveBeenCalledOnce();
  });

  it('when the streamer ends it', async () => {
    await see();
    await endStream('hoa.test', { streamerId: 'hoa' });
    // Takes the place of the push about the end. With `alive` false the keeper closes the stream
    // although the view is still open.
    dispatch(updateChatCamStreamInfo({ streamerId: 'hoa', alive: false }));
    expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_END', stream: null });
  });

  it('when the user stays away from the app, and starts again when they return', async () => {
    const enter = (nextState: LifecycleState) => dispatch({ type: CHANGE_APP_STATE, nextState });
    await see();
    // Going to the background doesn't end an open connection by itself; it only prevents a new
    // one. So the keeper doesn't reconnect after the closing below until the app is active again.
    enter('background');
    expect(hoa().status).toBe('CHAT_CAM_STATUS_STREAMING');
    await dispatch(closeOwnCamAndOverlays());
    expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_END', stream: null });
    enter('active');
    await connected();
  });

  it('when the connection is lost and the user now needs a passcode', async () => {
    await see();
    dispatch(updateChatCamStreamInfo({ streamerId: 'hoa', subscribeMode: 'passcode' }));
    expect(hoa().status).toBe('CHAT_CAM_STATUS_STREAMING');
    // The open connection was what kept the stream despite the passcode. Once it is lost, the
    // keeper closes the stream instead of trying again.
    gateway().callbacks.onconnectionlost?.();
    expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_NOT_READY', stream: null });
  });

  it('without a connection if all views have gone before the service answers, also twice', async () => {
    const asked = service.record(paths.subcribeStream);
    const left = quit();
    let reply = () => {};
    service.fault({ path: paths.subcribeStream, lateUntil: new Promise((resolve) => (reply = resolve)) });
    const first = watch();
    await vi.waitFor(() => expect(asked).toHaveLength(1));
    // The keeper leaves a pending request alone, so nothing is closed yet, and the view that comes
    // and goes next causes no second request. When the answer arrives without views, the
    // subscription is reported as ended and no client is created.
    leave(first);
    leave(watch());
    reply();
    await vi.waitFor(() => expect(left).toHaveLength(1));
    expect([asked.length, gateways.length, hoa().status]).toEqual([1, 0, 'CHAT_CAM_STATUS_NOT_READY']);
  });

  // Asks the service rather than the store, so a room left only on the phone doesn't count.
  const isInRoom = async () => (await getRoomMembers('lan.test', { roomId: 'hoa' })).attending;

  it.each([
    { who: 'came to watch', wasMember: false, isKnown: false },
    { who: 'was in the room before', wasMember: true, isKnown: true },
    { who: 'was in the room before, which only the service knows', wasMember: true, isKnown: false },
  ])('and leaves the room only if the user joined it to watch: one who $who', async ({ wasMember, isKnown }) => {
    // Makes the phone forget the room, so that it knows of a membership only where `isKnown` adds
    // it again.
    dispatch(deleteConversations(['hoa']));
    await (wasMember ? joinRoom : quitRoom)('lan.test', { roomId: 'hoa' });
    if (isKnown) dispatch(updateConversations([{ id: 'hoa', attending: wasMember }]));
    const view = await see();
    // watching a preview doesn't join the room
    expect(await isInRoom()).toBe(wasMember);
    await dispatch(enterStreamRoom('hoa'));
    // By now the user is in the room because of the first call. The second must not take them for
    // an earlier member, or they would stay after watching.
    await dispatch(enterStreamRoom('hoa'));
    expect(await isInRoom()).toBe(true);
    leave(view);
    await vi.waitFor(async () => expect(await isInRoom()).toBe(wasMember));
    expect(selectConversations(getState())?.get('hoa')?.attending).toBe(wasMember);
  });

  it('but stays in the room if the user has also joined it on purpose', async () => {
    await quitRoom('lan.test', { roomId: 'hoa' });
    const view = await see();
    await dispatch(enterStreamRoom('hoa'));
    await dispatch(joinRoomAndAlertWithFail({ roomId: 'hoa' }));
    const left = quit();
    leave(view);
    // Waits until watching has ended at the service, since a check right after `leave` could pass
    // before any request to quit the room was made.
    await vi.waitFor(() => expect(left).toHaveLength(1));
    expect(await isInRoom()).toBe(true);
  });

  it('and leaves the room at the next start if the app was killed', async () => {
    await see();
    await dispatch(enterStreamRoom('hoa'));
    expect(await isInRoom()).toBe(true);
    // Goes through JSON text as stored state would, so the note that the user is a guest in the
    // room has to survive this.
    const stored = JSON.stringify(toJs(getState().chatCamState!));
    dispatch({ type: RESTORE, restored: { chatCamState: fromJs(JSON.parse(stored)) } });
    // The top-level code of a module runs at its first import, so this has to come after the
    // restored state is in the store.
    await import('zelto-app-base/live/phone');
    await vi.waitFor(async () => expect(await isInRoom()).toBe(false));
    expect(selectStream(getState(), 'hoa')?.isRoomGuest).toBeFalsy();
  });
});

it('the user’s own stream ends with its last window, but not with one that has shown something else', async () => {
  const camera = () => selectStream(getState())!;
  // Ties the view to the attempt that the camera is in at this moment. A view opened earlier keeps
  // the attempt it was given.
  const showCamera = () => watch({ streamerId: 'lan', attempt: camera().attempt });
  const preview = watch({ streamerId: 'lan' });
  await dispatch(preparePublishStream({ streamMode: 'livestream' }));
  const [screen, window] = [showCamera(), showCamera()];
  // The preview has no attempt and `window` still shows the current one, so the camera stays on.
  leave(screen, preview);
  expect(camera().status).toBe('CHAT_CAM_STATUS_INITIALIZING');
  leave(window);
  expect(camera().status).toBe('CHAT_CAM_STATUS_NOT_READY');

  await dispatch(preparePublishStream({ streamMode: 'livestream' }));
  const earlier = showCamera();
  await dispatch(preparePublishStream({ streamMode: 'chatcam' }));
  // The second publishing began a new attempt, so this view no longer matches the camera. Closing
  // the camera here would end a stream whose own window may not be open yet.
  leave(earlier);
  expect(camera().status).toBe('CHAT_CAM_STATUS_INITIALIZING');
});

describe('a lost connection', () => {
  it('is replaced by a new one, and keeps the last picture and the sound setting meanwhile', async () => {
    await see();
    // The mute comes from the user, not from a view. The open view wants sound as before, so the
    // keeper sets nothing again and the mute outlasts the reconnect.
    dispatch(setSubcriptionStreamAudio('hoa', false));
    const [first] = gateways;
    first!.callbacks.onconnectionlost?.();
    await vi.waitFor(() => expect(gateways).toHaveLength(2));
    // The old client is kept, together with its picture, until the new one has its own.
    expect([first!.destroySession.mock.calls.length, hoa().stream]).toEqual([0, 'picture']);
    showPicture();
    expect(first!.destroySession).toHaveBeenCalledOnce();
    expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_STREAMING', audioEnable: false, janus: gateway() });
  });

  it('leaves nothing open when the user leaves while reconnecting', async () => {
    const view = await see();
    const left = service.record(paths.unsubcribeStream);
    gateway().callbacks.onconnectionlost?.();
    await vi.waitFor(() => expect(gateways).toHaveLength(2));
    leave(view);
    // Two clients are open at this point, the lost one that still supplies the picture and the one
    // being connected. Leaving must destroy both, each once.
    expect(gateways.map(({ destroySession }) => destroySession.mock.calls.length)).toEqual([1, 1]);
    expect(hoa().stream).toBe(null);
    await vi.waitFor(() => expect(left).toHaveLength(1));
  });

  it.each([
    ['when the service fails', { status: 500 }, { stream: 'picture', alive: true, error: { status: 500 } }],
    ['when no one publishes', { body: { code: 9 } }, { stream: 'picture', alive: true, error: { code: 9 } }],
    ['when the passcode has changed', { body: { code: 7 } }, { stream: null, alive: true, error: { code: 7 }, passcode: null }],
  ])('waits for the next attempt %s', async (_, fault, record) => {
    await see();
    // Set after the first connection, so the last case can show that a refused passcode is removed
    // along with the picture.
    dispatch(updateChatCamStreamInfo({ streamerId: 'hoa', passcode: '2468' }));
    // Has no limit on its use, so a further attempt would fail as well.
    service.fault({ path: paths.subcribeStream, ...fault });
    gateway().callbacks.onconnectionlost?.();
    await vi.waitFor(() => expect(hoa()).toMatchObject({ status: 'CHAT_CAM_STATUS_ERROR', ...record }));
  });
});

it('plays sound while at least one view wants it, and the user and moderators allow it', async () => {
  const setting = () => gateway().messages.at(-1);
  const [on, off] = [true, false].map((audio) => ({ request: 'configure', audio, video: true }));
  await see({ wantsSound: false });
  expect(hoa().audioEnable).toBe(false);
  // The first view that wants sound changes the keeper's total from no to yes, and that sends the
  // request.
  const screen = watch();
  expect(setting()).toEqual(on);
  dispatch(setSubcriptionStreamAudio('hoa', false));
  // The screen still wants sound, so this silent view changes nothing and the user's mute holds.
  watch({ wantsSound: false });
  expect(setting()).toEqual(off);
  dispatch(setSubcriptionStreamAudio('hoa', true));
  // Two silent views remain, so the sound goes off although the user has just turned it on.
  leave(screen);
  expect(setting()).toEqual(off);
  dispatch(updateGlobalPermissions({ permissions: [{ permission: 'stream_audio_subscribe', status: 'denied' }] }));
  // A view that wants sound can't override the denied permission.
  watch();
  expect(setting()).toEqual(off);
});

it('plays sound again when the user opens a stream that they muted earlier', async () => {
  const screen = await see();
  dispatch(setSubcriptionStreamAudio('hoa', false));
  // Without views the keeper forgets whether sound was wanted. The next view therefore counts as a
  // change and turns the sound on, unlike a reconnect, where the view stays open.
  leave(screen);
  await see();
  expect(hoa().audioEnable).toBe(true);
});
