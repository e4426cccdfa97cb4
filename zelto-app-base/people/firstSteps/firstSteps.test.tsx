/*
 * Takes the contact step and the notification step of the set-up through the three states of a
 * permission. The operations that would reach the system are mocked, so the test plays the
 * system's part: it dispatches each new state to the real store, and the mounted page reacts
 * through its Provider.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { openPermissionSettings, requestPermission } from 'zelto-app-base/permissions/operations';
import {
  changePermissions,
  PERMISSION_AUTHORIZED,
  PERMISSION_DENIED,
  PERMISSION_UNDETERMINED,
} from 'zelto-app-base/permissions/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { SetupContactPage } from './SetupContactPage';
import { SetupNotificationPage } from './SetupNotificationPage';

// Each mock returns an empty thunk, so that the real store can dispatch the result.
vi.mock('zelto-app-base/permissions/operations', () => ({
  openPermissionSettings: vi.fn(() => () => undefined),
  requestPermission: vi.fn(() => () => undefined),
}));

setLanguage('en');

it.each([
  ['contacts', SetupContactPage, 'NEXT'],
  ['notification', SetupNotificationPage, 'START'],
] as const)('asks for %s, offers the settings after a refusal, and then continues', (kind, Page, end) => {
  store.dispatch(changePermissions({ [kind]: PERMISSION_UNDETERMINED }));
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <Page componentId="STEP" />
    </Provider>,
  );
  const press = () => act(() => container.querySelector<HTMLElement>('[role=button], button')!.click());
  press();
  expect(requestPermission).toHaveBeenCalledOnce();
  act(() => void store.dispatch(changePermissions({ [kind]: PERMISSION_DENIED })));
  press();
  expect(openPermissionSettings).toHaveBeenCalledOnce();
  act(() => void store.dispatch(changePermissions({ [kind]: PERMISSION_AUTHORIZED })));
  // Upper case on both sides keeps the check independent of how the label is written.
  expect(container.textContent?.toUpperCase()).toContain(end);
  // Resets the call counts only; otherwise the second row would count two calls and fail.
  vi.clearAllMocks();
});
