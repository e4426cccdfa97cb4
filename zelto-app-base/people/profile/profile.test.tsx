import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, vi } from 'vitest';
import { sentTo } from 'service/testing';
import type { PickedMedia } from 'common-components/composer/MediaPickerButton';
import { alert } from 'platform/dialogs';
import { request } from 'platform/http';
import { openCropper } from 'platform/mediaLibrary';
import { newDrawing } from '../../../e2e/drawn';
import { uploadMultiple } from 'zelto-app-base/media/upload';
import { updateContacts } from 'zelto-app-base/people/state';
import { changePermissions } from 'zelto-app-base/permissions/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { ProfileForm } from './ProfileForm';

const phone = vi.hoisted(() => (globalThis.phoneTest = { mediaLibrary: {} } as PhoneTest));
vi.mock('platform/http');
vi.mock('platform/dialogs', async (load) => ({ ...(await load<object>()), alert: vi.fn() }));
vi.mock('platform/mediaLibrary', async (load) => ({ ...(await load<object>()), openCropper: vi.fn() }));
vi.mock('platform/images/imageSize', () => ({ imageSize: async () => ({ width: 300, height: 300 }) }));
vi.mock('zelto-app-base/media/upload', () => ({ uploadMultiple: vi.fn() }));

const LAN = { id: 'lan', name: 'Lan', sex: 'female', interests: ['male'], dateOfBirth: '1996-03-14' };
const changes = () => sentTo(paths.updateAccountInfo);

beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse('2026-03-05T08:00:00') });
  vi.clearAllMocks();
  setLanguage('en');
  vi.mocked(request).mockResolvedValue({ status: 200, json: async () => LAN });
  store.dispatch(openSession({ token: 'lan.1', userId: 'lan' }, false));
  store.dispatch(updateContacts([LAN]));
  store.dispatch(changePermissions({ photo: 'authorized' }));
  return () => vi.useRealTimers();
});

function open() {
  const { container, draw, clear } = newDrawing();
  // what opens over the page lies beside it
  document.body.append(container);
  draw(<Provider store={store}><ProfileForm /></Provider>);
  const buttons = () => [...document.querySelectorAll<HTMLElement>('[role=button], button, [role=radio], [role=checkbox]')];
  const find = (name: string) =>
    buttons().filter((each) => each.textContent === name || each.getAttribute('aria-label') === name);
  return {
    text: () => container.textContent,
    press: (name: string, place = 0) => act(async () => find(name)[place]!.click()),
    type: (value: string, selector = 'input') =>
      act(async () => {
        const field = document.querySelector<HTMLInputElement>(selector)!;
        Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(field, value);
        field.dispatchEvent(new Event('input', { bubbles: true }));
      }),
    close() {
      clear();
      container.remove();
    },
  };
}

it('sends each change at once, and a birthday when it stands still', async () => {
  const form = open();
  await form.press('Lan');
  await form.type('  ');
  await form.press('DONE');
  await form.press('Lan');
  await form.type('Lan Anh');
  await form.press('DONE');
  await form.press('Male', 0);
  await form.press('Male', 1);
  expect(changes()).toEqual([{ name: 'Lan Anh' }, { sex: 'male' }, { interests: { male: 0, female: 0 } }]);

  for (const day of ['1990-01-01', '2020-05-05']) {
    await form.press(day === '1990-01-01' ? '14-3-1996' : '1-1-1990');
    await form.type(day, 'input[type=date]');
  }
  expect(form.text()).toContain('5-3-2008');
  expect(changes()).toHaveLength(3);
  act(() => vi.advanceTimersByTime(5000));
  expect(changes().slice(3)).toEqual([{ dateOfBirth: '2008-03-05' }]);

  await form.press('5-3-2008');
  await form.type('1991-02-02', 'input[type=date]');
  form.close();
  expect(changes().slice(4)).toEqual([{ dateOfBirth: '1991-02-02' }]);
});

it.each([
  { faces: 1, mediaCode: 'new-face', sent: [{ avatarMediaCode: 'new-face' }], told: undefined },
  { faces: 1, mediaCode: undefined, sent: [], told: 'Update avatar fail' },
  { faces: 0, mediaCode: 'a-tree', sent: [], told: 'Please choose the picture which your face can be easily realized' },
])('a picture with $faces faces, uploaded as $mediaCode, changes the avatar with $sent', async ({ faces, mediaCode, sent, told }) => {
  phone.mediaLibrary = { ...phone.mediaLibrary, faces };
  const photo = { url: 'file:///me.jpg', uri: 'file:///me.jpg' } as PickedMedia;
  vi.mocked(openCropper).mockResolvedValue([photo] as never);
  vi.mocked(uploadMultiple).mockImplementation((_medias, _options, onSuccess, onError) => async () => {
    if (mediaCode) onSuccess?.([{ mediaCode }]);
    else onError?.(new Error('No connection'));
  });
  const form = open();
  await form.press('Setup profile picture');
  await act(() => vi.advanceTimersByTimeAsync(100));
  expect(changes()).toEqual(sent);
  expect(vi.mocked(alert).mock.calls.map(([{ message }]) => message)).toEqual(told ? [told] : []);
  expect(document.querySelector('[role=progressbar]')).toBeNull();
  form.close();
});
