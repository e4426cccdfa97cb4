import { delay } from 'es-toolkit';
import { auth } from 'platform/auth';
import { alert } from 'platform/dialogs';
import { beforeEach, expect, it, vi } from 'vitest';
import { FORM_LOGIN, getForm } from 'zelto-app-base/forms/selectors';
import { changeValues } from 'zelto-app-base/forms/state';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { selectNumberOfNotifications } from 'zelto-app-base/notifications/selectors';
import {
  addNotificationToken,
  getNotificationList,
  getNumberNotifications,
} from 'zelto-app-base/service-client/notifications';
import { getAccountInfo, getFriends } from 'zelto-app-base/service-client/people';
import { loginByPhone } from 'zelto-app-base/service-client/session';
import { isLogin } from 'zelto-app-base/session/selectors';
import { changeLanguage } from 'zelto-app-base/settings/state';
import { openHomeScreen } from 'zelto-app-base/shell/rootScreens';
import { changeFcmToken } from 'zelto-app-base/shell/state';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import { store } from 'zelto-app-base/store/store';
import { loginByFirebase } from './operations';

vi.mock('platform/auth');
vi.mock('platform/dialogs');
vi.mock('zelto-app-base/service-client/notifications');
vi.mock('zelto-app-base/service-client/people');
vi.mock('zelto-app-base/service-client/session');
vi.mock('zelto-app-base/shell/rootScreens', () => ({ openHomeScreen: vi.fn(() => () => undefined) }));
vi.mock('zelto-app-base/store/persistence', () => ({ flushReduxStore: vi.fn() }));

const { dispatch, getState } = store;
const verify = vi.mocked(auth.signInWithPhoneNumber);
const loginForm = () => getForm(FORM_LOGIN, getState);
const onSuccess = vi.fn();
const onErrorClose = vi.fn();
const signIn = () => dispatch(loginByFirebase(onSuccess, onErrorClose));

beforeEach(() => {
  vi.clearAllMocks();
  dispatch(resetGlobal());
  vi.mocked(auth.currentUser).mockResolvedValue(undefined);
  verify.mockImplementation(async (_, callback) => callback({ token: 'phone' }));
  vi.mocked(loginByPhone).mockImplementation(async () => {
    await delay(10);
    return { token: 'lan.1', userId: 'lan', newUser: false };
  });
  vi.mocked(getAccountInfo).mockResolvedValue({ id: 'lan', anonymous: false });
  vi.mocked(addNotificationToken).mockResolvedValue(undefined);
  vi.mocked(getNumberNotifications).mockResolvedValue({ unseenCount: 3 });
  vi.mocked(getNotificationList).mockResolvedValue({ notifies: [] });
});

it('starts from the number known, and from the bare calling code without one', () => {
  verify.mockResolvedValue(undefined);
  signIn();
  expect(verify.mock.lastCall![0]).toEqual({ phoneNumber: '+84', languageCode: 'en' });
  dispatch(changeLanguage('vi'));
  dispatch(changeValues(FORM_LOGIN, { countryCode: '+1', phoneNumber: '2015550123' }));
  signIn();
  expect(verify.mock.lastCall![0]).toEqual({ phoneNumber: '+12015550123', languageCode: 'vi' });
});

it('stores the session, has push messages sent to the user, counts what they have not seen and loads their friends', async () => {
  await signIn();
  expect(onSuccess).toHaveBeenCalledExactlyOnceWith();
  expect(isLogin(getState())).toBe(true);
  expect(loginForm()).toMatchObject({ sendingCode: false, useAccountKit: true });
  expect(flushReduxStore).toHaveBeenCalledOnce();
  expect(openHomeScreen, 'in place of the notice that nobody can be signed in').toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(selectNumberOfNotifications(getState())).toBe(3));
  expect(getFriends).toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(addNotificationToken).toHaveBeenCalledOnce());
  expect(addNotificationToken).toHaveBeenCalledWith('lan.1', getState().appState.fcmToken);

  dispatch(changeFcmToken('push'));
  await signIn();
  expect(onSuccess).toHaveBeenCalledTimes(2);
  expect(addNotificationToken).toHaveBeenLastCalledWith('lan.1', 'push');
});

it('takes a verification without a token for a closed form', async () => {
  verify.mockImplementation(async (_, callback) => callback({}));
  await signIn();
  expect(loginForm().sendingCode).toBe(false);
  expect(loginByPhone).not.toHaveBeenCalled();
  expect(alert).not.toHaveBeenCalled();
});

it.each([
  ['the service refuses', () => vi.mocked(loginByPhone).mockRejectedValue(new Error('refused'))],
  ['the form can not be opened', () => verify.mockRejectedValue(new Error('offline'))],
])('says that it failed when %s', async (_name, fail) => {
  fail();
  await signIn();
  expect(alert).toHaveBeenCalledOnce();
  expect(loginForm().sendingCode).toBe(false);
  const { buttons } = vi.mocked(alert).mock.lastCall![0];
  expect(buttons).toEqual([{ text: expect.any(String), onPress: onErrorClose }]);
  expect(onSuccess).not.toHaveBeenCalled();
});

it('starts again from the number that was refused', async () => {
  const user = { isAnonymous: false, phoneNumber: '+84900000001', getIdToken: async () => 'phone' };
  vi.mocked(auth.currentUser).mockResolvedValue(user);
  vi.mocked(loginByPhone).mockRejectedValue(new Error('refused'));
  await signIn();
  await vi.waitFor(() => expect(loginForm().phoneNumber).toBe('900000001'));
  await signIn();
  expect(verify.mock.lastCall![0].phoneNumber).toBe('+84900000001');
});
