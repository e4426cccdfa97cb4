/*
 * Keeps the state of the phone and the app in a reducer, and converts it for storage and back.
 * Action creators describe a change, and the reducer returns the same object where an action
 * brings nothing new, so comparisons by reference stay cheap. `toJs` picks the fields that outlive
 * the process; `fromJs` lays them over fresh defaults. Anything not picked, such as the connection
 * or the lifecycle state, therefore starts anew with each run.
 */
import { mapValues, pick } from 'es-toolkit';
import { currentTime } from 'platform/clock';
import { APP_STATE_ACTIVE, NETWORK_STATE_3G, type NetworkType } from 'zelto-app-base/model/appConstants';
import { change } from 'zelto-app-base/model/change';
import { LOGIN_OK } from 'zelto-app-base/session/state';
import type { StoreAction } from 'zelto-app-base/store/types';

export type Orientation = 'portrait' | 'landscape';
export type LifecycleState = 'active' | 'inactive' | 'background';

/** State of the phone and of the app itself. Times are in milliseconds; 0 means never. */
export interface AppState {
  /** The user who signed in last, also after the session has ended. The data in the store is theirs. */
  ownerId?: string;
  orientation: Orientation;
  /** The height when the keyboard was last open. */
  keyboardHeight: number;
  keyboardVisible: boolean;
  networkType: NetworkType;
  isConnected: boolean;
  /**
   * Stamped on the change to active; returning to the state it already has does not renew it.
   */
  lastActiveTime: number;
  /** When the app was last hidden or covered, by the phone's clock. */
  lastBackgroundTime: number;
  currentAppState: LifecycleState;
  /** Push token of this phone. */
  fcmToken?: string;
  /** When the push token last changed. */
  fcmTokenUpdateTime: number;
  termAccepted: boolean;
  /**
   * Set when a state is first created and then carried along in storage. If the stored data lacks
   * it, the installation counts from that start.
   */
  firstInstallTime: number;
  appLaunchCount: number;
  /** When the user last answered the rating prompt. */
  lastRatingTime: number;
  /**
   * Overwritten by each answer, so it reflects the latest one and not whether there ever was a
   * good one.
   */
  goodRating: boolean;
  /**
   * Whatever was passed last to `performExperimentAction`. It isn't stored, so it is null again
   * after a restart.
   */
  experimentValue: unknown;
}

export const CHANGE_KEYBOARD_STATE = 'APP_ACTION/CHANGE_KEYBOARD_STATE';
export const CHANGE_NETWORK_TYPE = 'APP_ACTION/CHANGE_NETWORK_TYPE';
export const CHANGE_ORIENTATION = 'APP_ACTION/CHANGE_ORIENTATION';
export const CHANGE_APP_STATE = 'APP_ACTION/CHANGE_APP_STATE';
export const CHANGE_FCM_TOKEN = 'APP_ACTION/CHANGE_FCM_TOKEN';
export const ACCEPT_TERM = 'APP_ACTION/ACCEPT_TERM';
export const RECORD_APP_LAUNCH = 'APP_ACTION/RECORD_APP_LAUNCH';
export const RATE_APP = 'APP_ACTION/RATE_APP';
export const EXPERIMENT_ACTION = 'APP_ACTION/EXPERIMENT_ACTION';

export type AppAction =
  | { type: typeof CHANGE_KEYBOARD_STATE; visible?: boolean; keyboardHeight?: number }
  | { type: typeof CHANGE_NETWORK_TYPE; networkType?: NetworkType; isConnected?: boolean }
  | { type: typeof CHANGE_ORIENTATION; orientation: Orientation }
  | { type: typeof CHANGE_APP_STATE; nextState: LifecycleState }
  | { type: typeof CHANGE_FCM_TOKEN; fcmToken: string }
  | { type: typeof ACCEPT_TERM }
  | { type: typeof RECORD_APP_LAUNCH }
  | { type: typeof RATE_APP; goodRating: boolean }
  | { type: typeof EXPERIMENT_ACTION; value: unknown };

/** Undefined values stay unchanged. */
export function changeKeyboardState(visible?: boolean, keyboardHeight?: number): AppAction {
  return { type: CHANGE_KEYBOARD_STATE, visible, keyboardHeight };
}

export function changeNetworkType(networkType: NetworkType, isConnected: boolean): AppAction {
  return { type: CHANGE_NETWORK_TYPE, networkType, isConnected };
}

export function changeOrientation(orientation: Orientation): AppAction {
  return { type: CHANGE_ORIENTATION, orientation };
}

export function changeFcmToken(fcmToken: string): AppAction {
  return { type: CHANGE_FCM_TOKEN, fcmToken };
}

export function rateApp({ goodRating }: { goodRating: boolean }): AppAction {
  return { type: RATE_APP, goodRating };
}

export function performExperimentAction(value: unknown): AppAction {
  return { type: EXPERIMENT_ACTION, value };
}

