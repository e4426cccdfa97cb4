import { auth } from 'platform/auth';
import { alert } from 'platform/dialogs';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { FORM_LOGIN, getForm } from 'zelto-app-base/forms/selectors';
import { startLogin } from 'zelto-app-base/login/openers';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { regFirebaseCloudMessaging } from 'zelto-app-base/push/token';
import { getNumberNotifications } from 'zelto-app-base/service-client/notifications';
import { getAccountInfo, getFriends } from 'zelto-app-base/service-client/people';
import { getPostList } from 'zelto-app-base/service-client/posts';
import { ApiError } from 'zelto-app-base/service-client/request';
import { loginAnonymous, loginByPhone } from 'zelto-app-base/service-client/session';
import { selectLanguage } from 'zelto-app-base/settings/selectors';
import { changeLanguage } from 'zelto-app-base/settings/state';
import { openErrorScreen, openHomeScreen, openTermScreen } from 'zelto-app-base/shell/rootScreens';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import { RESTORE } from 'zelto-app-base/store/reducer';
import { store } from 'zelto-app-base/store/store';
import { bootstrapFirebaseLogin, onTokenInvalid } from './bootstrap';
import { isLogin, selectToken } from './selectors';
import { openSession, updateProfile } from './state';

vi.mock('platform/auth');
vi.mock('platform/dialogs');
vi.mock('zelto-app-base/service-client/notifications', () => ({ getNumberNotifications: vi.fn(async () => ({})) }));
vi.mock('zelto-app-base/service-client/people');
vi.mock('zelto-app-base/service-client/posts');
vi.mock('zelto-app-base/service-client/session');
vi.mock('zelto-app-base/store/persistence', () => ({ flushReduxStore: vi.fn() }));
vi.mock('zelto-app-base/push/token', () => ({
  regFirebaseCloudMessaging: vi.fn(() => () => undefined),
}));
vi.mock('zelto-app-base/login/openers', () => ({ startLogin: vi.fn(() => () => undefined) }));
vi.mock('zelto-app-base/shell/rootScreens', () => {
  const open = () => vi.fn(() => () => undefined);
  return { openErrorScreen: open(), openHomeScreen: open(), openTermScreen: open() };
});

const { dispatch, getState } = store;
const refused = new ApiError({ status: 401 });
const refuse = (token: string | null | undefined) => onTokenInvalid({ dispatch, getState }, token, '/home/feeds', 'no');
const signedIn = openSession({ token: 'lan.1', userId: 'lan' }, false);
const setTermAccepted = (termAccepted: boolean) =>
  dispatch({ type: RESTORE, restored: { appState: { termAccepted } } });
const signIns = () => vi.mocked(loginAnonymous).mock.calls.length;

function platformUser(phoneNumber?: string) {
  return { isAnonymous: !phoneNumber, phoneNumber, getIdToken: async () => phoneNumber ?? 'guest' };
}

let now = Date.now();

beforeEach(async () => {
  now += TIME_DAY;
  vi.useFakeTimers({ now });
  // What the test before left waiting ends here.
  dispatch(signedIn);
  await dispatch(bootstrapFirebaseLogin());
  dispatch(resetGlobal());
  setTermAccepted(false);
  vi.clearAllMocks();
  let count = 0;
  vi.mocked(auth.currentUser).mockReset().mockResolvedValue(platformUser());
  vi.mocked(auth.signOut).mockReset().mockImplementation(async () => {
    vi.mocked(auth.currentUser).mockResolvedValue(undefined);
  });
  vi.mocked(auth.signInAnonymously).mockReset().mockResolvedValue(platformUser());
  vi.mocked(loginAnonymous).mockReset().mockImplementation(async () => ({ token: `guest.${(count += 1)}`, userId: 'guest' }));
  vi.mocked(loginByPhone).mockReset().mockResolvedValue({ token: 'lan.2', userId: 'lan' });
  vi.mocked(getAccountInfo).mockReset().mockImplementation(async (token) => ({
    id: token!.split('.')[0],
    anonymous: token!.startsWith('guest'),
  }));
  return () => vi.useRealTimers();
});

