/*
 * Draws a name for a person from the real store, clicks it, and compares the text and the calls of
 * the page operation for an ordinary relation and for a block in either direction.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { reduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { updateContacts } from 'zelto-app-base/people/state';
import { store } from 'zelto-app-base/store/store';
import { commonLabels } from 'zelto-app-base/strings/common';
import { UserName } from './UserName';

it.each([
  { relation: {}, isShown: true },
  { relation: { blocking: true }, isShown: false },
  { relation: { blocked: true }, isShown: false },
])('shows a name that opens the person’s page, with $relation: $isShown', ({ relation, isShown }) => {
  const openUserPage = vi.fn(() => () => undefined);
  reduxContext.openUserPage = openUserPage;
  // The cases share one store, so both flags are sent again; a true from the case before could
  // otherwise stay.
  store.dispatch(updateContacts([{ id: 'minh', name: 'Trần Minh', blocking: false, blocked: false, ...relation }]));
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <UserName userId="minh" />
    </Provider>,
  );
  expect(container.textContent).toBe(isShown ? 'Trần Minh' : commonLabels.zeltoUser);
  act(() => (container.firstElementChild as HTMLElement).click());
  expect(openUserPage.mock.calls).toEqual(isShown ? [[{ id: 'minh' }]] : []);
});
