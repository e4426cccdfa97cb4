/*
 * Draws the login card with the real store and checks how it follows the session, the user's
 * contact record and a sign-in that is under way.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { auth } from 'platform/auth';
import { updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { LoginCard } from './LoginCard';

/** Draws the card for a guest. */
function drawCard(): HTMLElement {
  setLanguage('en');
  // The store is shared between the tests, so the guest session replaces the one an earlier test
  // opened.
  store.dispatch(openSession({ token: 'guest.1', userId: 'guest' }, true));
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <LoginCard />
    </Provider>,
  );
  return container;
}

it('lets guests sign in, and then greets them by name as soon as it is known', () => {
  const card = drawCard();
  expect(card.querySelector('[role=button]')?.textContent).toBe('LOGIN');

  act(() => void store.dispatch(openSession({ token: 'lan.1', userId: 'lan' }, false)));
  // No contact record exists yet, so the greeting uses a general name.
  expect(card.textContent).toContain('Hello Vek User!');
  // `$&` has a special meaning in the replacement text of `String.replace`; the name must still
  // appear unchanged.
  act(() => void store.dispatch(updateContacts([{ id: 'lan', name: 'Lan $& Co' }])));
  expect(card.textContent).toContain('Hello Lan $& Co!');
  expect(card.querySelector('[role=button]')).toBeNull();
});

it('shows that signing in is in progress, and offers it again after a failure', async () => {
  const card = drawCard();
  const button = card.querySelector<HTMLElement>('[role=button]')!;
  let end = () => undefined as void;
  const verify = vi.spyOn(auth, 'signInWithPhoneNumber').mockReturnValue(new Promise((resolve) => (end = resolve)));
  act(() => button.click());
  // The first attempt is still pending, so this click must not start another.
  act(() => button.click());
  expect(verify).toHaveBeenCalledOnce();
  expect(button.querySelector('[role=progressbar]')).not.toBeNull();
  // The asynchronous `act` also waits for the updates that follow the settled promise.
  await act(async () => end());
  expect(button.textContent).toBe('LOGIN');
  expect(button.querySelector('[role=progressbar]')).toBeNull();
});
