// Proofs of the review; each test fails because of a fault.
import { alert } from 'platform/dialogs';
import { startServiceForLan } from 'service/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { changePermissions } from 'zelto-app-base/permissions/state';
import { joinRoomAndAlertWithFail } from 'zelto-app-base/rooms/operations';
import { paths } from 'zelto-app-base/service-client/paths';
import { getRoomMembers } from 'zelto-app-base/service-client/rooms';
import { endStream, prepareStream, startStream } from 'zelto-app-base/service-client/streams';
import { updateGlobalPermissions } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { showLivecamButtonOptions } from './buttonOptions';
import { closeCamStream } from './lifecycle';
import { getChatcamInfo } from './operations';
import { startChatcam } from './openers';
import { preparePublishStream } from './publishing/operations';
import { handleStreamPublish } from './pushHandlers';
import { selectStream } from './selectors';
import { addStreams, reset } from './state';
import { gateways } from './testing';
import { watchStream } from './watching/keeper';
import { enterStreamRoom } from './watching/room';

// Replaces the dialogs with automatic mocks, so alert shows nothing and keeps its calls for a test
// to read afterwards.
vi.mock('platform/dialogs');
// Streams get the fake client instead of a real gateway connection. The factory imports it itself,
// because vitest moves vi.mock above the imports of the file.
vi.mock('zelto-app-base/live/gateway', async () => ({
  JanusClient: (await import('zelto-app-base/live/testing')).FakeJanusClient,
}));

/**
 * Started once for the whole file, so what one test does on the service can still be there in the
 * next. Only the live state in the store is reset between tests.
 */
const service = await startServiceForLan();
const { dispatch, getState } = store;
// The void matters: vitest would treat a function returned from beforeEach as a cleanup to run
// later.
beforeEach(() => void dispatch(reset()));

/**
 * Talks to the service directly with the user's token and dispatches nothing. For 'lan' this
 * stands for a stream started on another device.
 */
async function goLive(userId: string): Promise<void> {
  await prepareStream(`${userId}.test`, { streamMode: 'livestream' });
  await startStream(`${userId}.test`, { streamMode: 'livestream', scopes: ['anyone'] });
}

it('can try again when the streamer returns while the service answers that there is no stream', async () => {
  let answer = () => {};
  const asked = service.record(paths.getChatcamInfo);
  // Holds back the empty answer until answer() is called, and gives it once. The next line
  // supplies the stream for a later question.
  service.fault({ path: paths.getChatcamInfo, body: null, until: new Promise((resolve) => (answer = resolve)), times: 1 });
  service.fault({ path: paths.getChatcamInfo, body: { streamerId: 'hoa', streamMode: 'livestream' } });
  dispatch(addStreams([{ streamerId: 'hoa', streamMode: 'livestream' }]));
  dispatch(watchStream({ streamerId: 'hoa', isStarting: true, isHeard: true }));
  // The question must have reached the service before the publish message is handled. Otherwise
  // the two would not overlap, which is the case under test.
  await vi.waitFor(() => expect(asked).toHaveLength(1));
  dispatch(handleStreamPublish({ streamerId: 'hoa', streamMode: 'livestream' }));
  answer();
  await vi.waitFor(() => expect(selectStream(getState(), 'hoa')).toMatchObject({ alive: true, status: 'CHAT_CAM_STATUS_ERROR' }));
});

it('the user can go live again after a stream of their other phone has ended', async () => {
  dispatch(changePermissions({ camera: 'authorized', microphone: 'authorized', location: 'authorized' }));
  dispatch(updateGlobalPermissions({ permissions: [{ permission: 'stream_video_publish', status: 'authorized' }] }));
  await goLive('lan');
  // as the preview in the feed does
  await dispatch(getChatcamInfo({ id: 'lan' }));
  // Ends the stream at the service without the app, which can learn of it only by asking again in
  // the next step.
  await endStream('lan.test', { streamerId: 'lan' });
  await dispatch(getChatcamInfo({ id: 'lan' }));
  await dispatch(closeCamStream());
  await dispatch(showLivecamButtonOptions({}));
  // Comparing the messages instead of their number makes a failure show the text of the unexpected
  // alert.
  expect(vi.mocked(alert).mock.calls.map(([{ message }]) => message)).toEqual([]);
});

it('a user who enters the room from the list of rooms stays there when the small window with its livecam closes', async () => {
  await goLive('hoa');
  dispatch(addStreams([{ streamerId: 'hoa', streamMode: 'livestream' }]));
  dispatch(watchStream({ streamerId: 'hoa', isStarting: true, isHeard: true }));
  // The callbacks of the newest gateway are used next, so the stream must have its handler first.
  await vi.waitFor(() => expect(selectStream(getState(), 'hoa')?.handler).toBeTruthy());
  const { callbacks } = gateways.at(-1)!;
  callbacks.onmessage?.({ videoroom: 'attached' }, { type: 'offer', sdp: 'gateway' });
  callbacks.onpicture?.();
  // The order is the case: first the room is entered as a part of watching, then the user joins it
  // by choice.
  await dispatch(enterStreamRoom('hoa'));
  await dispatch(joinRoomAndAlertWithFail({ roomId: 'hoa' }));
  await dispatch(closeCamStream({ streamerId: 'hoa' }));
  // Asks the service, since membership there is what must outlast the window.
  expect((await getRoomMembers('lan.test', { roomId: 'hoa' })).attending).toBe(true);
});

it('a chatcam starts although a prepared livecam waits in a small window', async () => {
  dispatch(updateGlobalPermissions({ permissions: [{ permission: 'chatcam_publish', status: 'authorized' }] }));
  await dispatch(preparePublishStream({ streamMode: 'livestream' }));
  // The 'joined' message brings the prepared livecam to the ready status, which the next line
  // checks before the chatcam starts.
  gateways.at(-1)!.callbacks.onmessage?.({ videoroom: 'joined' });
  expect(selectStream(getState())).toMatchObject({ streamMode: 'livestream', status: 'CHAT_CAM_STATUS_READY' });
  await dispatch(startChatcam());
  expect(selectStream(getState())).toMatchObject({ streamMode: 'chatcam' });
});
