/*
 * Draws single home cards against the real store, with the native parts of the phone replaced by
 * mocks. A test usually dispatches the state a card depends on, draws the card, presses its
 * buttons by their text or label, and then checks the text, the store or the calls of the mocks.
 * The store is shared by all tests, and the clock is fake, so waiting times pass only when a test
 * advances them.
 */
import { act, type ReactElement } from 'react';
import { Provider } from 'react-redux';
import { range } from 'es-toolkit';
import { beforeEach, expect, it, vi } from 'vitest';
import { openPermissionSettings } from 'common-components/device/nativeDevice';
import { newDrawing } from 'common-components/testing';
import type { Position } from 'platform/location';
import { permissions } from 'platform/permissions';
import { restart } from 'platform/updates';
import { updateAirInfo } from 'zelto-app-base/airQuality/state';
import { addCameraRollPhotos } from 'zelto-app-base/cameraRoll/state';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { addPosts } from 'zelto-app-base/feed/state';
import { FORM_HOME_PAGE } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import { TIME_DAY } from 'zelto-app-base/model/domain';
import { updateFriendSuggestions } from 'zelto-app-base/people/state';
import { changePermissions, type PermissionStatus } from 'zelto-app-base/permissions/state';
import { openSession } from 'zelto-app-base/session/state';
import { getAppBaseConfigs, setAppBaseConfigs } from 'zelto-app-base/shell/configuration';
import { RESTORE } from 'zelto-app-base/store/reducer';
import { store } from 'zelto-app-base/store/store';
import { setLanguage } from 'zelto-app-base/strings/language';
import { registerHomeDeck } from '../deckHandle';
import { AdMobCard } from './AdMobCard';
import { AirVisualCard } from './AirVisualCard';
import { AppRatingCard } from './AppRatingCard';
import { EndCard } from './EndCard';
import { FriendSuggestionCard } from './FriendSuggestionCard';
import { NewPhotosCard } from './NewPhotosCard';
import { NotificationSettingCard } from './NotificationSettingCard';
import { UpdaterCard } from './UpdaterCard';

/**
 * Hoisted above the imports, so the object exists before an imported module can look for it. Tests
 * set its fields to steer the fake phone.
 */
const phone = vi.hoisted(() => (globalThis.phoneTest = {} as PhoneTest));
/**
 * Hoisted as well, because the mock of the location module below refers to it and is itself moved
 * above the imports.
 */
const getPosition = vi.hoisted(() => vi.fn<() => Promise<Position>>());

// Keeps the rest of the module and replaces one function, so that opening the settings is only
// recorded.
vi.mock('common-components/device/nativeDevice', async (load) => ({
  ...(await load<object>()),
  openPermissionSettings: vi.fn(),
}));
vi.mock('platform/location', () => ({ position: getPosition }));
vi.mock('platform/updates', async (load) => ({ ...(await load<object>()), restart: vi.fn() }));
// The mock returns a thunk, since the result of loadPosts is dispatched; it resolves without
// loading anything.
vi.mock('zelto-app-base/feed/operations', async (load) => ({
  ...(await load<object>()),
  loadPosts: vi.fn(() => () => Promise.resolve()),
}));

const NOW = Date.parse('2026-03-05T08:00:00Z');
const { dispatch } = store;

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  vi.clearAllMocks();
  setLanguage('en');
  phone.events = [];
  // Puts the times for air quality and location back to 0, since earlier tests leave their changes
  // in the shared store.
  dispatch({ type: RESTORE, restored: { airVisualState: { lastSeenTime: 0 }, locationState: { timestamp: 0 } } });
  // Vitest runs a function returned from beforeEach as the cleanup after the test.
  return () => vi.useRealTimers();
});

/**
 * Mounts a card with the store and returns helpers that read or press what is on screen. The
 * button texts start at the first letter, digit or underscore, so anything in front of it is
 * dropped, and a button without such a character is left out.
 */
function draw(card: ReactElement) {
  const { container, draw: render, clear } = newDrawing();
  render(<Provider store={store}>{card}</Provider>);
  // A function rather than a list, because a render can add or remove buttons between two calls.
  const buttons = () => [...container.querySelectorAll<HTMLElement>('[role=button]')];
  return {
    clear,
    text: () => container.textContent,
    /** The labels of all buttons that have a text. */
    texts: () => buttons().flatMap(({ textContent }) => textContent?.match(/\w.*/) ?? []),
    // The whole text of the button has to match. If there is no such button, the click throws and
    // the test fails here.
    press: (text: string) =>
      act(() =>
        buttons()
          .find(({ textContent }) => textContent === text)!
          .click(),
      ),
    // For controls that are known by their label; takes the first match in the document order.
    choose: (name: string) => act(() => container.querySelector<HTMLElement>(`[aria-label="${name}"]`)!.click()),
    count: (selector: string) => container.querySelectorAll(selector).length,
  };
}

