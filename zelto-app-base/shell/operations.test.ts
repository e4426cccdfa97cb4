/*
 * Runs the app's start and its changes between front and background against the real store, with
 * faked time and HTTP answers. `start` plays a launch and `enter` a later change; both set the
 * phone's state first and then tell the app. Results are read from the store, from the requests
 * that `sentTo` finds and from spies on the platform. The store and the state of the modules
 * outlive a test, so the setup resets the store and its clean-up sends the app to the background.
 */
import { afterAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { reduxContext } from 'common-components/registries';
import { auth } from 'platform/auth';
import { request } from 'platform/http';
import * as layout from 'platform/layout';
import { Navigation } from 'platform/navigation';
import { permissions } from 'platform/permissions';
import { push } from 'platform/push';
import { sentTo } from 'service/testing';
// import it here, or loading it later would affect other tests
import 'zelto-app-base/chat/offered';
import 'zelto-app-base/session/accountLists';
import { changeLocations } from 'zelto-app-base/airQuality/place/state';
import { TIME_DAY, TIME_MIN, TIME_SEC } from 'zelto-app-base/model/domain';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { addNotifications } from 'zelto-app-base/notifications/state';
import { updateContacts } from 'zelto-app-base/people/state';
import { changePermissions } from 'zelto-app-base/permissions/state';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { RESTORE } from 'zelto-app-base/store/reducer';
import { store } from 'zelto-app-base/store/store';
import { changeAppState, onAppStart } from './operations';
import { beginRoots, rootName } from './rootScreens';
import type { AppState, LifecycleState } from './state';

// Hoisted above the imports, so that the object already exists while the imported modules are
// evaluated. `enter` and `start` later expect `changeAppState` on it.
vi.hoisted(() => (globalThis.phoneTest = {}));

vi.mock('platform/http');

const { dispatch, getState } = store;
const NOW = Date.parse('2026-03-05T08:00:00Z');
const launches = () => getState().appState.appLaunchCount;
const presence = () => sentTo(paths.keepActive).map(({ status }) => status);
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const lay = (appState: Partial<AppState>) => dispatch({ type: RESTORE, restored: { appState } });

/** Changes the phone's state and tells the app about it. */
function enter(state: LifecycleState): void {
  globalThis.phoneTest!.changeAppState!(state);
  dispatch(changeAppState(state));
}

async function start(state: LifecycleState): Promise<void> {
  globalThis.phoneTest!.changeAppState!(state);
  await dispatch(onAppStart());
  // `onAppStart` doesn't wait for everything it starts, so pending promise callbacks get a chance
  // to run here.
  await pass(0);
}

// Waits for modules that are still being imported, so that they don't arrive after the tests have
// ended.
afterAll(() => vi.dynamicImportSettled());

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  // Also removes the answers given to mocks, so the ones below must be set after it.
  vi.resetAllMocks();
  vi.mocked(request).mockResolvedValue({ status: 200, json: async () => ({ anonymous: false }) });
  vi.spyOn(Navigation, 'setRoot').mockResolvedValue();
  // `onAppStart` waits for a paint before it loads lists; here the wait ends at once.
  vi.spyOn(layout, 'nextPaint').mockResolvedValue();
  beginRoots(() => undefined);
  dispatch(resetGlobal());
  dispatch(openSession({ token: 'me.secret', userId: 'me' }, false));
  // An install time of now keeps the notification question away, as zero milliseconds is less than
  // the required day.
  lay({ termAccepted: true, appLaunchCount: 0, currentAppState: 'active', lastBackgroundTime: 0, firstInstallTime: NOW });
  // Vitest runs the returned function after the test. Going to the background ends the presence
  // reports while the fake timers still exist.
  return async () => {
    enter('background');
    vi.useRealTimers();
  };
});

