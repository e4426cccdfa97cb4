/*
 * Checks the picker button by drawing it with the real store, clicking it and looking at what
 * reaches `onPickMedias` or the alert. Dialogs are replaced entirely, while the media library is
 * spied on, so that its functions can be stubbed or left to run. Before each test the camera and
 * gallery are set to return one item. The failure cases remove those stubs and describe the
 * failure through the shared `phone` object instead.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { newDrawing } from 'common-components/testing';
import { alert } from 'platform/dialogs';
import { openCamera, openGallery, type LibraryItem } from 'platform/mediaLibrary';
import { changePermissions, type PermissionState } from 'zelto-app-base/permissions/state';
import { store } from 'zelto-app-base/store/store';
import { commonSentences } from 'zelto-app-base/strings/common';
import { MediaPickerButton, type MediaPickerButtonProps } from './MediaPickerButton';

/**
 * Hoisted above the imports, so the global object exists before the imported modules run. Tests
 * change its properties and must not replace the object itself.
 */
const phone = vi.hoisted(() => (globalThis.phoneTest = {} as PhoneTest));

vi.mock('platform/dialogs', () => ({ alert: vi.fn() }));
vi.mock('platform/mediaLibrary', { spy: true });

const ITEM = { id: 'item', sku: 'item', url: 'file:///item.jpg' } as LibraryItem;
/**
 * Returns a function, because operations here are creators whose result is run, like
 * `requestPhotoPermission` below.
 */
const openSetting = vi.fn(() => () => undefined);
const onPickMedias = vi.fn();

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  vi.clearAllMocks();
  vi.mocked(openCamera).mockResolvedValue([ITEM]);
  vi.mocked(openGallery).mockResolvedValue([ITEM]);
  // Answers with a refusal on purpose: the gallery is expected to open after the prompt all the
  // same.
  const requestPhotoPermission = () => async () => 'denied';
  setReduxContext({ openSetting, requestPhotoPermission } as unknown as Parameters<typeof setReduxContext>[0], store);
  // Vitest runs a function returned from `beforeEach` as the cleanup after the test.
  return () => vi.useRealTimers();
});

/**
 * Sets the permissions before drawing and returns a function that presses the button. It can be
 * called repeatedly to press the same mounted button.
 */
function drawButton(props: MediaPickerButtonProps, permissions: Partial<PermissionState> = {}) {
  store.dispatch(changePermissions({ camera: 'undetermined', photo: 'authorized', ...permissions }));
  const { container, draw } = newDrawing();
  draw(
    <Provider store={store}>
      <MediaPickerButton {...props} onPickMedias={onPickMedias} />
    </Provider>,
  );
  // The async `act` lets promises started by the press settle, so the picked items have arrived
  // when it resolves.
  return () => act(async () => container.querySelector<HTMLElement>('[role=button]')!.click());
}

it.each<[string, MediaPickerButtonProps, Partial<PermissionState>, object[]]>([
  ['the camera', { fromCamera: true, photo: {} }, {}, [{ ...ITEM, provider: 'local', sourceType: 'camera' }]],
  ['the gallery', {}, {}, [{ ...ITEM, provider: 'local' }]],
  [
    'the gallery, whatever the user answers to the permission prompt',
    {},
    { photo: 'undetermined' },
    [{ ...ITEM, provider: 'local' }],
  ],
  ['a given photo', { photo: { url: 'file:///given.jpg' } }, { photo: 'denied' }, [{ url: 'file:///given.jpg' }]],
])('returns items from %s', async (_source, props, permissions, picked) => {
  await drawButton(props, permissions)();
  // Compares the whole list of calls, so a second call or an extra argument would fail too.
  expect(onPickMedias.mock.calls).toEqual([[picked]]);
});

it('accepts one press in two seconds', async () => {
  const press = drawButton({ selections: [{ sku: 'one' }, { url: 'file:///without.jpg' }] });
  // The press at 1500 falls within the interval begun at 0 and is dropped; the one at 2000 is
  // accepted. That leaves two calls.
  for (const time of [0, 1500, 2000]) {
    vi.setSystemTime(time);
    await press();
  }
  // The selected item without a `sku` must not reach the gallery.
  expect(vi.mocked(openGallery).mock.calls.map(([{ selection }]) => selection)).toEqual([['one'], ['one']]);
});

type Failure = NonNullable<PhoneTest['mediaLibrary']>['failure'];

it.each<[string, MediaPickerButtonProps, Partial<PermissionState>, Failure, string | undefined, number]>([
  [
    'denied access to the camera',
    { fromCamera: true },
    { camera: 'denied' },
    undefined,
    commonSentences.pleaseChangeCameraSettings,
    2,
  ],
  ['denied access to photos', {}, { photo: 'denied' }, undefined, commonSentences.pleaseChangePhotoSettings, 2],
  ['a missing permission', { fromCamera: true }, {}, { reason: 'noPermission' }, commonSentences.pleaseChangePhotoSettings, 2],
  ['a camera that does not work', { fromCamera: true }, {}, { reason: 'cannotRun', message: 'No camera' }, 'No camera', 1],
  ['a photo that cannot be read', { fromCamera: true }, {}, { reason: 'other' }, commonSentences.cropPhotoFail, 1],
  ['cancelling the camera', { fromCamera: true }, {}, { reason: 'cancelled' }, undefined, 0],
  ['a failure of the gallery', {}, {}, { reason: 'other' }, undefined, 0],
])('shows a message for %s only if it helps', async (_what, props, permissions, failure, message, buttons) => {
  phone.mediaLibrary = { failure };
  // Drops the results set in `beforeEach`, which would otherwise hide the failure.
  if (failure) for (const open of [openCamera, openGallery]) vi.mocked(open).mockReset();
  await drawButton(props, permissions)();
  expect(onPickMedias).not.toHaveBeenCalled();
  const shown = vi.mocked(alert).mock.calls[0]?.[0];
  // One button means close alone, two mean that settings are offered as well, and zero means that
  // no alert opened.
  expect([shown?.message, shown?.buttons?.length ?? 0]).toEqual([message, buttons]);
  shown?.buttons?.[1]?.onPress?.();
  expect(openSetting).toHaveBeenCalledTimes(buttons === 2 ? 1 : 0);
});