it.each<[PermissionStatus, string, 'ask' | 'settings']>([
  ['undetermined', 'TURN ON NOTIFICATIONS', 'ask'],
  ['denied', 'OPEN SETTINGS', 'settings'],
  ['unavailable', 'OPEN SETTINGS', 'settings'],
])('with %s notifications offers "%s"', async (notification, text, way) => {
  // The request is answered with a grant, so the card should end with the thanks, but only in the
  // row that asks.
  const ask = vi.spyOn(permissions, 'requestNotifications').mockResolvedValue({ status: 'granted', settings: { alert: true } });
  if (notification === 'denied') phone.permissions = { check: { notification: 'blocked' } };
  dispatch(changePermissions({ notification }));
  const card = draw(<NotificationSettingCard id="card" />);
  card.press(text);
  // The async form also lets promises settle between timers, which the answer to the request needs
  // before the card can change.
  await act(() => vi.advanceTimersByTimeAsync(500));
  expect(ask).toHaveBeenCalledTimes(way === 'ask' ? 1 : 0);
  expect(openPermissionSettings).toHaveBeenCalledTimes(way === 'settings' ? 1 : 0);
  expect(card.text()?.includes('Thanks')).toBe(way === 'ask');
});

// Each status has its own hint and at most one button; without any way to get a location there is
// none.
it.each<[PermissionStatus, string, string[]]>([
  ['unavailable', 'Screen Time', []],
  ['undetermined', 'Allow Vek accessing', ['TURN ON LOCATION']],
  ['denied', 'Open Vek and allow', ['OPEN SETTINGS']],
  ['restricted', 'Open Vek and allow', ['GET SOME ERRORS']],
  ['authorized', '', ['REFRESH AIR QUALITY']],
])('with %s location shows the right hint and buttons', (location, hint, buttons) => {
  dispatch(changePermissions({ location }));
  const card = draw(<AirVisualCard id="card" />);
  expect(card.text()).toContain(hint);
  expect(card.texts()).toEqual(buttons);
  // Checked right after drawing, with no time advanced: even an authorized card has not asked for
  // the position yet.
  expect(getPosition).not.toHaveBeenCalled();
});

it('finds the position first, shows an error without a reading, and shows the reading when it arrives', () => {
  getPosition.mockRejectedValue(new Error('No signal'));
  vi.spyOn(console, 'log').mockReturnValue();
  dispatch(changePermissions({ location: 'authorized' }));
  const card = draw(<AirVisualCard id="card" />);
  const isSorry = () => card.text()?.includes('Please try again later');
  // After 15 seconds without a reading the card apologizes, although no position was asked for.
  act(() => vi.advanceTimersByTime(15_000));
  expect(isSorry()).toBe(true);
  card.press('REFRESH AIR QUALITY');
  // Counts from the start of the test, so the press made the only request. The apology is gone at
  // once, before the rejection is handled.
  expect(getPosition).toHaveBeenCalledOnce();
  expect(isSorry()).toBe(false);
  // Plain objects inherit a key named "constructor", so looking this value up in one without a
  // check would find a function. The expected text shows nothing for it.
  act(() => void dispatch(updateAirInfo({ city: 'Huế', aqius: 40, mainus: 'constructor' })));
  expect(card.text()).toBe('Air qualityHuế40Fresh');
});

// Five stars open the store page, three do not. Both log one event and save the time of the
// rating.
it.each([
  { stars: '5', opened: 'https://play.google.com/store/apps/details?id=vn.vek', event: { name: 'good_rating' } },
  { stars: '3', opened: undefined, event: { name: 'bad_rating', parameters: { rating: 3 } } },
])('accepts $stars stars once', ({ stars, opened, event }) => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  setAppBaseConfigs({ ...getAppBaseConfigs(), androidPackageName: 'vn.vek' });
  // Installed six days ago, launched seven times and not yet rated: a state in which the card asks
  // for a vote.
  const due = { firstInstallTime: NOW - 6 * TIME_DAY, appLaunchCount: 7, lastRatingTime: 0, goodRating: false };
  dispatch({ type: RESTORE, restored: { appState: due } });
  const card = draw(<AppRatingCard id="card" />);
  card.press('VOTE');
  // The first press came before a star was chosen, and must count for nothing.
  expect(phone.events).toEqual([]);
  card.choose(stars);
  card.press('VOTE');
  expect(open.mock.calls.map(([address]) => address)).toEqual(opened ? [opened] : []);
  expect(phone.events).toEqual([expect.objectContaining(event)]);
  expect(store.getState().appState).toMatchObject({ lastRatingTime: NOW, goodRating: stars === '5' });
  expect(card.text()).toContain('Thanks for your voting');
  // A newly mounted card still says thanks, so the vote is remembered in the store and not in the
  // component.
  card.clear();
  expect(draw(<AppRatingCard id="card" />).text()).toContain('Thanks for your voting');
});

