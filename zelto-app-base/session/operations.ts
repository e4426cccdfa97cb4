import * as people from 'zelto-app-base/service-client/people';
import { ApiError, isRefusal } from 'zelto-app-base/service-client/request';
import * as service from 'zelto-app-base/service-client/session';
import { getSettings } from 'zelto-app-base/settings/operations';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { isLogin, selectToken } from './selectors';
import { openSession, updateProfile } from './state';

type AccountInfo = people.AccountInfo;
type AuthResult = service.AuthResult;

const opensSession = (result: AuthResult | ApiError | null | undefined): result is AuthResult =>
  Boolean(result && 'token' in result && result.token && result.userId);

/** Loads the account data from the service. */
export function getAccountInfo(onDone?: (account: AccountInfo) => void): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const token = selectToken(getState());
    const account = token && (await people.getAccountInfo(token).catch(() => undefined));
    if (!account || selectToken(getState()) !== token) return;
    // clear fields that the service no longer sends, for example a removed role
    const unsaid = { anonymous: undefined, permissions: undefined, phoneNumber: undefined, role: undefined };
    dispatch(updateProfile({ ...unsaid, ...account }));
    if (!account.anonymous) void dispatch(getSettings());
    onDone?.(account);
  };
}

/** Opens a guest session. Neither callback is called if someone has signed in meanwhile. */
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
  result: Promise<AuthResult | ApiError | null | undefined>;
  /** The sign-in that was started after this one. */
  next?: PhoneLogin;
}

let latestLogin: PhoneLogin | undefined;

/** Whether a later sign-in has succeeded. If several run at the same time, the last successful one counts. */
async function isSurpassed({ next }: PhoneLogin): Promise<boolean> {
  return next !== undefined && (opensSession(await next.result) || isSurpassed(next));
}

/**
 * Signs in with a verified phone number. `onSuccess` is called after the account data was loaded. `onFailure` is told
 * whether the service has refused the number; otherwise it may accept it later.
 */
export function loginByPhone(
  idToken: string,
  onSuccess?: (result: AccountInfo & AuthResult) => void,
  onFailure?: (isRefused: boolean) => void,
): ThunkAction<Promise<void>> {
  return async (dispatch, getState) => {
    const login: PhoneLogin = {
      result: service.loginByPhone(selectToken(getState()), { idToken }).catch((failure: ApiError) => failure),
    };
    if (latestLogin) latestLogin.next = login;
    latestLogin = login;
    const result = await login.result;
    // a refused token starts a silent sign-in; report a failure only if that fails too
    if (await isSurpassed(login)) return;
    if (!opensSession(result)) {
      onFailure?.(!(result instanceof ApiError) || isRefusal(result));
      return;
    }
    dispatch(openSession(result, false));
    await dispatch(getAccountInfo((account) => onSuccess?.({ ...account, ...result })));
  };
}
