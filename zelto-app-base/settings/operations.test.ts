/*
 * Checks the setting operations through the store against a test service that can record requests,
 * or refuse, drop or delay them. The tests look at both ends: what the store holds and what was
 * sent. Several of them load the settings again at the end, because only then would an old value
 * on the service show up.
 */
import { startServiceForLan } from 'service/testing';
import { describe, expect, it } from 'vitest';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import {
  changeExploredAroundFriendEnable,
  changeExploredFriendAgeFilter,
  changeExploredFriendEnable,
  changeExploredFriendSexFilter,
  changeStrangerChatEnable,
  getSettings,
} from './operations';
import { isAllowedStrangerChat } from './selectors';

const service = await startServiceForLan();
const { dispatch, getState } = store;

it('changes a setting at once, sends only its part, and keeps the change if the service refuses', async () => {
  const sent = service.record(paths.changeSettings);
  service.fault({ path: paths.changeSettings, status: 400 });
  const changed = dispatch(changeStrangerChatEnable(false));
  // Checked before the request is awaited, so the change has to reach the store during the
  // dispatch itself.
  expect(isAllowedStrangerChat(getState())).toBe(false);
  await changed;
  expect(isAllowedStrangerChat(getState())).toBe(false);
  expect(sent).toEqual([{ chat: { allowStranger: false } }]);
});

it('sends a change again if the connection is lost, so that the service doesn’t keep the old setting', async () => {
  service.fault({ path: paths.changeSettings, drop: true });
  await dispatch(changeStrangerChatEnable(false));
  // If the service still had the old value, this load could bring it back into the store.
  await dispatch(getSettings());
  expect(isAllowedStrangerChat(getState())).toBe(false);
});

it('sends all exploration settings, but no invalid age range', async () => {
  const sent = service.record(paths.changeSettings);
  await dispatch(changeExploredFriendAgeFilter({ from: 30, to: 20 }));
  // 30 to 20 is no range, so the operation ends before it sends anything.
  expect(sent).toEqual([]);

  await dispatch(changeExploredFriendAgeFilter({ from: 20, to: 30 }));
  await dispatch(changeExploredFriendSexFilter(['female']));
  await dispatch(changeExploredAroundFriendEnable(true));
  // `enable` is sent although no call here changed it, because a request carries the whole part.
  // The third request therefore holds the results of all three changes.
  const exploreConnect = {
    enable: false,
    aroundEnable: true,
    filters: { sex: ['female'], age: { from: 20, to: 30 } },
  };
  expect(getState().settingState).toMatchObject({ exploreConnect });
  expect(sent).toEqual([expect.anything(), expect.anything(), { exploreConnect }]);
});

it('ends with the latest of two quick changes on the service, even if the first request is slow', async () => {
  service.fault({ path: paths.changeSettings, delayMs: 50 });
  await Promise.all([false, true].map((isAllowed) => dispatch(changeStrangerChatEnable(isAllowed))));
  // The reset restores the default, which is also `true`. The test therefore depends on the load
  // below: a `false` left on the service would replace it.
  dispatch(resetGlobal());
  dispatch(openSession({ token: 'lan.test2', userId: 'lan' }, false));
  await dispatch(getSettings());
  expect(getState().settingState.chat).toEqual({ allowStranger: true });
});

describe('loading the settings', () => {
  it('does not overwrite a setting that the user changes meanwhile', async () => {
    await dispatch(getSettings());
    // The reply holds the old value and is held back for 100 ms, so it arrives when the user has
    // already chosen `false`.
    service.fault({ path: paths.getSettings, body: '{"chat": {"allowStranger": true}}', delayMs: 100 });
    const late = dispatch(getSettings());
    await dispatch(changeStrangerChatEnable(false));
    await late;
    expect(getState().settingState.chat).toEqual({ allowStranger: false });
  });

  it('does not overwrite a setting that is still being sent', async () => {
    await dispatch(getSettings());
    service.fault({ path: paths.changeSettings, delayMs: 100 });
    // Here the request with the change is the slow one, and the load starts while it is under way.
    await Promise.all([dispatch(changeStrangerChatEnable(false)), dispatch(getSettings())]);
    expect(getState().settingState.chat).toEqual({ allowStranger: false });
  });
});

it('does nothing without a session', async () => {
  dispatch(resetGlobal());
  const before = getState();
  await dispatch(changeExploredFriendEnable(true));
  // The identical state object shows that not even a copy was made.
  expect(getState()).toBe(before);
});
