import { auth } from 'platform/auth';
import { alert } from 'platform/dialogs';
import { logEvent } from 'platform/events';
import { onConnection } from 'platform/network';
import { push } from 'platform/push';
import type { Subscription } from 'platform/subscription';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { EVENT_LOG_INVALID_TOKEN, EVENT_LOG_NO_FIREBASE_USER } from 'zelto-app-base/model/analytics';
import { startLogin } from 'zelto-app-base/login/openers';
import { fillLoginForm, fillVerifiedNumber } from 'zelto-app-base/login/operations';
import { COMMENT_FEED_POLICY_REVISION, POST_FEED_POLICY_REVISION } from 'zelto-app-base/model/appConstants';
import { TIME_MIN, TIME_SEC } from 'zelto-app-base/model/domain';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { getNumberOfNotifications } from 'zelto-app-base/notifications/operations';
import { phoneBook } from 'zelto-app-base/people/phoneBook/feature';
import { regFirebaseCloudMessaging } from 'zelto-app-base/push/token';
import type { AccessToken, ApiContext } from 'zelto-app-base/service-client/request';
import { changeCommentFeedPolicyRevision, changePostFeedPolicyRevision } from 'zelto-app-base/settings/state';
import { openErrorScreen, openHomeScreen, openTermScreen } from 'zelto-app-base/shell/rootScreens';
import { isTermAccepted } from 'zelto-app-base/shell/selectors';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import type { Dispatch, ThunkAction } from 'zelto-app-base/store/types';
import { alertStrings } from 'zelto-app-base/strings/app';
import { commonLabels } from 'zelto-app-base/strings/common';
import { changeTutorialState, TUT_CHAT_SWIPE_ROOM, TUT_ROOM_WARNING, TUT_SWIPE_CARD } from 'zelto-app-base/tutorials/state';
import { isStaging } from 'zelto-app-base/updater/selectors';
import { loadAccountLists } from './feature';
import { getAccountInfo, loginAnonymous, loginByPhone, type SignInResult } from './operations';
import { isLogin, selectAccountPhoneNumber, selectToken } from './selectors';

const ignore = () => undefined;

const LONGEST_WAIT = TIME_MIN;
const GUIDES_OF_NEW_USERS = [TUT_SWIPE_CARD, TUT_CHAT_SWIPE_ROOM, TUT_ROOM_WARNING];

interface Resting {
  name: 'resting';
}

interface Running {
  name: 'running';
}

interface Waiting {
  name: 'waiting';
  timer: ReturnType<typeof setTimeout>;
  connection: Subscription;
}

/** State of the silent sign-in. Only one attempt runs at a time; refused tokens are replaced by it. */
let status: Resting | Running | Waiting = { name: 'resting' };

function changeStatus(next: typeof status): void {
  if (status.name === 'waiting') {
    clearTimeout(status.timer);
    status.connection.remove();
  }
  status = next;
}

/** Ends an attempt, unless another one has begun. */
function endAttempt(attempt: Running): void {
  if (status === attempt) changeStatus({ name: 'resting' });
}

let failures = 0;
let lastFailure = 0;

/** Counts failures in a row. The count starts over after a time longer than any pause between attempts. */
function countFailure(): number {
  const now = Date.now();
  failures = now - lastFailure < 2 * LONGEST_WAIT ? failures + 1 : 1;
  lastFailure = now;
  return failures;
}

/** Tries again after a pause that grows with each failure, or as soon as the phone is connected again. */
function retryLater(dispatch: Dispatch, failuresInRow: number): void {
  if (status.name === 'running') return;
  const retry = () => void dispatch(bootstrapFirebaseLogin(1));
  changeStatus({
    name: 'waiting',
    timer: setTimeout(retry, Math.min(2 ** failuresInRow * TIME_SEC, LONGEST_WAIT)),
    connection: onConnection(({ connected }) => connected && retry()),
  });
}

