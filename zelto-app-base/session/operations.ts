import * as people from 'zelto-app-base/service-client/people';
import { ApiError, isRefusal } from 'zelto-app-base/service-client/request';
import * as service from 'zelto-app-base/service-client/session';
import { getSettings } from 'zelto-app-base/settings/operations';
import type { Operation } from 'zelto-app-base/store/types';
import { inSession } from './inSession';
import { isLogin, selectToken } from './selectors';
import { openSession, updateProfile } from './state';

type AuthResult = service.AuthResult;
type Answer = AuthResult | ApiError | null | undefined;

const opensSession = (answer: Answer): answer is AuthResult =>
  Boolean(answer && 'token' in answer && answer.token && answer.userId);

/** Loads the account data from the service. Resolves to undefined if that failed or the session has changed meanwhile. */
export function getAccountInfo(): Operation<people.AccountInfo> {
  return inSession(({ token, dispatch, load }) =>
    load(people.getAccountInfo(token), (account) => {
      // clear fields that the service no longer sends, for example a removed role
      const unsaid = { anonymous: undefined, permissions: undefined, phoneNumber: undefined, role: undefined };
      dispatch(updateProfile({ ...unsaid, ...account }));
      if (!account.anonymous) void dispatch(getSettings());
    }),
  );
}

/** After `failed`, the service may accept the same sign-in later. */
export type SignInResult = 'signedIn' | 'refused' | 'failed';

const explainFailure = (answer: Answer): SignInResult =>
  answer instanceof ApiError && !isRefusal(answer) ? 'failed' : 'refused';

/** Opens a guest session. Resolves to undefined if someone has signed in meanwhile. */
export function loginAnonymous(idToken: string): Operation<SignInResult> {
  return async (dispatch, getState) => {
    const token = selectToken(getState());
    const answer = await service.loginAnonymous(idToken).catch((failure: ApiError) => failure);
    if (isLogin(getState()) && selectToken(getState()) !== token) return undefined;
    if (!opensSession(answer)) return explainFailure(answer);
    dispatch(openSession(answer, true));
    return 'signedIn';
  };
}

interface PhoneLogin {
  answer: Promise<Answer>;
  /** The sign-in that was started after this one. */
  next?: PhoneLogin;
}

let latestLogin: PhoneLogin | undefined;

/** Whether a later sign-in has succeeded. If several run at the same time, the last successful one counts. */
async function isSurpassed({ next }: PhoneLogin): Promise<boolean> {
  return next !== undefined && (opensSession(await next.answer) || isSurpassed(next));
}

/**
 * Signs in with a verified phone number and loads the account data. Resolves to undefined if they didn't arrive, or if a
 * later sign-in counts instead.
 */
export function loginByPhone(idToken: string): Operation<SignInResult> {
  return async (dispatch, getState) => {
    const login: PhoneLogin = {
      answer: service.loginByPhone(selectToken(getState()), { idToken }).catch((failure: ApiError) => failure),
    };
    if (latestLogin) latestLogin.next = login;
    latestLogin = login;
    const answer = await login.answer;
    // a refused token starts a silent sign-in; report a failure only if that fails too
    if (await isSurpassed(login)) return undefined;
    if (!opensSession(answer)) return explainFailure(answer);
    dispatch(openSession(answer, false));
    return (await dispatch(getAccountInfo())) && 'signedIn';
  };
}
