/*
 * Tests that usePagedList keeps the lists of two users apart when the answers arrive in the wrong
 * order.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { usePagedList } from './usePagedList';

const signIn = (userId: string) => store.dispatch(openSession({ token: `${userId}.1`, userId }, false));

it('starts again for another user, and drops the page that was loaded for the previous one', async () => {
  // Keeps the function that answers each request under its token, such as lan.1, so the test
  // decides which page arrives first.
  const answers: Record<string, () => void> = {};
  const seen = vi.fn();
  function Names() {
    const { items } = usePagedList<string, { items: string[]; isLast: boolean }>({
      loadPage: (token) => new Promise((resolve) => (answers[token] = () => resolve({ items: [`of ${token}`], isLast: true }))),
      keyOf: (name) => name,
      onPage: seen,
    });
    return items.join();
  }
  signIn('lan');
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <Names />
    </Provider>,
  );
  act(() => {
    store.dispatch(resetGlobal());
    signIn('minh');
  });
  await act(async () => answers['minh.1']!());
  // The page of the previous user arrives last. It must reach neither the list nor onPage, hence
  // the single call below.
  await act(async () => answers['lan.1']!());
  expect(container.textContent).toBe('of minh.1');
  expect(seen).toHaveBeenCalledOnce();

  // No page was answered for this user, so the list must be empty at once rather than show the
  // previous names.
  act(() => void signIn('hoa'));
  expect(container.textContent).toBe('');
});
