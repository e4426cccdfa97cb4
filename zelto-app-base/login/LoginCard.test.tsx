import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { updateContacts } from 'zelto-app-base/people/state';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { LoginCard } from './LoginCard';

vi.mock('zelto-app-base/navigation/presentation');

it('offers guests to sign in, and greets who does by name as soon as it is known', () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  setLanguage('en');
  const card = globalThis.document.createElement('div');
  const { dispatch } = store;
  dispatch(openSession({ token: 'guest.1', userId: 'guest' }, true));
  act(() => createRoot(card).render(<Provider store={store}><LoginCard /></Provider>));
  expect(card.querySelector('[role=button]')?.textContent).toBe('LOGIN');

  act(() => void dispatch(openSession({ token: 'lan.1', userId: 'lan' }, false)));
  expect(card.textContent).toContain('Hello Vek User!');
  act(() => void dispatch(updateContacts([{ id: 'lan', name: 'Lan $& Co' }])));
  expect(card.textContent).toContain('Hello Lan $& Co!');
  expect(card.querySelector('[role=button]')).toBeNull();
});
