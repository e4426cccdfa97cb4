import { auth } from 'platform/auth';
import { alert } from 'platform/dialogs';
import { logEvent } from 'platform/events';
import { parse } from 'platform/phoneNumbers';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { FORM_LOGIN, getForm } from 'zelto-app-base/forms/selectors';
import { changeValues } from 'zelto-app-base/forms/state';
import { EVENT_LOG_SMS_AUTH_OK } from 'zelto-app-base/model/analytics';
import { __NEW_USER__ } from 'zelto-app-base/model/testFlags';
import { getNumberOfNotifications } from 'zelto-app-base/notifications/operations';
import { setupNewUser } from 'zelto-app-base/people/firstSteps/openers';
import { phoneBook } from 'zelto-app-base/people/phoneBook/feature';
import { addNotificationToken, regFirebaseCloudMessaging } from 'zelto-app-base/push/token';
import { loadAccountLists } from 'zelto-app-base/session/feature';
import { loginByPhone, type SignInResult } from 'zelto-app-base/session/operations';
import { selectAuthenState } from 'zelto-app-base/session/selectors';
import { selectLanguage } from 'zelto-app-base/settings/selectors';
import { getAppBaseConfigs } from 'zelto-app-base/shell/configuration';
import { openHomeScreen } from 'zelto-app-base/shell/rootScreens';
import { selectValidFcmToken } from 'zelto-app-base/shell/selectors';
import { flushReduxStore } from 'zelto-app-base/store/persistence';
import type { Operation, ThunkAction } from 'zelto-app-base/store/types';
import { commonErrors, commonLabels } from 'zelto-app-base/strings/common';

/** Fills the sign-in form with a known number. */
export function fillLoginForm(accountNumber: string): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const number = await parse(accountNumber).catch(() => undefined);
    if (!number) return;
    const { callingCode, nationalNumber } = number;
    dispatch(changeValues(FORM_LOGIN, { countryCode: `+${callingCode}`, phoneNumber: nationalNumber }));
  };
}

/** Fills the sign-in form with the last verified number, so that the user doesn't have to type it again. */
export function fillVerifiedNumber(): ThunkAction<Promise<void>> {
  return async (dispatch) => {
    const user = await auth.currentUser().catch(() => undefined);
    if (user?.phoneNumber) await dispatch(fillLoginForm(user.phoneNumber));
  };
}

/** Resolves when signing in has ended, successfully or not. */
type Login = (onSuccess?: () => void, onErrorClose?: () => void) => ThunkAction<Promise<void>>;

/** Resolves to undefined if the user has closed the form. */
function verifyNumber(): Operation<SignInResult> {
  return async (dispatch, getState) => {
    const { countryCode, phoneNumber = '' } = getForm(FORM_LOGIN, getState);
    const form = {
      phoneNumber: `${countryCode || getAppBaseConfigs().countryCode || '+84'}${phoneNumber}`,
      languageCode: selectLanguage(getState()),
    };
    let idToken: string | undefined;
    try {
      await auth.signInWithPhoneNumber(form, ({ token }) => (idToken = token));
    } catch {
      return 'failed';
    }
    if (!idToken) return undefined;
    logEvent(EVENT_LOG_SMS_AUTH_OK);
    return dispatch(loginByPhone(idToken));
  };
}

/** Verifies the phone number and signs in with it. Closing the form changes nothing. */
export const loginByFirebase: Login = (onSuccess, onErrorClose) => async (dispatch, getState) => {
  dispatch(changeValues(FORM_LOGIN, { sendingCode: true }));
  const result = await dispatch(verifyNumber());
  dispatch(changeValues(FORM_LOGIN, { sendingCode: false }));
  if (!result) return;
  if (result !== 'signedIn') {
    void dispatch(fillVerifiedNumber());
    const { error, close } = commonLabels;
    alert({ title: error, message: commonErrors.loginFail, buttons: [{ text: close, onPress: onErrorClose }] });
    return;
  }
  flushReduxStore();
  // a message that signing in is not possible may be on screen instead
  dispatch(openHomeScreen());
  const pushToken = selectValidFcmToken(getState());
  void dispatch(pushToken ? addNotificationToken(pushToken) : regFirebaseCloudMessaging());
  void dispatch(getNumberOfNotifications());
  // the feed was loaded for a guest, without the user's friends
  void dispatch(loadPosts({ refreshed: true }));
  dispatch(changeValues(FORM_LOGIN, { useAccountKit: true }));
  onSuccess?.();
  void dispatch(phoneBook('syncContacts')(false));
  void dispatch(loadAccountLists());
  if (selectAuthenState(getState())?.newUser || __NEW_USER__) dispatch(setupNewUser());
};

/** Does nothing. Replaces the other function once the user has signed in, so that a late prompt doesn't ask again. */
export const loginByAccountKit: Login = () => async () => undefined;
