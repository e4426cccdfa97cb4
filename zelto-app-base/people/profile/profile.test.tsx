/*
 * Checks the profile form and its sending code, from presses and typed text to the changes that
 * reach the service. The real store is used, while HTTP, alerts, the cropper, image sizes and
 * uploads are mocked. Before each test the clock is fixed and Lan signs in; a test then sets the
 * answer of the service, acts, and compares the sent changes with the expected ones. Lost
 * connections are imitated by rejected requests, and a new connection by calling the network
 * listener on the fake phone.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { sentTo } from 'service/testing';
import type { PickedMedia } from 'common-components/composer/MediaPickerButton';
import { newDrawing } from 'common-components/testing';
import { alert } from 'platform/dialogs';
import { request } from 'platform/http';
import { openCropper } from 'platform/mediaLibrary';
import { uploadMultiple } from 'zelto-app-base/media/upload';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { updateContacts } from 'zelto-app-base/people/state';
import { changePermissions } from 'zelto-app-base/permissions/state';
import { updateFeedInfos } from 'zelto-app-base/posts/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { updateAccountInfo } from './operations';
import { ProfileForm } from './ProfileForm';

/**
 * Hoisted above the imports, because modules may read the fake phone while they load. The tests
 * keep this reference to change its media library and its connection.
 */
const phone = vi.hoisted(() => (globalThis.phoneTest = { mediaLibrary: {} } as PhoneTest));
vi.mock('platform/http');
vi.mock('platform/dialogs', async (load) => ({ ...(await load<object>()), alert: vi.fn() }));
vi.mock('platform/mediaLibrary', async (load) => ({ ...(await load<object>()), openCropper: vi.fn() }));
vi.mock('platform/images/imageSize', () => ({ imageSize: async () => ({ width: 300, height: 300 }) }));
vi.mock('zelto-app-base/media/upload', () => ({ uploadMultiple: vi.fn() }));

/**
 * Serves both as the contact in the store and as the usual answer of the service.
 */
const LAN = { id: 'lan', name: 'Lan', sex: 'female', interests: ['male'], dateOfBirth: '1996-03-14' };
const changes = () => sentTo(paths.updateAccountInfo);

// The fixed day matters for the birthday limit, and the fake timers let a test pass the birthday
// pause without waiting.
beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse('2026-03-05T08:00:00') });
  // Recorded requests would otherwise add up across tests, and `changes()` would contain those of
  // earlier ones.
  vi.clearAllMocks();
  setLanguage('en');
  vi.mocked(request).mockResolvedValue({ status: 200, json: async () => LAN });
  store.dispatch(openSession({ token: 'lan.1', userId: 'lan' }, false));
  store.dispatch(updateContacts([LAN]));
  store.dispatch(changePermissions({ photo: 'authorized' }));
  // Vitest runs a function returned from `beforeEach` as the cleanup after the test.
  return () => vi.useRealTimers();
});

function open() {
  const { container, draw, clear } = newDrawing();
  // modals are opened beside the page
  document.body.append(container);
  draw(
    <Provider store={store}>
      <ProfileForm />
    </Provider>,
  );
  // Searches the whole document, because the buttons of modals lie outside the form's container.
  const buttons = () => [...document.querySelectorAll<HTMLElement>('[role=button], button, [role=radio], [role=checkbox]')];
  const find = (name: string) =>
    buttons().filter((each) => each.textContent === name || each.getAttribute('aria-label') === name);
  return {
    text: () => container.textContent,
    // Lists the labels in page order, the sex before the interests: ['Female', 'Male'] means a
    // woman who is interested in men.
    checked: () => Array.from(container.querySelectorAll('[aria-checked=true]'), (each) => each.getAttribute('aria-label')),
    // `place` tells apart buttons with the same name: 'Male' at 0 sets the sex, at 1 the interest.
    // The async `act` lets promises started by the press settle before the test goes on.
    press: (name: string, place = 0) => act(async () => find(name)[place]!.click()),
    type: (value: string, selector = 'input:not([type=date])') =>
      act(async () => {
        const field = document.querySelector<HTMLInputElement>(selector)!;
        // React keeps track of values set on the element itself and would ignore the event as no
        // change. The setter of the prototype goes round that tracking.
        Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(field, value);
        // Must bubble, since React listens at the root and not at the field.
        field.dispatchEvent(new Event('input', { bubbles: true }));
      }),
    close() {
      clear();
      container.remove();
    },
  };
}

