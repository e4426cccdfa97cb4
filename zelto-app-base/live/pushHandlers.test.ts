/*
 * Gives push data to the handlers as the phone would receive it, and checks what they let into the
 * real store. Banner and balloon are replaced by spies, so the tests see whether one was asked for
 * without showing anything. The signed-in user is 'lan' throughout, which matters because several
 * handlers treat the user's own id differently. Most cases are about data that must have no
 * effect: foreign fields, broken values, repeated requests and messages about the user's own
 * camera.
 */
import { SoundPlayer } from 'common-components/sound/SoundPlayer';
import { Set } from 'immutable';
import { beforeEach, expect, it, test, vi } from 'vitest';
import { selectMessages, selectMessageThreads } from 'zelto-app-base/chat/messages/selectors';
import { showTopNotification } from 'zelto-app-base/banner/operations';
import type { NotificationData } from 'zelto-app-base/model/notifications';
import { openSession } from 'zelto-app-base/session/state';
import { changeNetworkType } from 'zelto-app-base/shell/state';
import { store } from 'zelto-app-base/store/store';
import { openChatcamBalloon } from './openers';
import * as handlers from './pushHandlers';
import { enterLivecamScreen, leaveLivecamScreen, type LivecamPageProps } from './screens/livecamScreen';
import { selectChatcamRequests, selectChatCamStreamMap, selectLivecamPartyRequests } from './selectors';
import { reset, updateChatCamStreamInfo } from './state';

// The spy returns a function that does nothing, because the handler dispatches the result and the
// store needs a thunk.
vi.mock('zelto-app-base/banner/operations', () => ({ showTopNotification: vi.fn(() => () => undefined) }));

vi.mock('./openers', () => ({ openChatcamBalloon: vi.fn(() => () => undefined) }));

const { dispatch, getState } = store;
const stream = (id: string) => selectChatCamStreamMap(getState()).get(id);

beforeEach(() => {
  vi.clearAllMocks();
  // The session comes back first, so that the handlers compare ids with 'lan' in each test.
  dispatch(openSession({ token: 'lan.test', userId: 'lan' }, false));
  dispatch(reset());
});

const LIVE = {
  streamerId: 'hoa',
  streamStartedTime: '2026-03-05T08:00:00Z',
  subscribeMode: 'passcode',
  streamMode: 'livestream',
};

test('a streamer can change only the picture format of their own stream', () => {
  // This text is written by the streamer. Besides the picture it tries to change the id, the
  // privacy and the live state.
  const metaData = JSON.stringify({
    ratio: 1.5,
    orientation: 'landscape',
    streamerId: 'minh',
    subscribeMode: 'anyone',
    alive: false,
  });
  dispatch(handlers.handleStreamPublish({ ...LIVE, metaData }));
  const picture = { ratio: 1.5, orientation: 'landscape' };
  // The privacy is still that of the push itself, 'passcode', and not the 'anyone' from the text.
  expect(stream('hoa')).toMatchObject({ ...picture, subscribeMode: 'passcode', streamMode: 'livestream', alive: true });
  // The two fields are judged separately: the negative ratio is dropped, while the orientation
  // next to it is taken over.
  dispatch(
    handlers.handleStreamMetaData({ streamerId: 'hoa', metaData: '{"ratio":-1,"orientation":"portrait","streamerId":"minh"}' }),
  );
  // The closing brace is missing, so this can't be parsed. The handler must neither throw nor
  // change the picture.
  dispatch(handlers.handleStreamMetaData({ streamerId: 'hoa', metaData: '{"ratio":1e999' }));
  expect(stream('hoa')).toMatchObject({ ratio: 1.5, orientation: 'portrait' });
  dispatch(handlers.handleStreamUnpublish({ streamerId: 'hoa' }));
  expect(stream('hoa')!.alive).toBe(false);
  // The id inside the text was ignored both times, so no entry for 'minh' has come into being.
  expect(stream('minh')).toBeUndefined();
});