describe('the first screen', () => {
  const guest = openSession({ token: 'guest.secret', userId: 'guest' }, true);
  const anonymousUser = { isAnonymous: true, getIdToken: async () => 'guest' };
  const phoneUser = { isAnonymous: false, phoneNumber: '+84900000001', getIdToken: async () => 'phone' };

  it.each([
    { who: 'a guest', termAccepted: false, root: 'terms' },
    { who: 'a guest', termAccepted: true, root: 'home' },
    { who: 'a signed-in user', termAccepted: false, root: 'home' },
    { who: 'somebody with a verified number', termAccepted: false, root: 'home' },
  ])('is $root for $who, terms accepted $termAccepted', async ({ who, termAccepted, root }) => {
    if (who !== 'a signed-in user') dispatch(guest);
    const isVerified = who === 'somebody with a verified number';
    // The guest and the person with a verified number have the same guest session in the store;
    // what tells them apart is this user, who either is anonymous or has a phone number.
    vi.spyOn(auth, 'currentUser').mockResolvedValue(isVerified ? phoneUser : anonymousUser);
    vi.mocked(request).mockImplementation(async (address) => {
      const session = { token: 'new.secret', userId: 'new' };
      return {
        status: 200,
        json: async () => (address.endsWith(paths.authenticate) ? session : { anonymous: who === 'a guest' }),
      };
    });
    lay({ termAccepted });
    await start('active');
    // `rootName` is a live ES binding, so it gives the value after the start.
    expect(rootName).toBe(root === 'terms' ? 'ROOT_TERM' : 'ROOT_HOME');
    // `acceptTerm` opens the home screen and `openFirstScreen` then asks for it again, yet the
    // root must be set a single time.
    expect(Navigation.setRoot).toHaveBeenCalledOnce();
    expect(getState().appState.termAccepted).toBe(root === 'home');
    expect(sentTo(paths.authenticate)).toHaveLength(who === 'a signed-in user' ? 0 : 1);
  });
});

it('when started in the background, loads lists and reports the user only after they open the app', async () => {
  // The start writes 'background' to the store. Without that, the restored 'active' would make
  // `changeAppState` ignore the later opening.
  await start('background');
  await pass(TIME_MIN);
  expect([launches(), presence(), sentTo(paths.getChatContactList)]).toEqual([0, [], []]);

  enter('active');
  await vi.waitFor(() => expect(sentTo(paths.getChatContactList)).toContainEqual({ size: 2000 }));
  expect([launches(), presence()]).toEqual([1, ['online']]);
});

it('shows the unseen count on the app icon while hidden, and removes it when the user has looked', async () => {
  const setBadge = vi.spyOn(push, 'setBadge').mockResolvedValue();
  vi.mocked(request).mockResolvedValue({ status: 200, json: async () => ({ anonymous: false, unseenCount: 3 }) });
  await start('background');
  enter('active');
  await pass(0);
  enter('background');
  // The 0 comes from `goToBackground`; comparing the whole list also rules out further badge
  // changes.
  expect(setBadge.mock.calls).toEqual([[3], [0]]);
});

// One millisecond short of a day isn't enough, exactly a day is, and a guest isn't asked even
// then.
it.each([
  { who: 'a user', installedFor: TIME_DAY - 1, isAsked: false },
  { who: 'a user', installedFor: TIME_DAY, isAsked: true },
  { who: 'a guest', installedFor: TIME_DAY, isAsked: false },
])('$who, installed $installedFor ms ago, is asked about notifications: $isAsked', async ({ who, installedFor, isAsked }) => {
  const ask = vi.spyOn(permissions, 'requestNotifications').mockResolvedValue({ status: 'blocked', settings: {} });
  dispatch(openSession({ token: 'token', userId: 'me' }, who === 'a guest'));
  dispatch(changePermissions({ notification: 'undetermined' }));
  lay({ firstInstallTime: NOW - installedFor });
  await start('active');
  expect(ask).toHaveBeenCalledTimes(isAsked ? 1 : 0);
});