it('sends each change at once, but a birthday only when it no longer changes', async () => {
  const form = open();
  await form.press('Lan');
  await form.type('  ');
  await form.press('DONE');
  await form.press('Lan');
  await form.type('Lan Anh');
  await form.press('DONE');
  await form.press('Male', 0);
  await form.press('Male', 1);
  // The blank name isn't sent. Lan's only interest was 'male', so the second press leaves an empty
  // list, which is sent as two zeros.
  expect(changes()).toEqual([{ name: 'Lan Anh' }, { sex: 'male' }, { interests: { male: 0, female: 0 } }]);

  await form.type('1990-01-01', 'input[type=date]');
  expect(form.text()).toContain('1-1-1990');
  // Too late a date: it is moved back to the day exactly 18 years before the fixed clock, from
  // 2026-03-05 to 2008-03-05.
  await form.type('2020-05-05', 'input[type=date]');
  expect(form.text()).toContain('5-3-2008');
  expect(changes()).toHaveLength(3);
  // Ends the pause of 5 seconds. Two dates were chosen, but only the last is sent.
  act(() => vi.advanceTimersByTime(5000));
  expect(changes().slice(3)).toEqual([{ dateOfBirth: '2008-03-05' }]);

  await form.type('1991-02-02', 'input[type=date]');
  // Closing the form sends the waiting birthday without the pause.
  form.close();
  expect(changes().slice(4)).toEqual([{ dateOfBirth: '1991-02-02' }]);
});

// `shown` is the picture revision in Lan's own post afterwards: 2 if the avatar has changed,
// otherwise still 1.
it.each([
  { faces: 1, mediaCode: 'new-face', sent: [{ avatarMediaCode: 'new-face' }], told: [], shown: 2 },
  { faces: 1, mediaCode: undefined, sent: [], told: ['Update avatar fail'], shown: 1 },
  { faces: 1, mediaCode: 'no connection', sent: [], told: ['Update avatar fail'], shown: 1 },
  {
    faces: 0,
    mediaCode: 'a-tree',
    sent: [],
    told: ['Please choose the picture which your face can be easily realized'],
    shown: 1,
  },
])('a picture with $faces faces, uploaded as $mediaCode, changes the avatar with $sent', async (picture) => {
  phone.mediaLibrary = { ...phone.mediaLibrary, faces: picture.faces };
  const photo = { url: 'file:///me.jpg', uri: 'file:///me.jpg' } as PickedMedia;
  vi.mocked(openCropper).mockResolvedValue([photo] as never);
  const { mediaCode } = picture;
  // An upload can fail in two ways: with no result at all, or with a result that has no media
  // code.
  vi.mocked(uploadMultiple).mockReturnValue(async () => (mediaCode === 'no connection' ? undefined : [{ mediaCode }]));
  // The revision in this answer is the one that is copied into the user's own posts.
  vi.mocked(request).mockResolvedValue({ status: 200, json: async () => ({ ...LAN, revision: 2 }) });
  store.dispatch(
    updateFeedInfos([
      { id: 'hers', owner: { id: 'lan', revision: 1 } },
      { id: 'his', owner: { id: 'minh', revision: 1 } },
    ]),
  );
  const form = open();
  await form.press('Setup profile picture');
  await act(() => vi.advanceTimersByTimeAsync(100));
  expect(changes()).toEqual(picture.sent);
  expect(vi.mocked(alert).mock.calls.map(([{ message }]) => message)).toEqual(picture.told);
  expect(document.querySelector('[role=progressbar]')).toBeNull();
  const { postInfos } = store.getState().postInfoState;
  // Minh's post keeps revision 1 in each case, because only contents owned by the signed-in user
  // are renewed.
  expect(['hers', 'his'].map((id) => postInfos.get(id)!.owner!.revision)).toEqual([picture.shown, 1]);
  form.close();
});

it('keeps the day of a birthday that is sent from another time zone', async () => {
  const { TZ } = process.env;
  onTestFinished(() => void (process.env.TZ = TZ));
  process.env.TZ = 'Asia/Ho_Chi_Minh';
  vi.mocked(request).mockRejectedValue(new Error('No connection'));
  const form = open();
  await form.type('1990-01-01', 'input[type=date]');
  form.close();
  // Midnight of 1 January in Vietnam is still 9:00 on 31 December in Los Angeles, so a birthday
  // kept as a moment instead of a day would shift here.
  process.env.TZ = 'America/Los_Angeles';
  const nextForm = open();
  expect(nextForm.text()).toContain('1-1-1990');
  vi.mocked(request).mockResolvedValue({ status: 200, json: async () => LAN });
  await act(async () => phone.network!.change!({ type: 'wifi', connected: true }));
  // The first is the lost attempt made on closing, the second its repetition after the connection
  // returned.
  expect(changes()).toEqual([{ dateOfBirth: '1990-01-01' }, { dateOfBirth: '1990-01-01' }]);
  nextForm.close();
});