// A row without `seconds` expects neither banner nor sound. The chatcam is stored silently, and a
// stream owned by 'lan' is dropped completely.
it.each<{ data: NotificationData; network?: 'wifi' | '3g'; seconds?: number; isStored: boolean }>([
  { data: LIVE, network: 'wifi', seconds: 30, isStored: true },
  { data: LIVE, network: '3g', seconds: 10, isStored: true },
  { data: { ...LIVE, streamMode: 'chatcam' }, isStored: true },
  { data: { ...LIVE, ownerId: 'lan' }, isStored: false },
])('the notification about $data shows for $seconds s on $network', ({ data, network = 'wifi', seconds, isStored }) => {
  const ring = vi.spyOn(SoundPlayer, 'playLivecamNotification').mockReturnValue();
  dispatch(changeNetworkType(network, true));
  // The row is spread last, so the last case replaces the owner 'hoa' with 'lan'.
  dispatch(handlers.announceLivecam({ ownerId: 'hoa', ...data }));
  const fields = expect.objectContaining({ streamerId: 'hoa' });
  expect(vi.mocked(showTopNotification).mock.calls).toEqual(seconds ? [['livestream', fields, seconds]] : []);
  expect(ring).toHaveBeenCalledTimes(seconds ? 1 : 0);
  expect(Boolean(stream('hoa'))).toBe(isStored);
});

test('no message changes the stream that this phone is sending, except its number of viewers', () => {
  // The stream type marks this entry as the phone's own camera, which is what makes the handlers
  // leave it alone.
  dispatch(
    updateChatCamStreamInfo({ streamerId: 'lan', streamType: 'CHAT_CAM_TYPE_PUBLISHERS', status: 'CHAT_CAM_STATUS_STREAMING' }),
  );
  const own = stream('lan');
  dispatch(handlers.handleStreamPublish({ ...LIVE, streamerId: 'lan' }));
  dispatch(handlers.handleStreamMetaData({ streamerId: 'lan', metaData: '{"ratio":3}' }));
  dispatch(handlers.handleStreamUnpublish({ streamerId: 'lan' }));
  dispatch(handlers.handleViewApproval({ streamerId: 'lan' }));
  // Compares the whole entry with the one from before, so a change to any field fails. The
  // approval for the user's own stream opens no balloon either.
  expect([stream('lan'), vi.mocked(openChatcamBalloon).mock.calls]).toEqual([own, []]);
  // The viewers are counted by the service, so this one value is accepted from outside. It arrives
  // as text and is stored as a number.
  dispatch(handlers.handleSubscriberChange({ streamerId: 'lan', noSubscribers: '3' }));
  expect(stream('lan')!.noSubscribers).toBe(3);
});

it('tells all listeners of a new viewer, even if one of them fails', () => {
  const report = vi.fn();
  // The error of a broken listener ends up in this global function and doesn't stop the dispatch.
  vi.stubGlobal('reportError', report);
  const heard = vi.fn();
  const fail = () => {
    throw new Error('broken');
  };
  // The failing listener is added first, so the second is reached only if the error of the first
  // is caught.
  const removers = [fail, heard].map((listener) => handlers.addChatCamListener('changeSubcriber', listener));
  // A count of '-4' is raised to 0. The stream is not in the store, yet the listeners are told.
  dispatch(handlers.handleSubscriberChange({ action: 'stream-subscribe', streamerId: 'hoa', noSubscribers: '-4' }));
  // The listeners belong to the module and not to the store, so the reset in beforeEach would not
  // remove them.
  for (const remove of removers) remove();
  vi.unstubAllGlobals();
  expect(heard).toHaveBeenCalledExactlyOnceWith({ streamerId: 'hoa', noSubscribers: 0, subcribe: true });
  expect(report).toHaveBeenCalledOnce();
});

it('updates the number of viewers only for known streams', () => {
  const come = (streamerId: string) =>
    dispatch(handlers.handleSubscriberChange({ action: 'stream-subscribe', streamerId, noSubscribers: '3' }));
  dispatch(handlers.handleStreamPublish(LIVE));
  come('hoa');
  // Nothing is known about this stream. Storing its count would create an entry that holds nothing
  // else.
  come('minh');
  expect([stream('hoa')!.noSubscribers, stream('minh')]).toEqual([3, undefined]);
});

it('shows no viewer’s face after the last viewer has left', () => {
  dispatch(updateChatCamStreamInfo({ streamerId: 'lan', noSubscribers: 2, subcriberIdSet: Set(['hoa', 'minh']) }));
  // With one viewer left, both faces stay, because the push doesn't say who has gone. With '0' the
  // answer is certain and the set is emptied.
  const faces = ['1', '0'].map((noSubscribers) => {
    dispatch(handlers.handleSubscriberChange({ streamerId: 'lan', noSubscribers }));
    return stream('lan')!.subcriberIdSet.size;
  });
  expect(faces).toEqual([2, 0]);
});

