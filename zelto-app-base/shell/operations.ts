/*
 * Leads the app through its life: the start, the first screen, and the changes between active,
 * inactive and background. `onAppStart` prepares the session and opens a screen before it loads
 * what can wait. Later changes arrive at `changeAppState`, which compares them with the state in
 * the store and passes them to `comeToFront` or `goToBackground`. A start in front and a return
 * share `onBecomeActive`, so permissions, notifications and presence are handled alike. `closing`
 * is shared module state that connects leaving with the next return.
 */
import { runOperation } from 'common-components/registries';
import { auth } from 'platform/auth';
import { currentTime } from 'platform/clock';
import { nextPaint } from 'platform/layout';
import { push } from 'platform/push';
import { appState } from 'platform/system';
import { getLocation } from 'zelto-app-base/airQuality/operations';
import { autoRefreshCameraRoll, watchCameraRoll } from 'zelto-app-base/cameraRoll/operations';
import { cleanUpImages } from 'zelto-app-base/media/cacheFolders';
import { cleanUp } from 'zelto-app-base/media/operations';
import {
  APP_STATE_ACTIVE,
  APP_STATE_BACKGROUND,
  APP_STATE_INACTIVE,
  BACKGROUND_TIME_TO_CLOSE_CHATCAM,
  NOTIFICATION_AUTO_TURN_ON,
} from 'zelto-app-base/model/appConstants';
import { __TEST_ACCOUNT_IDS__, setLogEnable } from 'zelto-app-base/model/testFlags';
import { currentScreenDidAppear, currentScreenDidDisappear, getCurrentScreenProps } from 'zelto-app-base/navigation/BaseScreen';
import { appearRoute } from 'zelto-app-base/navigation/routeTracker';
import { people } from 'zelto-app-base/people/feature';
import { phoneBook } from 'zelto-app-base/people/phoneBook/feature';
import {
  checkAndroidAutoStart,
  requestNotificationPermissionIfNeccessary,
  requestPermission,
  updatePermissions,
} from 'zelto-app-base/permissions/operations';
import { PERMISSION_AUTHORIZED, PermissionTypes } from 'zelto-app-base/permissions/state';
import { followPublishing } from 'zelto-app-base/posts/unpublished';
import { setApiConfig } from 'zelto-app-base/service-client/request';
import { bootstrapFirebaseLogin, onTokenInvalid } from 'zelto-app-base/session/bootstrap';
import { getAccountInfo } from 'zelto-app-base/session/operations';
import { isLogin, selectUserId } from 'zelto-app-base/session/selectors';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { isStaging } from 'zelto-app-base/updater/selectors';
import { changeStaging } from 'zelto-app-base/updater/state';
import { feature } from './features';
import { endPresence, startPresence } from './presence';
import { launchRefresh, refreshAfterAbsence } from './refresh';
import { openHomeScreen, openTermScreen } from './rootScreens';
import { isTermAccepted, selectCurrentAppState, selectInstalledTime, selectLastBackgroundTime } from './selectors';
import { ACCEPT_TERM, CHANGE_APP_STATE, type LifecycleState } from './state';
import { updateScripts } from './updates';

const publishQuickActions = feature(() => import('./quickActions'))('publishQuickActions');
const scheduleEngagementReminder = feature(() => import('./engagement'))('scheduleEngagementReminder');
const reminders = feature(() => import('zelto-app-base/reminders/operations'));

const ignore = () => undefined;

export function acceptTerm(): ThunkAction<void> {
  return (dispatch) => {
    dispatch(openHomeScreen());
    dispatch({ type: ACCEPT_TERM });
    // Flushed after the acceptance was dispatched, so that the saved state contains it.
    flushReduxStore();
  };
}

/** Staging depends on the account, but stays on once it was turned on. */
const decideStaging: ThunkAction<void> = (dispatch, getState) => {
  const userId = selectUserId(getState());
  if (userId && !isStaging(getState())) dispatch(changeStaging(__TEST_ACCOUNT_IDS__.includes(userId)));
  setLogEnable(isStaging(getState()));
};

/** A user with a verified phone number has already accepted the terms, possibly on another phone. */
async function hasVerifiedNumber(): Promise<boolean> {
  // If the user can't be read, the number counts as unverified and the terms are shown.
  const user = await auth.currentUser().catch(ignore);
  return Boolean(user && !user.isAnonymous && user.phoneNumber);
}

const openFirstScreen: ThunkAction<Promise<void>> = async (dispatch, getState) => {
  const isSignedIn = isLogin(getState());
  // The phone number is looked up only if the terms aren't accepted and nobody is signed in.
  if (!isTermAccepted(getState()) && (isSignedIn || (await hasVerifiedNumber()))) dispatch(acceptTerm());
  // Not awaited, so that the first screen doesn't wait for the server.
  void dispatch(isSignedIn ? getAccountInfo() : bootstrapFirebaseLogin(1));
  // Read again, because `acceptTerm` may just have changed it.
  dispatch(isTermAccepted(getState()) ? openHomeScreen() : openTermScreen());
};

/** Opens the first screen after the state was restored, and loads what has changed since. */
export function onAppStart(): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    // the app may have been started in the background
    dispatch({ type: CHANGE_APP_STATE, nextState: appState() });
    dispatch(decideStaging);
    dispatch(followPublishing);
    // Set before the requests that the steps below start, so that an invalid token can be handled
    // in them.
    setApiConfig({ onTokenInvalid, ctx: { dispatch, getState } });
    await dispatch(updateScripts());
    await dispatch(openFirstScreen);
    // the rest would delay the first frame
    await nextPaint();
    dispatch(watchCameraRoll());
    void dispatch(launchRefresh());
    // After a start in the background, `onBecomeActive` waits until the user opens the app and
    // `changeAppState` reaches it through `comeToFront`.
    if (appState() !== APP_STATE_ACTIVE) return;
    dispatch(autoRefreshCameraRoll());
    dispatch(onBecomeActive());
  };
}

