/*
 * Tests the permission dialog together with the real store and the action that opens it. The
 * navigation calls are replaced: showing the modal draws the component into a test container, and
 * dismissing it clears that container. Each test then presses buttons by their label and awaits
 * the answer of the opening action.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { Navigation, type ComponentLayout } from 'platform/navigation';
import { CHATCAM_DEVICE_PERMISSION_MODAL } from 'zelto-app-base/model/screenNames';
import { disappearRoute } from 'zelto-app-base/navigation/routeTracker';
import { store } from 'zelto-app-base/store/store';
import { sentences } from 'zelto-app-base/strings/app';
import { ChatcamDevicePermissionModal, type DevicePermissionProps } from './ChatcamDevicePermissionModal';
import { requestDevicePermissions } from './openers';
import { changePermissions } from './state';

vi.mock('zelto-app-base/airQuality/operations', () => ({ getLocation: () => () => undefined }));
// Hoisted above the imports, so that the simulated answers of the system exist before any module
// loads: location will be granted, the microphone refused.
vi.hoisted(() => {
  globalThis.phoneTest = { permissions: { request: { ACCESS_FINE_LOCATION: 'granted', RECORD_AUDIO: 'blocked' } } };
});

/** Opens the dialog and closes it when it is dismissed. */
function open() {
  const drawing = newDrawing();
  vi.spyOn(Navigation, 'showModal').mockImplementation(async (layout) => {
    const { id = '', passProps } = layout as ComponentLayout;
    drawing.draw(
      <Provider store={store}>
        <ChatcamDevicePermissionModal {...(passProps as DevicePermissionProps)} componentId={id} />
      </Provider>,
    );
    return id;
  });
  const close = vi.spyOn(Navigation, 'dismissModal').mockImplementation(async (id) => {
    // Deferred, so that the dialog isn't removed in the middle of its own call to close.
    setTimeout(drawing.clear);
    return id;
  });
  // Must follow the two spies, since opening calls `showModal`.
  const answer = store.dispatch(requestDevicePermissions());
  const press = (label: string) =>
    act(async () => {
      const buttons = Array.from(drawing.container.querySelectorAll<HTMLElement>('[role=button]'));
      // The buttons show their labels in capitals. A missing label makes the test fail here.
      buttons.find(({ textContent }) => textContent === label.toUpperCase())!.click();
      // Lets the permission request and the updates that follow from it finish.
      await vi.advanceTimersByTimeAsync(0);
    });
  return { ...drawing, answer, press, close };
}

beforeEach(() => {
  vi.useFakeTimers();
  return async () => {
    // Pending timers, such as a late clearing, have to run before the real clock returns.
    await act(() => vi.runAllTimersAsync());
    // Otherwise the dialog would still count as open, and the next request would be answered with
    // `false` at once.
    disappearRoute(CHATCAM_DEVICE_PERMISSION_MODAL, CHATCAM_DEVICE_PERMISSION_MODAL);
    vi.useRealTimers();
  };
});

it('closes with "true" as soon as the last permission is granted', async () => {
  // Location is the one permission left, so a single press must finish the dialog.
  store.dispatch(changePermissions({ camera: 'authorized', microphone: 'authorized', location: 'undetermined' }));
  const { container, answer, press, close } = open();
  await act(() => vi.advanceTimersByTimeAsync(0));
  expect(close).not.toHaveBeenCalled();
  expect(container.querySelector('[role=button] [role=button]'), 'a button within a button').toBeNull();
  await press(sentences.allowLocation);
  expect(await answer).toBe(true);
  expect(close).toHaveBeenCalledOnce();
});

it('returns "false" however it is closed, and to callers while it is already open', async () => {
  // The store is shared with the test above, so just the microphone is open again.
  store.dispatch(changePermissions({ microphone: 'undetermined' }));
  const { answer, press, clear } = open();
  // The second caller gets its answer at once, while the first is still waiting.
  expect(await store.dispatch(requestDevicePermissions())).toBe(false);
  await press(sentences.allowMicrophone);
  expect(store.getState().permissionState.microphone).toBe('denied');
  // Removes the dialog directly, not through `dismissModal`; the first caller must still get an
  // answer.
  clear();
  expect(await answer).toBe(false);
});
