/*
 * Checks that the login prompt picks its sign-in operation when the button is pressed, following
 * useAccountKit in the form. The dialogs and both operations are mocked, so a press only records
 * which operation was chosen.
 */
import { expect, it, vi } from 'vitest';
import { alert } from 'platform/dialogs';
import { changeValue } from 'zelto-app-base/forms/state';
import { store } from 'zelto-app-base/store/store';
import { loginPrompt } from './openers';
import { loginByAccountKit, loginByFirebase } from './operations';

vi.mock('platform/dialogs', () => ({ alert: vi.fn() }));
vi.mock('./operations', () => ({
  loginByAccountKit: vi.fn(() => () => undefined),
  loginByFirebase: vi.fn(() => () => undefined),
}));

it('offers to sign in, once in a run by phone number', () => {
  // The last button of the latest alert is the one that signs in.
  const pressLogin = () => {
    store.dispatch(loginPrompt());
    vi.mocked(alert).mock.lastCall![0].buttons!.at(-1)!.onPress!();
  };
  pressLogin();
  expect(loginByFirebase).toHaveBeenCalledExactlyOnceWith(undefined, undefined);
  store.dispatch(changeValue('FORM_LOGIN', 'useAccountKit', true));
  pressLogin();
  // Still one call: the second press went to the other operation.
  expect(loginByFirebase).toHaveBeenCalledTimes(1);
  expect(loginByAccountKit).toHaveBeenCalledTimes(1);
});