/** Reads the phone's permissions again, and loads what depends on them. */
const remindPermissions: ThunkAction<Promise<void>> = async (dispatch, getState) => {
  const statuses = await dispatch(updatePermissions());
  if (statuses && isLogin(getState())) {
    void dispatch(reminders('remindOfPermissions')(statuses));
    const isShared = statuses.contacts === PERMISSION_AUTHORIZED;
    void dispatch(isShared ? phoneBook('syncContacts')() : people('getFriends')());
  }
  // Outside the login check, so guests get their location too.
  if (statuses?.location === PERMISSION_AUTHORIZED) void dispatch(getLocation({ force: false }));
};

/** Removes the phone's notifications, because their content is now visible in the app. */
async function clearNotifications(): Promise<void> {
  void push.removeDelivered().catch(ignore);
  // A failed read gives an empty list, so nothing is cancelled. The list includes the reminder
  // that was scheduled when the app was left.
  const scheduled = await push.scheduled().catch(() => []);
  for (const { notificationId } of scheduled) void push.cancel(notificationId).catch(ignore);
}

function onBecomeActive(): ThunkAction<void> {
  return (dispatch, getState) => {
    const state = getState();
    void dispatch(remindPermissions);
    if (isLogin(state) && currentTime() - selectInstalledTime(state) >= NOTIFICATION_AUTO_TURN_ON) {
      void dispatch(requestNotificationPermissionIfNeccessary());
    }
    void clearNotifications();
    // Also runs after the app was just inactive, without `endPresence` in between, so it must cope
    // with presence that is already running.
    dispatch(startPresence());
  };
}

/** Timer that closes players and cameras some time after the app was hidden. */
let closing: { timer: ReturnType<typeof setTimeout>; dueTime: number } | undefined;

function closeUnwatched(): void {
  // Cleared first, so that the next `settleClosing` doesn't close a second time.
  closing = undefined;
  runOperation('closeOwnCamAndOverlays');
  runOperation('dismissPlayInPlay');
}

/** Phones stop the timers of a suspended page, so an overdue closing is done now. */
function settleClosing(): void {
  // With a delay of 20 seconds, an app hidden at 12:00:00 is due at 12:00:20. A return at 12:00:10
  // just drops the timer; a return at 12:00:30 after a suspension closes now. Without a pending
  // closing nothing happens.
  clearTimeout(closing?.timer);
  if (closing && Date.now() >= closing.dueTime) closeUnwatched();
  closing = undefined;
}

function comeToFront(absence: number): ThunkAction<void> {
  return (dispatch) => {
    settleClosing();
    dispatch(refreshAfterAbsence(absence));
    dispatch(onBecomeActive());
    const { componentId, componentName } = getCurrentScreenProps();
    if (componentId && componentName) appearRoute(componentId, componentName);
    // May run without a `currentScreenDidDisappear` before it, because an app that was only
    // inactive didn't get one.
    currentScreenDidAppear();
    void dispatch(checkAndroidAutoStart());
    void dispatch(publishQuickActions());
  };
}

function goToBackground(time: number): ThunkAction<void> {
  return (dispatch) => {
    currentScreenDidDisappear();
    // Settles an earlier closing first, for example after background, inactive and background
    // again; otherwise its timer could no longer be cancelled.
    settleClosing();
    closing = {
      timer: setTimeout(closeUnwatched, BACKGROUND_TIME_TO_CLOSE_CHATCAM),
      dueTime: time + BACKGROUND_TIME_TO_CLOSE_CHATCAM,
    };
    void cleanUpImages();
    dispatch(cleanUp());
    // If the module can't be loaded, `ignore` swallows the failure and the links stay as they are.
    void import('zelto-app-base/links/operations').then(({ cleanUp: cleanUpLinks }) => dispatch(cleanUpLinks()), ignore);
    dispatch(endPresence());
    void push.setBadge(0).catch(ignore);
    void dispatch(scheduleEngagementReminder(time)).catch(ignore);
    void dispatch(publishQuickActions());
  };
}

/** Called when the app comes to the front, is covered or is hidden. */
export function changeAppState(nextState: LifecycleState): ThunkAction<void> {
  // Taken when the action is created, so the absence, the closing and the reminder count from one
  // moment.
  const time = Date.now();
  return (dispatch, getState) => {
    // This snapshot is from before the change. Redux state isn't altered in place, so the last
    // background time read from it below is still the old one.
    const state = getState();
    if (nextState === selectCurrentAppState(state)) return;
    dispatch({ type: CHANGE_APP_STATE, nextState });
    if (nextState === APP_STATE_ACTIVE) {
      // Hidden at 1,000,000 ms and back at 1,300,000 ms gives 300,000 ms, which is five minutes. A
      // stored time of 0 gives a very long absence.
      const absence = time - selectLastBackgroundTime(state);
      // the clock was set back meanwhile, so the absence may have been long
      dispatch(comeToFront(absence < 0 ? Infinity : absence));
    }
    // Being covered just removes the badge here; players, caches and presence are left alone until
    // the app is hidden.
    if (nextState === APP_STATE_INACTIVE) void push.setBadge(0).catch(ignore);
    if (nextState === APP_STATE_BACKGROUND) dispatch(goToBackground(time));
  };
}

/** `onDone` is called after any answer. */
export function requestSyncContactPermission(onDone?: () => void): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    await dispatch(requestPermission(PermissionTypes.contacts));
    // The answer isn't passed on, so a caller who needs it must look it up.
    onDone?.();
  };
}