// Status 429 must be treated like a lost connection: the change is kept for later instead of being
// reported as refused.
it.each([
  ['was lost', () => vi.mocked(request).mockRejectedValue(new Error('No connection'))],
  ['was sent too often', () => vi.mocked(request).mockResolvedValue({ status: 429, json: async () => ({}) })],
])('sends a change that %s again when there is a connection', async (_, fail) => {
  fail();
  const form = open();
  await form.press('Male', 0);
  await form.press('Female', 1);
  vi.mocked(request).mockResolvedValue({ status: 200, json: async () => LAN });
  // Replaces the lost 'male', so only the interests remain unsent. The older sex must not be sent
  // again after this one.
  await form.press('Female', 0);
  const reconnect = () => act(async () => phone.network!.change!({ type: 'wifi', connected: true }));
  await reconnect();
  // A second connection finds nothing left to send.
  await reconnect();
  expect(changes().slice(2)).toEqual([{ sex: 'female' }, { interests: { male: 1, female: 1 } }]);
  form.close();
});

it('keeps unsent changes when the form is closed, but not for other users', async () => {
  vi.mocked(request).mockRejectedValue(new Error('No connection'));
  const form = open();
  await form.press('Male', 0);
  form.close();
  // Lan's unsent 'Male' covers the 'female' of the contact; the second 'Male' is the interest.
  // Nothing is stored about Minh, so a ticked box there could only come from Lan's changes.
  for (const [userId, checked] of [
    ['lan', ['Male', 'Male']],
    ['minh', []],
  ] as const) {
    store.dispatch(resetGlobal());
    store.dispatch(openSession({ token: `${userId}.2`, userId }, false));
    store.dispatch(updateContacts([{ id: 'lan', sex: 'female', interests: ['male'] }]));
    const next = open();
    expect(next.checked()).toEqual(checked);
    next.close();
  }
});

it('keeps a lost change for its author while a guest uses the app', async () => {
  vi.mocked(request).mockRejectedValue(new Error('No connection'));
  const form = open();
  await form.press('Male', 0);
  form.close();
  vi.mocked(request).mockResolvedValue({ status: 200, json: async () => LAN });
  const reconnect = () => act(async () => phone.network!.change!({ type: 'wifi', connected: true }));
  store.dispatch(resetGlobal());
  store.dispatch(openSession({ token: 'guest.1', userId: 'guest' }, true));
  await reconnect();
  // Still just the lost attempt: a connection during the guest's session sends nothing.
  expect(changes()).toHaveLength(1);
  store.dispatch(openSession({ token: 'lan.2', userId: 'lan' }, false));
  await reconnect();
  expect(changes()).toEqual([{ sex: 'male' }, { sex: 'male' }]);
});

it('never sends a waiting change as another user who signs in meanwhile', async () => {
  let answer = () => {};
  const reply = { status: 200, json: async () => LAN };
  // Stays open until `answer()` is called, so the second name is still waiting when the user
  // changes.
  vi.mocked(request).mockReturnValue(new Promise((resolve) => (answer = () => resolve(reply as never))));
  const sending = ['Một', 'Hai'].map((name) => store.dispatch(updateAccountInfo({ name })));
  store.dispatch(openSession({ token: 'minh.1', userId: 'minh' }, false));
  answer();
  await Promise.all(sending);
  // 'Một' had already left under Lan's session; 'Hai' is dropped rather than sent as Minh.
  expect(changes()).toEqual([{ name: 'Một' }]);
});

it('shows the value of the service and an error when a change is refused', async () => {
  vi.mocked(request).mockResolvedValue({ status: 400, json: async () => ({}) });
  const form = open();
  await form.press('Male', 0);
  expect(alert).toHaveBeenCalledOnce();
  // The refused 'Male' is gone, and the form shows the contact's sex again. Unlike a lost change,
  // it isn't repeated on the next connection.
  expect(form.checked()).toEqual(['Female', 'Male']);
  const reconnect = () => act(async () => phone.network!.change!({ type: 'wifi', connected: true }));
  await reconnect();
  expect(changes()).toHaveLength(1);
  form.close();
});

it('fills empty fields from the service, and never overwrites what the user has chosen', async () => {
  store.dispatch(resetGlobal());
  store.dispatch(openSession({ token: 'mai.1', userId: 'mai' }, false));
  const form = open();
  await form.press('Female', 0);
  // Fills the empty name, but the 'male' that arrives must not replace the 'Female' just pressed.
  await act(async () => void store.dispatch(updateContacts([{ id: 'mai', name: 'Mai', sex: 'male', interests: [] }])));
  expect(form.text()).toContain('Mai');
  expect(form.checked()).toEqual(['Female']);
  // An empty list counts as filled: interests arrived as [] before, so this later list ticks
  // nothing.
  await act(async () => void store.dispatch(updateContacts([{ id: 'mai', interests: ['male', 'female'] }])));
  expect(form.checked()).toEqual(['Female']);

  // another user signs in while the form is open
  await act(async () => {
    store.dispatch(openSession({ token: 'nam.1', userId: 'nam' }, false));
    store.dispatch(updateContacts([{ id: 'nam', sex: 'male' }]));
  });
  // The form now shows Nam's values, and nothing of what was chosen for Mai.
  expect(form.checked()).toEqual(['Male']);
  form.close();
});
