import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { newDrawing } from 'common-components/testing';
import { Navigation, type ComponentLayout } from 'platform/navigation';
import { CHATCAM_DEVICE_PERMISSION_MODAL } from 'zelto-app-base/model/screenNames';
import { disappearRoute } from 'zelto-app-base/navigation/routeTracker';
import { store } from 'zelto-app-base/store/store';
import { ChatcamDevicePermissionModal, type DevicePermissionProps } from './ChatcamDevicePermissionModal';
import { requestDevicePermissions } from './openers';
import { changePermissions } from './state';

vi.mock('zelto-app-base/airQuality/operations', () => ({ getLocation: () => () => undefined }));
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
    setTimeout(drawing.clear);
    return id;
  });
  const answer = store.dispatch(requestDevicePermissions());
  const press = (index: number) =>
    act(async () => {
      drawing.container.querySelectorAll<HTMLElement>('[role=group]')[index]!.click();
      await vi.advanceTimersByTimeAsync(0);
    });
  return { answer, press, close, clear: drawing.clear };
}

beforeEach(() => {
  vi.useFakeTimers();
  return async () => {
    await act(() => vi.runAllTimersAsync());
    disappearRoute(CHATCAM_DEVICE_PERMISSION_MODAL, CHATCAM_DEVICE_PERMISSION_MODAL);
    vi.useRealTimers();
  };
});

it('closes with "true" as soon as the last permission is granted', async () => {
  store.dispatch(changePermissions({ camera: 'authorized', microphone: 'authorized', location: 'undetermined' }));
  const { answer, press, close } = open();
  await act(() => vi.advanceTimersByTimeAsync(0));
  expect(close).not.toHaveBeenCalled();
  await press(0);
  expect(await answer).toBe(true);
  expect(close).toHaveBeenCalledOnce();
});

it('returns "false" however it is closed, and to callers while it is already open', async () => {
  store.dispatch(changePermissions({ microphone: 'undetermined' }));
  const { answer, press, clear } = open();
  expect(await store.dispatch(requestDevicePermissions())).toBe(false);
  await press(0);
  expect(store.getState().permissionState.microphone).toBe('denied');
  clear();
  expect(await answer).toBe(false);
});
