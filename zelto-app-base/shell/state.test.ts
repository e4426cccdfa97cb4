/*
 * Checks how the app state reducer reacts to actions, what survives storing and restoring, and
 * when the selectors consider a rating or a push token due. The clock stands still at `NOW`, so
 * times written by the reducer can be compared exactly. Cases start from `initial`, which lays a
 * few changes over the reducer's own defaults, and `stateWith` wraps such a state for the
 * selectors.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { FCM_TOKEN_EXPIRE_TIME } from 'zelto-app-base/model/appConstants';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { resetGlobal, trimPersistedData } from 'zelto-app-base/model/globalActions';
import type { RootState, StoreAction } from 'zelto-app-base/store/types';
import { isFcmTokenExpired, selectValidFcmToken, shouldRateApp } from './selectors';
import {
  ACCEPT_TERM,
  type AppState,
  appStateReducer,
  CHANGE_APP_STATE,
  changeFcmToken,
  changeKeyboardState,
  changeNetworkType,
  changeOrientation,
  fromJs,
  RECORD_APP_LAUNCH,
  rateApp,
  toJs,
} from './state';

const NOW = Date.parse('2026-03-05T08:00:00Z');

beforeEach(() => {
  // Fake timers also freeze `Date.now()`. The function returned here is run by Vitest as cleanup
  // after each test, which gives the real clock back.
  vi.useFakeTimers({ now: NOW });
  return () => vi.useRealTimers();
});

/**
 * Passing an undefined state makes the reducer build its defaults; the action merely has to be one
 * that it leaves alone. The fixed installation time can be told apart from `NOW`, the default.
 */
const initial = (changes?: Partial<AppState>): AppState => ({
  ...appStateReducer(undefined, trimPersistedData()),
  firstInstallTime: 1,
  ...changes,
});

/**
 * The cast is enough because the selectors tested here get by with the `appState` slice.
 */
const stateWith = (changes: Partial<AppState>) => ({ appState: initial(changes) }) as RootState;

describe('an action changes', () => {
  // A row holds its name, the changes to the starting state, the action and the expected changes.
  // The result is compared with the whole state, so an action that also alters some other field
  // fails its row.
  it.each<[string, Partial<AppState>, StoreAction, Partial<AppState>]>([
    ['the keyboard when it opens', {}, changeKeyboardState(true, 300), { keyboardVisible: true, keyboardHeight: 300 }],
    [
      'only the visibility when the keyboard closes',
      { keyboardVisible: true },
      changeKeyboardState(false),
      { keyboardVisible: false },
    ],
    ['only the height of the keyboard', { keyboardVisible: true }, changeKeyboardState(undefined, 260), { keyboardHeight: 260 }],
    ['the network', {}, changeNetworkType('wifi', false), { networkType: 'wifi', isConnected: false }],
    ['the orientation', {}, changeOrientation('landscape'), { orientation: 'landscape' }],
    [
      'the time of leaving with every step',
      { currentAppState: 'inactive', lastBackgroundTime: 5 },
      { type: CHANGE_APP_STATE, nextState: 'background' },
      { currentAppState: 'background', lastBackgroundTime: NOW },
    ],
    [
      'the time of returning',
      { currentAppState: 'inactive' },
      { type: CHANGE_APP_STATE, nextState: 'active' },
      { currentAppState: 'active', lastActiveTime: NOW },
    ],
    ['the push token', { fcmToken: 'a' }, changeFcmToken('b'), { fcmToken: 'b', fcmTokenUpdateTime: NOW }],
    ['the terms', {}, { type: ACCEPT_TERM }, { termAccepted: true }],
    ['the number of launches', { appLaunchCount: 6 }, { type: RECORD_APP_LAUNCH }, { appLaunchCount: 7 }],
    ['the rating', {}, rateApp({ goodRating: true }), { goodRating: true, lastRatingTime: NOW }],
  ])('%s', (_, before, action, changes) => {
    const state = initial(before);
    expect(appStateReducer(state, action)).toEqual({ ...state, ...changes });
  });

  // These actions repeat what the state already holds: active, token `a`, a closed keyboard of
  // height 220, and a connected 3G network. The end of a session must not touch the accepted terms
  // or the launch count either.
  it.each<[string, StoreAction]>([
    ['the current state', { type: CHANGE_APP_STATE, nextState: 'active' }],
    ['the current token', changeFcmToken('a')],
    ['the current keyboard state', changeKeyboardState(false, 220)],
    ['the current network state', changeNetworkType('3g', true)],
    ['the end of a session', resetGlobal()],
  ])('nothing when it contains %s', (_, action) => {
    const state = initial({ fcmToken: 'a', termAccepted: true, appLaunchCount: 3 });
    // `toBe` compares identity. An equal copy would fail, since code that compares states by
    // reference would take it for a change.
    expect(appStateReducer(state, action)).toBe(state);
  });
});

it('is restored without temporary values of the last run', () => {
  const kept = {
    termAccepted: true,
    fcmToken: 'a',
    fcmTokenUpdateTime: 1,
    appLaunchCount: 7,
    lastRatingTime: 1,
    goodRating: true,
  };
  // The visible keyboard and the background state are not among the stored fields, so they must
  // come back as the defaults, closed and active.
  const state = initial({ ...kept, keyboardVisible: true, currentAppState: 'background' });
  expect(fromJs(toJs(state))).toEqual(initial(kept));
  // With nothing stored, the height is 0 instead of the reducer's 220, and the installation counts
  // from now.
  expect(fromJs({})).toMatchObject({ keyboardHeight: 0, firstInstallTime: NOW, termAccepted: false });
});

describe('asking for a rating', () => {
  // Every value lies just on the passing side of its limit: installed five days and 1 ms ago,
  // seven launches, last answer exactly one day ago. The rows below move one value at a time
  // across, which shows that exactly five days is still too early while exactly one day is enough.
  const due = { firstInstallTime: NOW - 5 * TIME_DAY - 1, appLaunchCount: 7, lastRatingTime: NOW - TIME_DAY };

  it.each<[string, Partial<AppState>, boolean]>([
    ['is due after enough time and launches', {}, true],
    ['waits until five days after the installation', { firstInstallTime: NOW - 5 * TIME_DAY }, false],
    ['waits for the seventh launch', { appLaunchCount: 6 }, false],
    ['waits a day after the last answer', { lastRatingTime: NOW - TIME_DAY + 1 }, false],
    ['stops after a good one', { goodRating: true }, false],
  ])('%s', (_, changes, isDue) => expect(shouldRateApp(stateWith({ ...due, ...changes }))).toBe(isDue));
});

// At age 0 the token is neither valid nor expired: the two selectors are not opposites at the
// exact limit. One millisecond earlier it is still valid, one later it is expired.
it.each([
  { age: -1, valid: 'a', isExpired: false },
  { age: 0, valid: null, isExpired: false },
  { age: 1, valid: null, isExpired: true },
])('a push token $age ms after its expiry: valid $valid, expired $isExpired', ({ age, valid, isExpired }) => {
  const state = stateWith({ fcmToken: 'a', fcmTokenUpdateTime: NOW - FCM_TOKEN_EXPIRE_TIME - age });
  expect(selectValidFcmToken(state)).toBe(valid);
  expect(isFcmTokenExpired(state)).toBe(isExpired);
});
