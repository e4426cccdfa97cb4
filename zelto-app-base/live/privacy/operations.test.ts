/*
 * Checks how changes to the audience travel between the store and the test service. Off air they
 * go straight into the store; on air they are sent one after another and stored once accepted.
 * `told` collects the bodies of the privacy requests, and `privacy` reads what the store shows.
 */
import { Set } from 'immutable';
import { startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { selectChatCamPrivacy } from 'zelto-app-base/live/selectors';
import { reset, updateChatCamStreamInfo } from 'zelto-app-base/live/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { prepareStream, startStream } from 'zelto-app-base/service-client/streams';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { addToChatcamWhitelist, changePrivacyPasscode, changePrivacyScope, removeFromChatcamWhitelist } from './operations';
import { acceptChatcamRequest, ignoreChatcamRequest, requestChatcam } from './requests';

const service = await startServiceForLan();
const { dispatch, getState } = store;
const privacy = () => selectChatCamPrivacy(getState())!;
let told: unknown[];

beforeEach(async () => {
  dispatch(reset());
  await dispatch(changePrivacyScope('anyone', true));
  await dispatch(addToChatcamWhitelist([], true));
  // Recording starts after the setup above, so `told` holds only what the test itself sends.
  told = service.record(paths.updateChatcamPrivacy);
});

/**
 * Starting the stream at the service isn't enough: the operations look in the store for a
 * publishing stream with streaming status, which the last dispatch puts there.
 */
async function goLive(): Promise<void> {
  await prepareStream('lan.test', { streamMode: 'chatcam' });
  await startStream('lan.test', { streamMode: 'chatcam' });
  dispatch(
    updateChatCamStreamInfo({
      streamerId: 'lan',
      streamType: 'CHAT_CAM_TYPE_PUBLISHERS',
      status: 'CHAT_CAM_STATUS_STREAMING',
    }),
  );
}

it('changes the settings at once while the user is not live', () => {
  // The results aren't awaited on purpose. With nothing to wait for, each thunk reaches its
  // dispatch synchronously, so the checks below already see the changes.
  void dispatch(changePrivacyScope('whitelist', true));
  void dispatch(addToChatcamWhitelist(['minh', 'hoa']));
  void dispatch(removeFromChatcamWhitelist(['hoa']));
  void dispatch(removeFromChatcamWhitelist([]));
  expect(privacy()).toMatchObject({ scopes: Set(['whitelist']), whiteList: Set(['minh']) });
  expect(told).toEqual([]);
});

describe('while live', () => {
  it('shows a change after the service has accepted it, and keeps the order of the changes', async () => {
    await goLive();
    // Both start in the same tick. The first sends its request at once, the second waits for it
    // and then builds on the saved result, which is why its body names both scopes.
    const changes = [dispatch(changePrivacyScope('friend', true)), dispatch(changePrivacyScope('connect', true))];
    expect(privacy().scopes).toEqual(Set(['anyone']));
    expect(await Promise.all(changes)).toEqual([true, true]);
    expect(told).toEqual([{ scopes: ['friend'] }, { scopes: ['friend', 'connect'] }]);
    expect(privacy().scopes).toEqual(Set(['friend', 'connect']));
  });

  it('keeps the old settings when the service fails', async () => {
    await goLive();
    service.fault({ path: paths.updateChatcamPrivacy, status: 500 });
    // The status 500 becomes `false` instead of a rejection, and the action is never dispatched.
    expect(await dispatch(changePrivacyPasscode('1234'))).toBe(false);
    expect(privacy().passcode).toBeNull();
  });

  it('drops the changes that wait for a request when another user signs in', async () => {
    await goLive();
    // A promise runs its executor immediately, so `answer` is the real resolver before the first
    // request is sent. The service holds its reply until then.
    let answer = () => {};
    service.fault({ path: paths.updateChatcamPrivacy, until: new Promise((resolve) => (answer = resolve)) });
    const changes = [dispatch(changePrivacyScope('friend', true)), dispatch(addToChatcamWhitelist(['hoa']))];
    // Makes sure that the first change is already at the service and the second still queued when
    // the user changes.
    await vi.waitFor(() => expect(told).toHaveLength(1));
    dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
    const before = privacy();
    answer();
    // Each change compares the signed-in person with the one it began with: the first after its
    // reply, the second after its wait. Both give up.
    expect(await Promise.all(changes)).toEqual([false, false]);
    expect(privacy()).toEqual(before);
  });

  it('removes all earlier invitations before it sends new ones', async () => {
    await dispatch(addToChatcamWhitelist(['minh', 'hoa']));
    await goLive();
    await dispatch(addToChatcamWhitelist(['hoa', 'tuan'], true));
    // hoa is in the old and the new list, so she is removed and then invited again. The removal
    // must come first, or it would cancel the new invitation.
    expect(told).toEqual([{ removedWhitelist: ['minh', 'hoa'] }, { addedWhitelist: ['hoa', 'tuan'] }]);
    expect(privacy().whiteList).toEqual(Set(['hoa', 'tuan']));
  });
});

it('returns whether a request or an answer has arrived', async () => {
  await goLive();
  const answers = service.record(paths.respondChatcamRequest);
  expect(await dispatch(acceptChatcamRequest(['minh']))).toBe(true);
  expect(await dispatch(ignoreChatcamRequest(['hoa']))).toBe(true);
  expect(answers).toEqual([{ approvedList: ['minh'] }, { ignoreList: ['hoa'] }]);
  // A lost connection also has to end in `false`, not in an exception.
  service.fault({ path: paths.requestChatcam, drop: true });
  expect(await dispatch(requestChatcam({ streamerId: 'minh' }))).toBe(false);
});
