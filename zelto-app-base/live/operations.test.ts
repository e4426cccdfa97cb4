/*
 * Runs the stream operations and push handlers against a test service and checks what they leave
 * in the stream map of the store. A test sets the service's replies with `service.fault`,
 * dispatches an operation or a push, waits for it to finish and compares the records. The later
 * tests are about timing: a reply that arrives after a push, after lost pushes or after a change
 * of user.
 */
import { startServiceForLan } from 'service/testing';
import { expect, it, vi } from 'vitest';
import { handleSyncRequestPush } from 'zelto-app-base/chat/pushHandlers';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { getChatCamList, getChatcamInfo } from './operations';
import { handleStreamPublish, handleStreamUnpublish } from './pushHandlers';
import { selectChatCamStreamMap } from './selectors';
import { reset, updateChatCamStreamInfo } from './state';

const service = await startServiceForLan();
const { dispatch, getState } = store;

// Only the first row is a usable format. The others (zero or huge ratio, wrong types, cut-off
// JSON, `null`, no value) must fall back to ratio 1 and portrait. The `streamerId` inside the
// first row must not move the record, which is still looked up as `hoa`.
it.each([
  ['{"ratio": 0.75, "orientation": "landscape", "streamerId": "other"}', { ratio: 0.75, orientation: 'landscape' }],
  ['{"ratio": 0, "orientation": ""}', {}],
  ['{"ratio": 1e300, "orientation": {}}', {}],
  ['{"ratio": ', {}],
  ['null', {}],
  [undefined, {}],
])('reads the picture format of a stream from %s', async (metaData, picture) => {
  service.fault({ path: paths.getChatcamInfo, body: { streamerId: 'hoa', metaData } });
  dispatch(reset());
  await dispatch(getChatcamInfo({ id: 'hoa' }));
  expect(selectChatCamStreamMap(getState()).get('hoa')).toMatchObject({
    alive: true,
    ratio: 1,
    orientation: 'portrait',
    ...picture,
  });
});

it('ignores invalid fields and records in a list of streams', async () => {
  // The first three entries have no usable id. `minh` has one, but its other fields are of the
  // wrong kind, and `isCounted` is a field that a reply may not set.
  const junk = [
    null,
    5,
    { streamerId: { id: 'lan' } },
    { streamerId: 'minh', startedTime: 5, noSubscribers: 'NaN', metaData: {}, janus: {}, isCounted: true },
  ];
  service.fault({ path: paths.getChatCamList, body: junk });
  await dispatch(getChatCamList({ scope: 'chatlist' }));
  expect(selectChatCamStreamMap(getState()).toJS()).toMatchObject({
    minh: { startedTimeMs: 0, noSubscribers: 0, janus: null, isCounted: false },
  });
});

it('marks a missing stream as ended', async () => {
  dispatch(reset());
  // The stream must be known and alive first, or the test couldn't tell an ended stream from one
  // that was merely added as ended.
  dispatch(updateChatCamStreamInfo({ streamerId: 'hoa' }));
  await dispatch(getChatcamInfo({ id: 'hoa' }));
  expect(
    selectChatCamStreamMap(getState())
      .map(({ alive }) => alive)
      .toJS(),
  ).toEqual({ hoa: false });
});

it('an older response doesn’t change a stream that has ended or begun meanwhile', async () => {
  // Both delayed replies still name `hoa`, and the list lacks `thao`, as if they were made before
  // the pushes below.
  service.fault({ path: paths.getChatCamList, delayMs: 50, body: [{ streamerId: 'hoa' }, { streamerId: 'minh' }], times: 1 });
  service.fault({ path: paths.getChatCamList, body: [{ streamerId: 'minh' }, { streamerId: 'thao' }] });
  service.fault({ path: paths.getChatcamInfo, delayMs: 50, body: { streamerId: 'hoa' }, times: 1 });
  // Both requests start before the pushes are handled, so their replies are the older news.
  // Applying them as they are would bring `hoa` back to life.
  const loading = [getChatCamList({ scope: 'chatlist' }), getChatcamInfo({ id: 'hoa' })].map(dispatch);
  dispatch(handleStreamUnpublish({ streamerId: 'hoa' }));
  dispatch(handleStreamPublish({ streamerId: 'thao' }));
  await Promise.all(loading);
  expect(
    selectChatCamStreamMap(getState())
      .map(({ alive }) => alive)
      .toJS(),
  ).toEqual({ hoa: false, minh: true, thao: true });
});

it('after pushes were lost, notices which streams have ended, except that of this phone', async () => {
  for (const streamerId of ['lan', 'hoa', 'minh']) dispatch(updateChatCamStreamInfo({ streamerId }));
  // `lan` is missing from the reply just like `hoa`, but is being published from here and has to
  // stay alive.
  dispatch(updateChatCamStreamInfo({ streamerId: 'lan', streamType: 'CHAT_CAM_TYPE_PUBLISHERS' }));
  service.fault({ path: paths.getChatCamList, body: [{ streamerId: 'minh' }] });
  dispatch(handleSyncRequestPush({ type: 'conversations' }));
  const alive = () =>
    selectChatCamStreamMap(getState())
      .map((stream) => stream.alive)
      .toJS();
  // The push handler returns before its request is done, hence the polling. It can't pass too
  // early, as `hoa` starts out alive.
  await vi.waitFor(() => expect(alive()).toEqual({ lan: true, hoa: false, minh: true }));
});

it('shows streams only to the user who asked, not to the next one', async () => {
  service.fault({ path: paths.getChatcamInfo, body: { streamerId: 'hoa' } });
  service.fault({ path: paths.getChatCamList, body: [{ streamerId: 'hoa' }] });
  const late = [dispatch(getChatCamList({ scope: 'chatlist' })), dispatch(getChatcamInfo({ id: 'hoa' }))];
  dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
  await Promise.all(late);
  // Accepts both a missing record and one that isn't alive.
  expect(selectChatCamStreamMap(getState()).get('hoa')?.alive).not.toBe(true);
});