describe('the silent sign-in', () => {
  it('makes a guest of who has no number, once however often it is asked', async () => {
    await Promise.all([dispatch(bootstrapFirebaseLogin(1)), dispatch(bootstrapFirebaseLogin(1))]);
    expect(selectToken(getState())).toBe('guest.1');
    expect(getPostList).toHaveBeenCalledOnce();
    expect(openErrorScreen).not.toHaveBeenCalled();
  });

  it('opens the session of a verified number, with all that waits for it', async () => {
    vi.mocked(auth.currentUser).mockResolvedValue(platformUser('+84900000001'));
    await dispatch(bootstrapFirebaseLogin());
    expect(isLogin(getState())).toBe(true);
    const steps = [flushReduxStore, regFirebaseCloudMessaging, getNumberNotifications, getFriends, getPostList];
    for (const step of steps) expect(step).toHaveBeenCalledOnce();
  });

  it.each([
    { retries: 1, wait: 0 },
    { retries: 0, wait: 2000 },
  ])('makes a guest of whose number the service refuses: $wait ms later', async ({ retries, wait }) => {
    vi.mocked(auth.currentUser).mockResolvedValue(platformUser('+84900000001'));
    vi.mocked(loginByPhone).mockRejectedValue(refused);
    await dispatch(bootstrapFirebaseLogin(retries));
    await vi.advanceTimersByTimeAsync(wait);
    expect(selectToken(getState())).toBe('guest.1');
    expect(openErrorScreen).not.toHaveBeenCalled();
  });

  it.each([
    ['service', () => vi.mocked(loginAnonymous).mockRejectedValue(new ApiError({}))],
    ['phone', () => vi.mocked(auth.currentUser).mockRejectedValue(new Error('no storage'))],
  ])('goes on behind the error screen while the %s fails, ever more slowly', async (_name, fail) => {
    fail();
    await dispatch(bootstrapFirebaseLogin(1));
    expect(openErrorScreen).toHaveBeenCalledOnce();
    const attempts = vi.mocked(auth.currentUser);
    await vi.advanceTimersByTimeAsync(60_000);
    expect(attempts.mock.calls.length).toBe(5);
    await vi.advanceTimersByTimeAsync(600_000);
    expect(attempts.mock.calls.length).toBeLessThanOrEqual(16);
    expect(openTermScreen).not.toHaveBeenCalled();

    vi.mocked(loginAnonymous).mockResolvedValue({ token: 'guest.x', userId: 'guest' });
    attempts.mockResolvedValue(platformUser());
    await vi.advanceTimersByTimeAsync(60_000);
    expect(openTermScreen).toHaveBeenCalledOnce();
    const { length } = attempts.mock.calls;
    await vi.advanceTimersByTimeAsync(600_000);
    expect(attempts.mock.calls.length).toBe(length);
  });

  it('tries again as soon as the phone is connected, and never once it has opened the app', async () => {
    setTermAccepted(true);
    vi.mocked(loginAnonymous).mockRejectedValueOnce(new ApiError({}));
    await dispatch(bootstrapFirebaseLogin(1));
    expect(openHomeScreen).not.toHaveBeenCalled();
    for (let connection = 1; connection <= 2; connection += 1) {
      window.dispatchEvent(new Event('online'));
      await vi.advanceTimersByTimeAsync(0);
      expect(openHomeScreen).toHaveBeenCalledOnce();
    }
    await vi.advanceTimersByTimeAsync(600_000);
    expect(openHomeScreen).toHaveBeenCalledOnce();
  });

  it.each([
    ['is read', async () => platformUser()],
    ['can not be read', () => Promise.reject(new Error('no storage'))],
  ])('leaves alone who signs in before the kept user %s', async (_name, readUser) => {
    vi.mocked(auth.currentUser).mockImplementation(() => {
      dispatch(signedIn);
      return readUser();
    });
    await dispatch(bootstrapFirebaseLogin(1));
    expect(selectToken(getState())).toBe('lan.1');
    expect(openErrorScreen).not.toHaveBeenCalled();
  });
});

describe('a refused token', () => {
  it('asks a signed-in user once to sign in again, with the own number', async () => {
    dispatch(signedIn);
    dispatch(changeLanguage('vi'));
    dispatch(updateProfile({ id: 'lan', phoneNumber: '+84900000001', anonymous: false }));
    for (const token of ['lan.0', 'lan.1', 'lan.1', undefined]) refuse(token);
    expect(selectToken(getState())).toBeNull();
    expect(selectLanguage(getState())).toBe('vi');
    await vi.advanceTimersByTimeAsync(999);
    expect(alert).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(alert).toHaveBeenCalledOnce();
    const { message, buttons } = vi.mocked(alert).mock.calls[0]![0];
    expect(message).not.toContain('/home/feeds');
    const [button, ...others] = buttons!;
    expect(others).toEqual([]);
    const forms: object[] = [];
    vi.mocked(startLogin).mockImplementationOnce(() => {
      forms.push(getForm(FORM_LOGIN, getState));
      return () => undefined;
    });
    button!.onPress!();
    await vi.waitFor(() => expect(forms).toMatchObject([{ countryCode: '+84', phoneNumber: '900000001' }]));
    expect(signIns()).toBe(0);
  });

  it('is replaced at once for a guest, and on the screen that is open', async () => {
    await dispatch(bootstrapFirebaseLogin(1));
    refuse('guest.1');
    refuse('guest.1');
    await vi.advanceTimersByTimeAsync(0);
    expect(selectToken(getState())).toBe('guest.2');
    expect(alert).not.toHaveBeenCalled();
    expect(openErrorScreen).not.toHaveBeenCalled();
  });

  it('does not make guests without end when the service refuses each one it has just let in', async () => {
    vi.mocked(getAccountInfo).mockImplementation(async (token) => {
      refuse(token);
      throw refused;
    });
    await dispatch(bootstrapFirebaseLogin(1));
    await vi.advanceTimersByTimeAsync(60_000);
    expect(signIns()).toBeLessThanOrEqual(6);
    expect(openErrorScreen).toHaveBeenCalled();
    expect(openHomeScreen).not.toHaveBeenCalled();
    expect(openTermScreen).not.toHaveBeenCalled();

    vi.mocked(getAccountInfo).mockResolvedValue({ id: 'guest', anonymous: true });
    await vi.advanceTimersByTimeAsync(60_000);
    expect(openTermScreen).toHaveBeenCalledOnce();
  });
});