describe('returning to the app', () => {
  // The limit is five minutes after the last state change, tested on both sides. For inactive and
  // then background, three minutes each, six have passed since the app was in front but just three
  // since the last change, so nothing is refreshed. With an empty path the app enters 'active'
  // while it is active, which is ignored.
  it.each([
    { path: ['background'], away: 10 * TIME_SEC, refreshes: false },
    { path: ['background'], away: 5 * TIME_MIN - 1, refreshes: false },
    { path: ['background'], away: 5 * TIME_MIN, refreshes: true },
    { path: ['inactive'], away: 6 * TIME_MIN, refreshes: true },
    { path: ['inactive', 'background'], away: 3 * TIME_MIN, refreshes: false },
    { path: [], away: 0, refreshes: false },
  ] as const)('$away ms after the last of $path refreshes everything: $refreshes', async ({ path, away, refreshes }) => {
    await start('active');
    for (const state of path) {
      enter(state);
      await pass(away);
    }
    enter('active');
    await pass(0);
    expect(launches()).toBe(refreshes ? 2 : 1);
  });

  it('after a long time removes old data, sets everyone offline and reloads everything', async () => {
    await start('active');
    const onlineStatus = { status: 'online', lastOnline: NOW };
    dispatch(updateContacts([{ id: 'an', auditLevel: 'good', connect: true, onlineStatus }]));
    dispatch(addNotifications({ notifications: [{ id: 'n', type: 'feed-reply', seen: true, createdTimeMs: NOW }] }));
    enter('background');
    await pass(TIME_DAY);
    // `mockClear` forgets the calls but keeps the answers, so the counts below are those of the
    // return alone.
    vi.mocked(request).mockClear();
    enter('active');
    await pass(0);
    expect(getState().contactState.contacts.get('an')?.onlineStatus?.status).toBe('offline');
    expect(getState().notificationState.notifications.size).toBe(0);
    const { addNotificationToken, getChatContactList, getFriends, getFriendSuggestions, getNumberNotifications } = paths;
    const expected = [addNotificationToken, getChatContactList, getFriends, getFriendSuggestions, getNumberNotifications];
    // Keeps the paths that weren't requested exactly once, so a failure names them.
    expect(expected.filter((path) => sentTo(path).length !== 1)).toEqual([]);
    await vi.waitFor(() => expect(sentTo(paths.getConversationList)).toEqual([{}, { filter: 'mention' }]));
  });

  it('reports the user only every 30 seconds, even after several returns', async () => {
    await start('active');
    // If a return started another timer beside the running one, the next minute would give more
    // than the two reports at 30 and 60 seconds.
    for (const state of ['background', 'active', 'inactive', 'active', 'active'] as const) enter(state);
    await pass(0);
    vi.mocked(request).mockClear();
    await pass(60 * TIME_SEC);
    expect(presence()).toEqual(['online', 'online']);
    enter('background');
    await pass(60 * TIME_SEC);
    expect(presence()).toEqual(['online', 'online', 'offline']);
  });

  it('reports the position as soon as it is known', async () => {
    await start('active');
    dispatch(changeLocations(10.8, 106.7, NOW));
    await pass(30 * TIME_SEC);
    const reports = sentTo(paths.keepActive);
    expect([reports[0], reports.at(-1)]).toEqual([
      { status: 'online' },
      { status: 'online', location: { lat: 10.8, lng: 106.7 } },
    ]);
  });

  it('cancels the reminder that was scheduled for a day later', async () => {
    await start('active');
    enter('background');
    await pass(0);
    expect(await push.scheduled()).toMatchObject([{ fireDate: NOW + TIME_DAY, title: expect.any(String) }]);
    enter('active');
    await pass(0);
    // On return, `clearNotifications` cancels whatever is still scheduled.
    expect(await push.scheduled()).toEqual([]);
  });
});

it('closes the small player and the user’s camera 20 seconds after leaving, unless the user returns', async () => {
  const dismissPlayInPlay = vi.fn(() => async () => undefined);
  reduxContext.reduxStore = store;
  reduxContext.dismissPlayInPlay = dismissPlayInPlay;
  const closeOwnCamAndOverlays = vi.fn(() => async () => undefined);
  reduxContext.closeOwnCamAndOverlays = closeOwnCamAndOverlays;
  await start('active');
  enter('background');
  await pass(10 * TIME_SEC);
  enter('active');
  await pass(30 * TIME_SEC);
  enter('background');
  await pass(20 * TIME_SEC - 1);
  const countClosed = () => [dismissPlayInPlay.mock.calls.length, closeOwnCamAndOverlays.mock.calls.length];
  // The first stay in the background ended after 10 seconds and its timer was dropped; the second
  // is one millisecond short of 20 seconds.
  expect(countClosed()).toEqual([0, 0]);
  await pass(60 * TIME_SEC);
  expect(countClosed()).toEqual([1, 1]);

  enter('active');
  enter('background');
  // iPhones suspend hidden pages, so the timer doesn't run
  vi.setSystemTime(Date.now() + 20 * TIME_SEC);
  // Coming back finds the closing overdue by the clock and does it at once, although the timer
  // hasn't fired.
  enter('active');
  expect(countClosed()).toEqual([2, 2]);
});