test('an accepted viewer sees the stream on the open screen, otherwise in a balloon', () => {
  // A plain object will do for the screen, since the handler looks at nothing but its
  // `props.streamerId`.
  const screen = { props: { componentId: 'livecam', streamerId: 'hoa' } as LivecamPageProps & { componentId: string } };
  enterLivecamScreen(screen);
  dispatch(handlers.handleViewApproval({ streamerId: 'hoa' }));
  expect([stream('hoa')!.subscribeMode, vi.mocked(openChatcamBalloon).mock.calls]).toEqual(['anyone', []]);
  leaveLivecamScreen(screen);
  // The same approval again, but now no screen shows this stream, so the balloon has to open.
  dispatch(handlers.handleViewApproval({ streamerId: 'hoa' }));
  expect(openChatcamBalloon).toHaveBeenCalledOnce();
});

test('a request is never listed in the future, and repeated at most once a second', () => {
  // Stops the clock at 08:00:00, so the differences in time below are exact.
  vi.useFakeTimers({ now: Date.parse('2026-03-05T08:00:00Z') });
  const changes = vi.fn();
  const ask = (sentTime: string) => {
    dispatch(handlers.handleViewRequest({ userId: 'minh', sentTime }));
    dispatch(handlers.handlePinRequest({ type: 'chatcam', id: 'minh', roomId: 'lan', userId: 'minh', sentTime }));
  };
  // A sender's clock can't be relied on: this time is cut down to the present one.
  ask('9999-01-01T00:00:00Z');
  const requests = () => [selectChatcamRequests(getState())!.first()!, selectLivecamPartyRequests(getState())!.first()!];
  expect(requests().map(({ createdTimeMs }) => createdTimeMs)).toEqual([Date.now(), Date.now()]);
  const stop = store.subscribe(changes);
  // The time of .900 is still ahead of the stopped clock, so it is cut to 08:00:00 as well. The
  // difference is 0 ms, and a thousand repeats must not change the store once.
  for (let times = 0; times < 1000; times++) ask('2026-03-05T08:00:00.900Z');
  expect(changes).not.toHaveBeenCalled();
  // Now exactly 1000 ms have passed. The limit is "less than a second", so this request counts as
  // a new one.
  vi.setSystemTime(Date.now() + 1000);
  ask('2026-03-05T08:00:01Z');
  stop();
  vi.useRealTimers();
  expect(requests().map(({ createdTimeMs }) => createdTimeMs)).toEqual(Array(2).fill(Date.parse('2026-03-05T08:00:01Z')));
});

test('a request to watch or to join is listed once, and shown once in the user’s own room', () => {
  const sentTime = '2026-03-05T08:00:00Z';
  const camera = { type: 'chatcam', id: 'minh', roomId: 'lan' };
  // The second 'minh' is a repeat with the same time, and without a user id there is no request to
  // list.
  for (const userId of ['minh', 'minh', undefined]) {
    dispatch(handlers.handleViewRequest({ userId, sentTime }));
    dispatch(handlers.handlePinRequest({ ...camera, userId, sentTime }));
  }
  // Sender and attachment match here, so the type 'image' is the one reason to refuse it.
  dispatch(handlers.handlePinRequest({ ...camera, type: 'image', userId: 'hoa', id: 'hoa' }));
  // a camera that belongs to somebody else
  dispatch(handlers.handlePinRequest({ ...camera, userId: 'hoa' }));

  const request = { senderId: 'minh', createdTimeMs: Date.parse(sentTime) };
  const details = { roomId: 'lan', attachmentId: 'minh', attachmentType: 'chatcam' };
  expect(selectChatcamRequests(getState())!.toList().toJS()).toEqual([{ id: 'chatcam-request:minh', ...request }]);
  expect(selectLivecamPartyRequests(getState())!.toList().toJS()).toEqual([
    { id: 'merge-livecam-request:minh', ...request, ...details },
  ]);
  // One message for each kind of request. They use the ids of the requests, so the two kinds from
  // the same person don't replace each other.
  expect(selectMessageThreads(getState()).get('lan')!.messageIds).toHaveLength(2);
  expect(selectMessages(getState()).get('merge-livecam-request:minh')).toMatchObject({
    code: 'merge-livecam-request',
    data: { owner: 'minh', messageId: 'merge-livecam-request:minh', ...details },
  });
});