/** Loads what a signed-in user needs. They already know the guides and rules. */
const receiveUser: ThunkAction<void> = (dispatch) => {
  flushReduxStore();
  void dispatch(regFirebaseCloudMessaging());
  void dispatch(getNumberOfNotifications());
  void dispatch(phoneBook('syncContacts')(false));
  void dispatch(loadAccountLists());
  for (const guide of GUIDES_OF_NEW_USERS) dispatch(changeTutorialState(guide, true));
  dispatch(changePostFeedPolicyRevision(POST_FEED_POLICY_REVISION));
  dispatch(changeCommentFeedPolicyRevision(COMMENT_FEED_POLICY_REVISION));
};

/** Opens a session without asking the user: with their verified phone number, or else as a guest. */
export function bootstrapFirebaseLogin(retries = 0): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    if (status.name === 'running') return;
    const attempt: Running = { name: 'running' };
    changeStatus(attempt);
    let isGuest = true;
    let result: SignInResult | undefined;
    try {
      const user = (await auth.currentUser()) ?? (await auth.signInAnonymously());
      const idToken = await user.getIdToken();
      isGuest = user.isAnonymous || !user.phoneNumber;
      if (idToken && !isLogin(getState())) {
        result = await dispatch(isGuest ? loginAnonymous(idToken) : loginByPhone(idToken));
      }
    } catch {
      logEvent(EVENT_LOG_NO_FIREBASE_USER);
      result = 'failed';
    }
    endAttempt(attempt);

    if (result === 'signedIn') {
      void dispatch(loadPosts({ refreshed: true }));
      if (isGuest) await dispatch(getAccountInfo());
      else dispatch(receiveUser);
    } else if (result === 'refused' && !isGuest) {
      await auth.signOut().catch(ignore);
      if (retries > 0) await dispatch(bootstrapFirebaseLogin(retries - 1));
      else retryLater(dispatch, countFailure());
    } else if (result && !isLogin(getState())) {
      dispatch(openErrorScreen());
      retryLater(dispatch, countFailure());
    }

    // the service may already have refused the new token
    if (isLogin(getState()) || (result === 'signedIn' && selectToken(getState()))) {
      // replaces the error screen, if it was shown; otherwise this root is already open
      dispatch(isTermAccepted(getState()) ? openHomeScreen() : openTermScreen());
    }
  };
}

/**
 * Handles a refused access token. Asks a signed-in user to sign in again; a guest gets a new session without a
 * question.
 */
export function onTokenInvalid(context: ApiContext | undefined, token: AccessToken, path: string, serviceMessage: string): void {
  if (!context || status.name === 'running') return;
  const { dispatch, getState } = context;
  const state = getState();
  if (!token || token !== selectToken(state)) return;

  dispatch(resetGlobal());
  // store the user's unsent texts, in case the page is closed
  flushReduxStore();
  if (!isLogin(state)) {
    const failuresInRow = countFailure();
    if (failuresInRow === 1) {
      void dispatch(bootstrapFirebaseLogin());
    } else {
      // the service refuses the tokens that it has just issued
      dispatch(openErrorScreen());
      retryLater(dispatch, failuresInRow);
    }
    return;
  }

  void push.removeDelivered().catch(ignore);
  void push.setBadge(0).catch(ignore);

  const phoneNumber = selectAccountPhoneNumber(state);
  // the account data may not have been loaded since the user signed in
  const filling = dispatch(phoneNumber ? fillLoginForm(phoneNumber) : fillVerifiedNumber());
  const signInAgain = async () => {
    // the user may tap before a slow connection has finished this
    await filling;
    dispatch(startLogin());
  };
  setTimeout(() => {
    const { title, message } = alertStrings.invalidToken;
    alert({
      title,
      message: isStaging(state) ? `path: ${path} Message: ${serviceMessage}` : message,
      buttons: [{ text: commonLabels.relogin, onPress: () => void signInAgain() }],
    });
  }, TIME_SEC);
  logEvent(EVENT_LOG_INVALID_TOKEN, { source: path || 'unknown' });
}
