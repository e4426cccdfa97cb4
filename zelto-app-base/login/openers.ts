import { offerLogin } from 'common-components/login/offerLogin';
import { FORM_LOGIN, getForm } from 'zelto-app-base/forms/selectors';
import { feature } from 'zelto-app-base/shell/features';
import type { ThunkAction } from 'zelto-app-base/store/types';

const login = feature(() => import('./operations'));
const loginByAccountKit = login('loginByAccountKit');
const loginByFirebase = login('loginByFirebase');

export function startLogin(onSuccess?: () => void, onErrorClose?: () => void): ThunkAction {
  return (dispatch, getState) => {
    const logIn = getForm(FORM_LOGIN, getState).useAccountKit ? loginByAccountKit : loginByFirebase;
    return dispatch(logIn(onSuccess, onErrorClose));
  };
}

export function loginPrompt(): ThunkAction<void> {
  return (dispatch) => offerLogin(() => dispatch(startLogin()));
}
