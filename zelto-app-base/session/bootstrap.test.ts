/*
 * Checks how the app signs in silently at its start and what it does when a token is refused,
 * using the real store and request code on top of mocked platform modules. `answer` chooses each
 * reply by path, mostly from three mocks that tests change, and fake timers move the clock through
 * pauses and retries. The store and the modules keep their state between tests, so `beforeEach`
 * first ends the previous session and then resets the mocks.
 */
import { auth } from 'platform/auth';
import { alert } from 'platform/dialogs';
import { request } from 'platform/http';
import { Navigation } from 'platform/navigation';
import { sentTo } from 'service/testing';
import { afterAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { setConfigs } from 'zelto-app-base/model/configs';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { paths } from 'zelto-app-base/service-client/paths';
import { setApiConfig } from 'zelto-app-base/service-client/request';
import { selectLanguage } from 'zelto-app-base/settings/selectors';
import { changeLanguage } from 'zelto-app-base/settings/state';
import { beginRoots, rootName } from 'zelto-app-base/shell/rootScreens';
import { restoreStore } from 'zelto-app-base/store/persistence';
import { RESTORE } from 'zelto-app-base/store/reducer';
import { store } from 'zelto-app-base/store/store';
import { bootstrapFirebaseLogin, onTokenInvalid } from './bootstrap';
import { isLogin, selectToken } from './selectors';
import { openSession, updateProfile } from './state';

vi.mock('platform/auth');
vi.mock('platform/dialogs');
vi.mock('platform/http');
// idle loading would continue after the tests have ended
vi.mock('platform/idle', () => ({ whenIdle: vi.fn() }));
/**
 * Mock factories run before the module's own constants are set, so `flush` must be hoisted with
 * them.
 */
const flush = vi.hoisted(() => vi.fn());
vi.mock('platform/storage', () => ({ persist: () => ({ flush }) }));

const { dispatch, getState } = store;
const REFUSED = { status: 400, body: {} };
const refuse = (token: string | null | undefined) => onTokenInvalid({ dispatch, getState }, token, '/home/feeds', 'no');
const signedIn = openSession({ token: 'lan.1', userId: 'lan' }, false);
const setTermAccepted = (termAccepted: boolean) => dispatch({ type: RESTORE, restored: { appState: { termAccepted } } });

interface Reply {
  status: number;
  body: object;
}

/** Answered directly instead of over the network, so that the tests can control the clock. */
const guestSignIn = vi.fn<() => Reply>();
const phoneSignIn = vi.fn<() => Reply>();
const account = vi.fn<(userId: string) => Reply>();

/**
 * The ID token "guest" comes from a platform user without a phone number; other ID tokens count as
 * a phone sign-in. Access tokens start with the user's id, so "lan.2" loads the account "lan".
 * Paths not listed here succeed with an empty body.
 */
function answer(path: string, body: string | undefined, token = ''): Reply {
  if (path === paths.authenticate) return JSON.parse(body!).idToken === 'guest' ? guestSignIn() : phoneSignIn();
  return path === paths.getAccountInfo ? account(token.split('.')[0]!) : { status: 200, body: {} };
}

function platformUser(phoneNumber?: string) {
  return { isAnonymous: !phoneNumber, phoneNumber, getIdToken: async () => phoneNumber ?? 'guest' };
}

/**
 * Moves on by a day before each test. The longest test advances the clock by 22 minutes, so each
 * one starts well after the times that earlier ones may have stored.
 */
let now = Date.now();
afterAll(() => vi.dynamicImportSettled());
void restoreStore();

beforeEach(async () => {
  now += TIME_DAY;
  vi.useFakeTimers({ now });
  vi.spyOn(Navigation, 'setRoot').mockResolvedValue();
  setConfigs({ serviceUrl: 'https://service.test' });
  setApiConfig({ onTokenInvalid, ctx: { dispatch, getState } });
  // An error thrown by one of the reply mocks rejects this promise, just as a failed request does.
  // The reply has no `date`, so the client doesn't correct its clock by it.
  vi.mocked(request).mockImplementation(async (address, { body, headers }) => {
    const reply = answer(new URL(address).pathname, body, headers!['X-ACCESS-TOKEN']);
    return { status: reply.status, json: async () => reply.body };
  });
  // ends whatever the previous test has left running
  dispatch(signedIn);
  await dispatch(bootstrapFirebaseLogin());
  dispatch(resetGlobal());
  setTermAccepted(false);
  beginRoots(() => undefined);
  // Must come after the set-up above, whose own requests and screen changes would otherwise be
  // counted by the tests. It keeps implementations, which is why the mocks below are also reset.
  vi.clearAllMocks();
  vi.mocked(auth.currentUser).mockReset().mockResolvedValue(platformUser());
  vi.mocked(auth.signOut)
    .mockReset()
    .mockImplementation(async () => {
      // After signing out there is no stored user, so a later attempt can no longer find the phone
      // number.
      vi.mocked(auth.currentUser).mockResolvedValue(undefined);
    });
  vi.mocked(auth.signInAnonymously).mockReset().mockResolvedValue(platformUser());
  let count = 0;
  guestSignIn.mockReset().mockImplementation(() => {
    // The number in the token shows how many guests have been created in this test.
    count += 1;
    return { status: 200, body: { token: `guest.${count}`, userId: 'guest' } };
  });
  phoneSignIn.mockReset().mockReturnValue({ status: 200, body: { token: 'lan.2', userId: 'lan' } });
  account.mockReset().mockImplementation((id) => ({ status: 200, body: { id, anonymous: id === 'guest' } }));
  return () => vi.useRealTimers();
});

describe('signing in silently', () => {
  it('creates only one guest for a user without a phone number, even when called twice', async () => {
    await Promise.all([dispatch(bootstrapFirebaseLogin(1)), dispatch(bootstrapFirebaseLogin(1))]);
    expect(selectToken(getState())).toBe('guest.1');
    expect(sentTo(paths.getPostList)).toHaveLength(1);
    expect(rootName).toBe('ROOT_TERM');
  });

  it('opens the session of a verified phone number and loads everything that needs it', async () => {
    vi.mocked(auth.currentUser).mockResolvedValue(platformUser('+84900000001'));
    await dispatch(bootstrapFirebaseLogin());
    expect(isLogin(getState())).toBe(true);
    expect(flush).toHaveBeenCalled();
    expect(getState().settingState).toMatchObject({ postFeedPolicyRevision: 1, commentFeedPolicyRevision: 1 });
    const { addNotificationToken, getFriends, getNumberNotifications, getPostList } = paths;
    const steps = [addNotificationToken, getFriends, getNumberNotifications, getPostList];
    // Loading goes on after the sign-in has resolved. `whenIdle` is mocked and never runs its
    // callback, so only requests that don't wait for idle time can be expected here.
    await vi.waitFor(() => expect(steps.map((path) => sentTo(path).length)).toEqual([1, 1, 1, 1]));
  });

  // With 1, the guest must be there without any pause; with 0, the test allows 2000 ms for it.
  it.each([
    { retries: 1, wait: 0 },
    { retries: 0, wait: 2000 },
  ])('creates a guest $wait ms after the service has refused the phone number', async ({ retries, wait }) => {
    vi.mocked(auth.currentUser).mockResolvedValue(platformUser('+84900000001'));
    phoneSignIn.mockReturnValue(REFUSED);
    await dispatch(bootstrapFirebaseLogin(retries));
    await vi.advanceTimersByTimeAsync(wait);
    expect(selectToken(getState())).toBe('guest.1');
    expect(rootName).toBe('ROOT_TERM');
  });

  it('keeps the verified phone number at a start without a connection, and signs in as soon as there is one', async () => {
    vi.mocked(auth.currentUser).mockResolvedValue(platformUser('+84900000001'));
    // The client recognises a lost connection by exactly this message, unlike the answer in
    // `REFUSED`. Both sign-ins fail once, because without a connection neither can reach the
    // service.
    for (const failing of [guestSignIn, phoneSignIn]) {
      failing.mockImplementationOnce(() => {
        throw new Error('Network request failed');
      });
    }
    await dispatch(bootstrapFirebaseLogin(1));
    expect(auth.signOut).not.toHaveBeenCalled();
    expect(rootName).toBe('ROOT_ERROR');
    window.dispatchEvent(new Event('online'));
    // Runs pending promises without moving the clock, so the sign-in must come from the event and
    // not from a later retry.
    await vi.advanceTimersByTimeAsync(0);
    expect(selectToken(getState())).toBe('lan.2');
  });

  it.each([
    ['service', () => guestSignIn.mockReturnValue(REFUSED)],
    ['phone', () => vi.mocked(auth.currentUser).mockRejectedValue(new Error('no storage'))],
  ])('shows an error screen while the %s fails, and retries more and more slowly', async (_name, fail) => {
    fail();
    await dispatch(bootstrapFirebaseLogin(1));
    const attempts = vi.mocked(auth.currentUser);
    await vi.advanceTimersByTimeAsync(60_000);
    // Five attempts in the first minute, including the first one. The next ten minutes may add at
    // most eleven, and none of them may set the error screen again.
    expect(attempts.mock.calls.length).toBe(5);
    await vi.advanceTimersByTimeAsync(600_000);
    expect(attempts.mock.calls.length).toBeLessThanOrEqual(16);
    expect(rootName).toBe('ROOT_ERROR');
    expect(Navigation.setRoot).toHaveBeenCalledOnce();

    guestSignIn.mockReturnValue({ status: 200, body: { token: 'guest.x', userId: 'guest' } });
    attempts.mockResolvedValue(platformUser());
    await vi.advanceTimersByTimeAsync(60_000);
    expect(rootName).toBe('ROOT_TERM');
    const { length } = attempts.mock.calls;
    await vi.advanceTimersByTimeAsync(600_000);
    expect(attempts.mock.calls.length).toBe(length);
  });

  it('retries as soon as the phone is connected, and stops after the app has opened', async () => {
    setTermAccepted(true);
    guestSignIn.mockReturnValueOnce(REFUSED);
    await dispatch(bootstrapFirebaseLogin(1));
    expect(rootName).toBe('ROOT_ERROR');
    for (let connection = 1; connection <= 2; connection += 1) {
      window.dispatchEvent(new Event('online'));
      await vi.advanceTimersByTimeAsync(0);
      expect(rootName).toBe('ROOT_HOME');
    }
    await vi.advanceTimersByTimeAsync(600_000);
    // One attempt failed and one followed the first event. The second event and the ten minutes
    // after it must not add another.
    expect(auth.currentUser).toHaveBeenCalledTimes(2);
  });

  it.each([
    ['was read', async () => platformUser()],
    ['could not be read', () => Promise.reject(new Error('no storage'))],
  ])('does not replace a user who signs in before the stored one %s', async (_name, readUser) => {
    // Signs the user in while the stored one is still being read. Neither the guest found
    // afterwards nor the read error may then replace the session "lan.1".
    vi.mocked(auth.currentUser).mockImplementation(() => {
      dispatch(signedIn);
      return readUser();
    });
    await dispatch(bootstrapFirebaseLogin(1));
    expect(selectToken(getState())).toBe('lan.1');
    expect(rootName).toBe('ROOT_TERM');
  });
});

describe('a refused token', () => {
  // Each case has the phone number in only one place, the loaded account or the platform's user,
  // so the form below shows that this source was used.
  it.each([
    ['of the account', { phoneNumber: '+84900000001' }, undefined],
    ['of the sign-in, if the account has not been loaded since', {}, '+84900000001'],
  ])('asks a signed-in user only once to sign in again, with the phone number %s', async (_, profile, verified) => {
    vi.mocked(auth.currentUser).mockResolvedValue(platformUser(verified));
    dispatch(signedIn);
    dispatch(changeLanguage('vi'));
    dispatch(updateProfile({ id: 'lan', ...profile, anonymous: false }));
    // An older token, the current one twice, as from parallel requests, and a request without a
    // token: together they may cause only one dialog.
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
    button!.onPress!();
    const form = { phoneNumber: '+84900000001', languageCode: 'vi' };
    await vi.waitFor(() => expect(auth.signInWithPhoneNumber).toHaveBeenCalledExactlyOnceWith(form, expect.any(Function)));
    expect(guestSignIn).not.toHaveBeenCalled();
  });

  it('of a guest is replaced at once, without leaving the current screen', async () => {
    await dispatch(bootstrapFirebaseLogin(1));
    refuse('guest.1');
    // The second refusal names a token that is already being replaced, so it must not lead to
    // "guest.3".
    refuse('guest.1');
    await vi.advanceTimersByTimeAsync(0);
    expect(selectToken(getState())).toBe('guest.2');
    expect(alert).not.toHaveBeenCalled();
    expect(Navigation.setRoot).toHaveBeenCalledOnce();
  });

  it('does not create guests endlessly when the service refuses every new one', async () => {
    // The new guest's token is refused as soon as the account is loaded. The client then calls
    // `onTokenInvalid` itself, which would create the next guest, and so on without end. At most
    // six sign-ins in a minute are accepted before the error screen has to stay.
    account.mockReturnValue({ status: 401, body: {} });
    await dispatch(bootstrapFirebaseLogin(1));
    await vi.advanceTimersByTimeAsync(60_000);
    expect(guestSignIn.mock.calls.length).toBeLessThanOrEqual(6);
    expect(rootName).toBe('ROOT_ERROR');
    expect(Navigation.setRoot).toHaveBeenCalledOnce();

    account.mockReturnValue({ status: 200, body: { id: 'guest', anonymous: true } });
    await vi.advanceTimersByTimeAsync(60_000);
    expect(rootName).toBe('ROOT_TERM');
  });
});
