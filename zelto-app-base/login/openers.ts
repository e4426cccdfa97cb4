/*
 * Builds the thunks that start signing in, directly or from a prompt, and chooses the operation by
 * a flag in the sign-in form.
 */
import { offerLogin } from 'common-components/login/offerLogin';
import { FORM_LOGIN, getForm } from 'zelto-app-base/forms/selectors';
import type { ThunkAction } from 'zelto-app-base/store/types';
import { loginByAccountKit, loginByFirebase } from './operations';

export function startLogin(onSuccess?: () => void, onErrorClose?: () => void): ThunkAction {
  return (dispatch, getState) => {
    // Read when the thunk is dispatched, so a prompt that was opened earlier still follows the
    // current flag.
    const login = getForm(FORM_LOGIN, getState).useAccountKit ? loginByAccountKit : loginByFirebase;
    return dispatch(login(onSuccess, onErrorClose));
  };
}

export function loginPrompt(): ThunkAction<void> {
  return (dispatch) => offerLogin(() => dispatch(startLogin()));
}