it('shows only a few suggestions until the user reaches the card, and removes ignored people', () => {
  dispatch(openSession({ token: 'lan.1', userId: 'lan' }, false));
  // Makes Person 0 to Person 6, so the single digit in the pattern below is enough to count them.
  const people = range(7).map((index) => ({ id: `person ${index}`, name: `Person ${index}.` }));
  act(() => void dispatch(updateFriendSuggestions({ profiles: people, nextToken: null, refreshed: true })));
  const card = draw(<FriendSuggestionCard id="card" />);
  const names = () => card.text()?.match(/Person \d/g)?.length;
  expect(names()).toBe(4);
  // The focused card is the one whose id equals pageId in the home form, so this moves the user to
  // the card. All 7 people then appear, and stay after the user has left.
  act(() => void dispatch(changeValue(FORM_HOME_PAGE, 'pageId', 'card')));
  expect(names()).toBe(7);
  act(() => void dispatch(changeValue(FORM_HOME_PAGE, 'pageId', undefined)));
  expect(names()).toBe(7);
  // Takes the first of the ignore buttons, which belongs to Person 0.
  card.choose('Ignore');
  expect(names()).toBe(6);
  expect(card.text()).not.toContain('Person 0');
});

// The mocked restart returns, so the card is still mounted for the second press, and only its own
// guard can stop it.
it('restarts only once for an update, even after several taps', () => {
  const card = draw(<UpdaterCard id="card" />);
  card.press('UPDATE');
  card.press('UPDATE');
  expect(restart).toHaveBeenCalledOnce();
});

it('retries an ad every two seconds until it loads, and shows nothing without an ad unit', () => {
  // Drawn before an ad unit is configured, so there is nothing to load.
  expect(draw(<AdMobCard id="card" index={5} />).text()).toBe('');
  setAppBaseConfigs({ ...getAppBaseConfigs(), adMob: { androidBannerUnitId: 'unit' } });
  phone.ads = { bannerFails: true };
  const card = draw(<AdMobCard id="card" index={5} />);
  const isWaiting = () => card.count('[role=progressbar]') === 1;
  // Rounds start at 0, 2001 and 4002 ms. The progress bar is there 1 ms into each round and gone
  // 2000 ms later, when the failed try has ended; the next millisecond starts another.
  for (let tries = 1; tries <= 3; tries += 1) {
    act(() => vi.advanceTimersByTime(1));
    expect(isWaiting()).toBe(true);
    act(() => vi.advanceTimersByTime(2000));
    expect(isWaiting()).toBe(false);
  }
  phone.ads.bannerFails = false;
  act(() => vi.advanceTimersByTime(10_000));
  expect(isWaiting()).toBe(false);
  card.clear();
  // Removing the card must leave no timer behind, or a retry would run for a card that is gone.
  expect(vi.getTimerCount()).toBe(0);
});

it('is empty while there may be more posts, and at the end can reload and go back to the first card', () => {
  const setTabIndex = vi.fn();
  // Stands in for the home screen's own handler, so the jump to the first card can be observed.
  registerHomeDeck(setTabIndex);
  const card = draw(<EndCard id="end-card" />);
  expect(card.text()).toContain('End of content');
  // Adds no posts and changes only the token: a text means that more can be loaded, null that the
  // feed has ended.
  const more = (nextToken?: string | null) => act(() => void dispatch(addPosts({ pageId: '~', feeds: [], nextToken })));
  more('next');
  expect(card.text()).toBe('');
  more(null);
  card.press('REFRESH');
  expect(setTabIndex).toHaveBeenCalledExactlyOnceWith(0);
  expect(loadPosts).toHaveBeenCalledExactlyOnceWith({ refreshed: true });
});

it('shows new photos until it is closed', () => {
  const photo = { id: 'photo', uri: 'file:///photo.jpg', url: 'file:///photo.jpg', creationDate: NOW };
  // The last look was a day before the photo's date, so the photo added below counts as new.
  dispatch({ type: RESTORE, restored: { cameraRollState: { photos: [], newPhotos: [], lastSeen: NOW - TIME_DAY } } });
  const card = draw(<NewPhotosCard id="new-photos-card" />);
  expect(card.text()).toContain('Keep posting to Vek');
  act(() => void dispatch(addCameraRollPhotos([photo])));
  expect(card.text()).toContain('Share new photos');
  card.choose('Close');
  expect(card.text()).toContain('Keep posting to Vek');
});
