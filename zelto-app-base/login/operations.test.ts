/*
 * Runs the sign-in thunks against the real store and a local test service, with the phone
 * verification, dialogs, storage and idle loading mocked. Each test decides how the verification
 * or the service answers, signs in, and then checks the form, the session, the alert and the
 * callbacks. Sign-in starts several requests without awaiting them, so their effects are polled
 * with vi.waitFor. The store is shared by the tests and is reset before each one.
 */
import { auth } from 'platform/auth';
import { alert } from 'platform/dialogs';
import { Navigation } from 'platform/navigation';
import { startServiceForLan } from 'service/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { FORM_LOGIN, getForm } from 'zelto-app-base/forms/selectors';
import { changeValue, changeValues } from 'zelto-app-base/forms/state';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { selectNumberOfNotifications } from 'zelto-app-base/notifications/selectors';
import { paths } from 'zelto-app-base/service-client/paths';
import { isLogin } from 'zelto-app-base/session/selectors';
import { changeLanguage } from 'zelto-app-base/settings/state';
import { beginRoots } from 'zelto-app-base/shell/rootScreens';
import { changeFcmToken } from 'zelto-app-base/shell/state';
import { restoreStore } from 'zelto-app-base/store/persistence';
import { store } from 'zelto-app-base/store/store';
import { loginPrompt, startLogin } from './openers';

vi.mock('platform/auth');
vi.mock('platform/dialogs');
// idle loading would continue after the tests have ended
vi.mock('platform/idle', () => ({ whenIdle: vi.fn() }));
/**
 * vi.mock calls are moved above the imports, so a mock used inside a factory has to be created
 * with vi.hoisted.
 */
const flush = vi.hoisted(() => vi.fn());
vi.mock('platform/storage', () => ({ persist: () => ({ flush }) }));

/**
 * Awaited at the top level, so the service is running before the first test.
 */
const service = await startServiceForLan();
void restoreStore();

const { dispatch, getState } = store;
const verify = vi.mocked(auth.signInWithPhoneNumber);
const loginForm = () => getForm(FORM_LOGIN, getState);
const onSuccess = vi.fn();
const onErrorClose = vi.fn();
const signIn = () => dispatch(startLogin(onSuccess, onErrorClose));
/**
 * Makes the service answer the authenticate request with status 400, after the phone number itself
 * has been verified.
 */
const refuse = () => service.fault({ path: paths.authenticate, status: 400 });

// A successful sign-in leaves useAccountKit set, which would turn the sign-ins of later tests into
// no-ops; hence the reset. Clearing the mocks forgets their calls but not their implementations,
// so those that tests replace are set again here.
beforeEach(() => {
  vi.clearAllMocks();
  vi.spyOn(Navigation, 'setRoot').mockResolvedValue();
  beginRoots(() => undefined);
  dispatch(resetGlobal());
  vi.mocked(auth.currentUser).mockResolvedValue(undefined);
  // The token arrives through the callback, not as the result of the promise.
  verify.mockImplementation(async (_, callback) => callback({ token: 'phone:+84900000001' }));
});

it('starts with the known phone number, or with the calling code only', () => {
  // Resolving without calling the callback is what a closed form looks like to the operation. The
  // sign-in below needn't be awaited, because the thunks run synchronously up to this call and its
  // arguments are recorded at once.
  verify.mockResolvedValue(undefined);
  signIn();
  expect(verify.mock.lastCall![0]).toEqual({ phoneNumber: '+84', languageCode: 'en' });
  dispatch(changeLanguage('vi'));
  dispatch(changeValues(FORM_LOGIN, { countryCode: '+1', phoneNumber: '2015550123' }));
  // Country code and number are simply joined: '+1' and '2015550123' give '+12015550123'.
  signIn();
  expect(verify.mock.lastCall![0]).toEqual({ phoneNumber: '+12015550123', languageCode: 'vi' });
});

it('stores the session, registers for push messages, counts unseen notifications and loads friends', async () => {
  const pushTokens = service.record(paths.addNotificationToken);
  await signIn();
  expect(onSuccess).toHaveBeenCalledExactlyOnceWith();
  expect(isLogin(getState())).toBe(true);
  expect(loginForm()).toMatchObject({ sendingCode: false, useAccountKit: true });
  expect(flush).toHaveBeenCalled();
  expect(Navigation.setRoot, 'in place of the notice that nobody can be signed in').toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(selectNumberOfNotifications(getState())).toBe(7));
  await vi.waitFor(() => expect(getState().contactState.contacts.get('minh')?.isFriend).toBe(true));
  // No push token was known at this sign-in, so it took the path that registers for messaging
  // first.
  await vi.waitFor(() => expect(pushTokens).toEqual([{ token: getState().appState.fcmToken }]));

  // With a valid token in the store, the next sign-in sends that token directly. The flag has to
  // be cleared as well, or startLogin would choose the operation that does nothing.
  dispatch(changeFcmToken('push'));
  dispatch(changeValue(FORM_LOGIN, 'useAccountKit', false));
  await signIn();
  expect(onSuccess).toHaveBeenCalledTimes(2);
  await vi.waitFor(() => expect(pushTokens.at(-1)).toEqual({ token: 'push' }));
});

it('treats a verification without a token as cancelled', async () => {
  // The callback runs but leaves the token undefined, which ends in the same silent return as a
  // closed form.
  verify.mockImplementation(async (_, callback) => callback({}));
  await signIn();
  expect(loginForm().sendingCode).toBe(false);
  expect(isLogin(getState())).toBe(false);
  expect(alert).not.toHaveBeenCalled();
});

it.each([
  ['the service refuses', refuse],
  ['the form can’t be opened', () => verify.mockRejectedValue(new Error('offline'))],
])('shows an error when %s', async (_name, fail) => {
  // The two cases fail at different steps, one in loginByPhone and one in the verification, but
  // both must lead to the same alert.
  fail();
  await signIn();
  expect(alert).toHaveBeenCalledOnce();
  expect(loginForm().sendingCode).toBe(false);
  const { buttons } = vi.mocked(alert).mock.lastCall![0];
  // The callback is the button's own handler, so it runs when the user closes the alert and not at
  // the moment of failure.
  expect(buttons).toEqual([{ text: expect.any(String), onPress: onErrorClose }]);
  expect(onSuccess).not.toHaveBeenCalled();
});

it('starts again with the refused phone number', async () => {
  // The verified user is where the number comes from after a failure: '+84900000001' is split into
  // '+84' and '900000001' for the form, and joined again by the next attempt.
  const user = { isAnonymous: false, phoneNumber: '+84900000001', getIdToken: async () => 'phone' };
  vi.mocked(auth.currentUser).mockResolvedValue(user);
  refuse();
  await signIn();
  // The form is filled without being awaited by the sign-in, so it may still be empty when signIn
  // resolves.
  await vi.waitFor(() => expect(loginForm().phoneNumber).toBe('900000001'));
  await signIn();
  expect(verify.mock.lastCall![0].phoneNumber).toBe('+84900000001');
});

it('is offered when needed, and does not ask again after the user has signed in', async () => {
  dispatch(loginPrompt());
  const login = vi.mocked(alert).mock.lastCall![0].buttons!.at(-1)!;
  login.onPress!();
  // The flag is set near the end of a successful sign-in. The second press uses the same old
  // button, yet reaches the no-op because the operation is chosen at each press.
  await vi.waitFor(() => expect(loginForm().useAccountKit).toBe(true));
  login.onPress!();
  expect(verify).toHaveBeenCalledOnce();
});