/**
 * A function rather than a constant, so that the installation time is read when a state is needed
 * and not when the module loads.
 */
const createInitialState = (): AppState => ({
  orientation: 'portrait',
  keyboardHeight: 220,
  keyboardVisible: false,
  networkType: NETWORK_STATE_3G,
  isConnected: true,
  lastActiveTime: 0,
  lastBackgroundTime: 0,
  currentAppState: APP_STATE_ACTIVE,
  fcmTokenUpdateTime: 0,
  termAccepted: false,
  firstInstallTime: currentTime(),
  appLaunchCount: 0,
  lastRatingTime: 0,
  goodRating: false,
  experimentValue: null,
});

/**
 * A repeated report of the same lifecycle state returns early. Without that check it would move
 * the time of the last change forward.
 */
function changeLifecycleState(state: AppState, currentAppState: LifecycleState): AppState {
  if (currentAppState === state.currentAppState) return state;
  // Inactive counts as leaving too. Going from active through inactive to background stamps
  // `lastBackgroundTime` twice, and the second step wins.
  const time = currentAppState === APP_STATE_ACTIVE ? 'lastActiveTime' : 'lastBackgroundTime';
  return { ...state, currentAppState, [time]: Date.now() };
}

/**
 * The default is evaluated only for an undefined state, so a restored state is never mixed with
 * defaults here; `fromJs` has done that already.
 */
export function appStateReducer(state = createInitialState(), action: StoreAction): AppState {
  switch (action.type) {
    case CHANGE_KEYBOARD_STATE:
      // `??` lets false through, so closing the keyboard works. `||` ignores a height of 0 as well
      // as a missing one: after opening with 300, `changeKeyboardState(false)` hides the keyboard
      // and keeps 300 as the last known height.
      return change(state, {
        keyboardVisible: action.visible ?? state.keyboardVisible,
        keyboardHeight: action.keyboardHeight || state.keyboardHeight,
      });
    case CHANGE_NETWORK_TYPE:
      // Here too false is a real value for the connection and must not fall back to the old one,
      // whereas an empty network type does.
      return change(state, {
        networkType: action.networkType || state.networkType,
        isConnected: action.isConnected ?? state.isConnected,
      });
    case CHANGE_ORIENTATION:
      return change(state, { orientation: action.orientation });
    case CHANGE_APP_STATE:
      return changeLifecycleState(state, action.nextState);
    case CHANGE_FCM_TOKEN: {
      const { fcmToken } = action;
      // The same token must not renew the update time, because the token's expiry is counted from
      // it.
      return fcmToken === state.fcmToken ? state : { ...state, fcmToken, fcmTokenUpdateTime: currentTime() };
    }
    case LOGIN_OK:
      // An anonymous login, or one without a token or user ID, leaves the previous owner in place,
      // because the data in the store is still that user's.
      return action.token && action.userId && !action.anonymous ? change(state, { ownerId: action.userId }) : state;
    case ACCEPT_TERM:
      return change(state, { termAccepted: true });
    case RECORD_APP_LAUNCH:
      return { ...state, appLaunchCount: state.appLaunchCount + 1 };
    case RATE_APP:
      // The time is renewed after a bad answer too, which starts the wait before the next prompt
      // again.
      return { ...state, lastRatingTime: currentTime(), goodRating: action.goodRating };
    case EXPERIMENT_ACTION:
      return { ...state, experimentValue: action.value };
    default:
      return state;
  }
}

/**
 * A new field of `AppState` is lost on restart unless it is added to this list.
 */
export const toJs = (state: AppState) =>
  pick(state, [
    'ownerId',
    'lastActiveTime',
    'lastBackgroundTime',
    'keyboardHeight',
    'termAccepted',
    'firstInstallTime',
    'appLaunchCount',
    'fcmToken',
    'fcmTokenUpdateTime',
    'lastRatingTime',
    'goodRating',
  ]);

/** Times in the future were taken while the phone's clock was wrong. They would stay new until then. */
function limitTimes(stored: Partial<AppState>): Partial<AppState> {
  // `pick` copies just the keys that are present, so a field missing in storage stays missing here
  // and keeps its default in `fromJs`. The last active and background times are not limited.
  const times = pick(stored, ['firstInstallTime', 'fcmTokenUpdateTime', 'lastRatingTime']);
  // If the clock now shows 1500, a stored time of 2000 becomes 1500 and one of 1200 stays. The
  // default 0 applies to a key that is present but undefined.
  return mapValues(times, (time = 0) => Math.min(time, currentTime()));
}

/**
 * The order matters: later spreads win. Stored values replace the defaults, and the limited times
 * must come last to replace their unlimited versions. The height of 0 holds when none was stored.
 */
export const fromJs = (stored: Partial<AppState>): AppState => ({
  ...createInitialState(),
  keyboardHeight: 0,
  ...stored,
  ...limitTimes(stored),
});
