/*
 * Reads the app's own slice of the store and supplies a default when there is no state yet. The
 * push token and rating checks also depend on the clock, so their results can change without any
 * change in the store.
 */
import { currentTime } from 'platform/clock';
import { FCM_TOKEN_EXPIRE_TIME, NETWORK_STATE_3G, type NetworkType } from 'zelto-app-base/model/appConstants';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { __TEST_RATING_APP__ } from 'zelto-app-base/model/testFlags';
import { isBlank } from 'zelto-app-base/model/text';
import type { RootState } from 'zelto-app-base/store/types';
import type { Orientation } from './state';

/**
 * Only the whole state may be missing. Once it exists, its appState must exist too, or the
 * selectors throw.
 */
type State = RootState | null | undefined;

export const selectAppState = (state: State) => state?.appState ?? null;

/**
 * Without an update time, the age is counted from 0, so the token looks very old.
 */
const ageOfFcmToken = (state: State) => currentTime() - (state?.appState.fcmTokenUpdateTime ?? 0);

/**
 * A blank token is missing, not expired, and gives false.
 */
export const isFcmTokenExpired = (state: State): boolean =>
  !isBlank(state?.appState.fcmToken) && ageOfFcmToken(state) > FCM_TOKEN_EXPIRE_TIME;

export const selectValidFcmToken = (state: State): string | null =>
  ageOfFcmToken(state) < FCM_TOKEN_EXPIRE_TIME ? (state?.appState.fcmToken ?? null) : null;

const DAYS_BEFORE_RATING = 5;
const LAUNCHES_BEFORE_RATING = 7;

/** Whether to ask for a rating. Stops after a good one; otherwise asks again after a day. */
export function shouldRateApp(state: State): boolean {
  if (!state) return false;
  if (__TEST_RATING_APP__) return true;
  const { goodRating, firstInstallTime, appLaunchCount, lastRatingTime } = state.appState;
  const now = currentTime();
  // For example, 6 days after the install and with 7 launches, the answer is no 20 hours after the
  // last request and yes after 24. Exactly 5 days since the install aren't enough, but exactly 7
  // launches are.
  return (
    !goodRating &&
    now - firstInstallTime > DAYS_BEFORE_RATING * TIME_DAY &&
    appLaunchCount >= LAUNCHES_BEFORE_RATING &&
    now - lastRatingTime >= TIME_DAY
  );
}

/**
 * Uses || so that an empty value also falls back to 3G, not just a missing one.
 */
export const selectNetworkType = (state: State): NetworkType => state?.appState.networkType || NETWORK_STATE_3G;
export const isKeyboardVisible = (state: State): boolean => state?.appState.keyboardVisible ?? false;
export const selectKeyboardHeight = (state: State): number => state?.appState.keyboardHeight ?? 0;
export const selectAppLaunchCount = (state: State): number => state?.appState.appLaunchCount ?? 0;
export const selectInstalledTime = (state: State): number => state?.appState.firstInstallTime ?? 0;
export const selectLastBackgroundTime = (state: State): number => state?.appState.lastBackgroundTime ?? 0;
export const selectLastActiveTime = (state: State): number => state?.appState.lastActiveTime ?? 0;
export const selectCurrentAppState = (state: State) => state?.appState.currentAppState ?? null;
export const isTermAccepted = (state: State): boolean => state?.appState.termAccepted ?? false;
export const selectAppOrientation = (state: State): Orientation => state?.appState.orientation ?? 'portrait';
export const selectExperimentValue = (state: State): unknown => state?.appState.experimentValue ?? null;
