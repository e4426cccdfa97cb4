import * as people from 'zelto-app-base/service-client/people';
import { ApiError } from 'zelto-app-base/service-client/request';
import * as service from 'zelto-app-base/service-client/session';
import { getSettings } from 'zelto-app-base/settings/operations';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { isLogin, selectToken } from './selectors';
import { openSession, updateProfile } from './state';

type AccountInfo = people.AccountInfo;
type AuthResult = service.AuthResult;

const opensSession = (result: AuthResult | null | undefined): result is AuthResult =>
  Boolean(result?.token && result.userId);

/** Loads what the service says of the account. */
export function getAccountInfo(onDone?: (account: AccountInfo) => void): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const token = selectToken(getState());
    const account = token && (await people.getAccountInfo(token).catch(() => undefined));
    if (!account || selectToken(getState()) !== token) return;
    // What the service no longer says is over, a lost role for one.
    const unsaid = { anonymous: undefined, permissions: undefined, phoneNumber: undefined, role: undefined };
    dispatch(updateProfile({ ...unsaid, ...account }));
    if (!account.anonymous) void dispatch(getSettings());
    onDone?.(account);
  };
}

/** Opens a guest's session. Both callbacks stay silent when somebody has signed in meanwhile. */
export function loginAnonymous(
  idToken: string,
  onSuccess?: (result: AuthResult) => void,
  onFailure?: (failure: ApiError) => void,
): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const token = selectToken(getState());
    const result = await service.loginAnonymous(idToken).catch((failure: ApiError) => failure);
    if (isLogin(getState()) && selectToken(getState()) !== token) return;
    if (result instanceof ApiError || !opensSession(result)) {
      onFailure?.(result instanceof ApiError ? result : new ApiError({ message: 'The reply opens no session' }));
      return;
    }
    dispatch(openSession(result, true));
    onSuccess?.(result);
    await dispatch(getAccountInfo());
  };
}

interface PhoneLogin {
  result: Promise<AuthResult | null | undefined>;
  /** The one that was begun after it. */
  next?: PhoneLogin;
}

let latestLogin: PhoneLogin | undefined;

/** Of sign-ins that overlap, the last one that succeeds counts. */
async function isSurpassed({ next }: PhoneLogin): Promise<boolean> {
  return next !== undefined && (opensSession(await next.result) || isSurpassed(next));
}

/** Signs in with a verified phone number. `onSuccess` waits for the account information. */
export function loginByPhone(
  idToken: string,
  onSuccess?: (result: AccountInfo & AuthResult) => void,
  onFailure?: () => void,
): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const login: PhoneLogin = {
      result: service.loginByPhone(selectToken(getState()), { idToken }).catch(() => undefined),
    };
    if (latestLogin) latestLogin.next = login;
    latestLogin = login;
    const result = await login.result;
    // A refused token begins a silent sign-in: only when that has failed too is there bad news.
    if (await isSurpassed(login)) return;
    if (!opensSession(result)) {
      onFailure?.();
      return;
    }
    dispatch(openSession(result, false));
    await dispatch(getAccountInfo((account) => onSuccess?.({ ...account, ...result })));
  };
}
