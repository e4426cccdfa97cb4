import { delay } from 'es-toolkit';
import { beforeEach, expect, it, vi } from 'vitest';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { changeSettings } from 'zelto-app-base/service-client/people';
import { store } from 'zelto-app-base/store/store';
import {
  changeExploredAroundFriendEnable,
  changeExploredFriendAgeFilter,
  changeExploredFriendEnable,
  changeExploredFriendSexFilter,
  changeStrangerChatEnable,
} from './operations';
import { isAllowedStrangerChat } from './selectors';

vi.mock('zelto-app-base/service-client/people', () => ({ changeSettings: vi.fn() }));

beforeEach(() => {
  store.dispatch(resetGlobal());
  store.dispatch({ type: 'AUTHEN_ACTION/LOGIN_OK', userId: 'me', token: 'secret', anonymous: false, newUser: false });
  vi.mocked(changeSettings).mockReset().mockResolvedValue(undefined);
});

it('changes a setting at once, sends the part that holds it, and keeps the change when the service refuses', async () => {
  vi.mocked(changeSettings).mockRejectedValue(new Error('refused'));
  const sent = store.dispatch(changeStrangerChatEnable(false));
  expect(isAllowedStrangerChat(store.getState())).toBe(false);
  await sent;
  expect(isAllowedStrangerChat(store.getState())).toBe(false);
  expect(changeSettings).toHaveBeenCalledExactlyOnceWith('secret', { chat: { allowStranger: false } });
});

it('sends the whole exploration settings, but no range of ages that is none', async () => {
  await store.dispatch(changeExploredFriendAgeFilter({ from: 30, to: 20 }));
  expect(changeSettings).not.toHaveBeenCalled();

  await store.dispatch(changeExploredFriendAgeFilter({ from: 20, to: 30 }));
  await store.dispatch(changeExploredFriendSexFilter(['female']));
  await store.dispatch(changeExploredAroundFriendEnable(true));
  const exploreConnect = {
    enable: false,
    aroundEnable: true,
    filters: { sex: ['female'], age: { from: 20, to: 30 } },
  };
  expect(store.getState().settingState).toMatchObject({ exploreConnect });
  expect(changeSettings).toHaveBeenLastCalledWith('secret', { exploreConnect });
  expect(changeSettings).toHaveBeenCalledTimes(3);
});

it('leaves the service with the latest of two quick changes, however slow the first call is', async () => {
  const delays = [20, 0];
  let kept: object | undefined;
  vi.mocked(changeSettings).mockImplementation(async (_token, settings) => {
    await delay(delays.shift()!);
    kept = settings;
  });
  await Promise.all([false, true].map((isAllowed) => store.dispatch(changeStrangerChatEnable(isAllowed))));
  expect(kept).toEqual({ chat: { allowStranger: true } });
});

it('does nothing without a session', async () => {
  store.dispatch(resetGlobal());
  const before = store.getState();
  await store.dispatch(changeExploredFriendEnable(true));
  expect(store.getState()).toBe(before);
  expect(changeSettings).not.toHaveBeenCalled();
});
