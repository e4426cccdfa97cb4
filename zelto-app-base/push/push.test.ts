/*
 * Runs the whole path of a push, from the simulated phone through registration and dispatch to the
 * store, the banner and the requests to the service. Each test starts at a fixed time with a fresh
 * session and newly registered listeners, then sends pushes or taps through globalThis.phoneTest.
 * Time moves only when a test advances it, so delays and pauses are checked to the millisecond.
 * Some handlers are loaded by dynamic import, and tests that depend on them wait for the import
 * before they look at the result.
 */
import { omit } from 'es-toolkit';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { setReduxContext } from 'common-components/registries';
import { request } from 'platform/http';
import { Navigation } from 'platform/navigation';
import { push } from 'platform/push';
import { sentTo } from 'service/testing';
import { addChatCamListener } from 'zelto-app-base/live/pushHandlers';
import { FORM_TOP_NOTIFICATION, getForm } from 'zelto-app-base/forms/selectors';
import { TIME_MIN, TIME_SEC } from 'zelto-app-base/model/domain';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { appearRoute, getCurrentTabIndex, setCurrentTabIndex } from 'zelto-app-base/navigation/routeTracker';
import { updateContacts } from 'zelto-app-base/people/state';
import { addRoomListener } from 'zelto-app-base/rooms/pushHandlers';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { regFirebaseNotifications } from './registration';
import { regFirebaseCloudMessaging } from './token';

// Vitest runs this before the imports, so the object already exists when the imported modules are
// evaluated.
vi.hoisted(() => (globalThis.phoneTest = {}));

vi.mock('platform/http');
vi.mock('zelto-app-base/shell/rootScreens', () => ({ canNotify: () => true }));

const { dispatch, getState } = store;
const phone = globalThis.phoneTest!;
const NOW = Date.parse('2026-03-05T08:00:00Z');
const counts = () => sentTo(paths.getNumberNotifications).length;
const seen = () => sentTo(paths.seenNotifications);

const receive = (data: Record<string, string>) => phone.push!.send(data);
/**
 * A negative age gives a time in the future.
 */
const agedBy = (ms: number) => new Date(NOW - ms).toISOString();

beforeEach(async () => {
  // Clears the answers set by the previous test too, so the default answer of request has to be
  // set again below, before anything is sent.
  vi.resetAllMocks();
  vi.useFakeTimers({ now: NOW });
  phone.events = [];
  vi.mocked(request).mockResolvedValue({ status: 200, json: async () => ({}) });
  // The store is shared by all tests of the file, so what the previous one left has to go before
  // the new session opens.
  dispatch(resetGlobal());
  dispatch(openSession({ token: 'me.secret', userId: 'me' }, false));
  await dispatch(regFirebaseNotifications());
  // Vitest calls the returned function after the test. The timers must still be fake while it
  // advances them, so the real ones come back last.
  return () => {
    // ends the pause between two loads
    vi.advanceTimersByTime(TIME_SEC);
    vi.useRealTimers();
  };
});

it('handles each push once, even if listening was started several times', async () => {
  // The second start, after the one in the setup, must remove the earlier listeners; otherwise the
  // push and the tap below would each be handled twice.
  await dispatch(regFirebaseNotifications());
  receive({ action: 'notify' });
  expect(counts()).toBe(1);
  phone.push!.tap({ data: { action: 'notify', id: 'n' } });
  // A tap is handled only after 300 ms.
  vi.advanceTimersByTime(300);
  expect(seen()).toHaveLength(1);
});

it('ignores pushes after signing out', async () => {
  dispatch(resetGlobal());
  // Lets imports that are still running finish, so that they can't change the state after it has
  // been remembered.
  await vi.dynamicImportSettled();
  const before = getState();
  receive({ action: 'chat-message', id: 'm', ownerId: 'an', ownerName: 'An', text: 'Alo', conversationId: 'c' });
  receive({ action: 'notify', id: 'n', type: 'feed-reply', ownerId: 'an', threadId: 'p' });
  // Gives a handler that was wrongly started the time to load and act; without it, the checks
  // could pass too early.
  await vi.dynamicImportSettled();
  // Compares the object itself: even an equal but newly created state would fail.
  expect(getState()).toBe(before);
  expect(counts()).toBe(0);
});

it('refreshes comments when someone has added to them, but not for each of thousands', () => {
  receive({ action: 'notify', type: 'feed-reply', threadId: 'p', contentId: 'c' });
  // The first push for a post loads its comments at once, without any time passing.
  expect(sentTo(paths.getCommentList)).toMatchObject([{ threadId: 'p' }]);
  // The clock stands still during the loop, so these 3000 pushes all fall into the pause after the
  // first load.
  for (let count = 0; count < 3000; count += 1) receive({ action: 'notify', type: 'feed-reply', threadId: 'q' });
  receive({ action: 'notify', type: 'follow' });
  vi.advanceTimersByTime(TIME_SEC);
  expect(sentTo(paths.getCommentList)).toMatchObject([{ threadId: 'p' }, { threadId: 'q' }]);
  // One load for the first push and one for the 3001 that followed within the pause.
  expect(counts()).toBe(2);
});

// An empty object means that no banner appears. The hot feed sent exactly 3 minutes ago is already
// late, and the one without a threadId has nothing to open.
it.each<[Record<string, string>, object]>([
  [
    { action: 'notify', id: 'n', type: 'comment-mention', ownerId: 'an' },
    { id: 'n', type: 'comment-mention', ownerId: 'an' },
  ],
  [{ action: 'notify', id: 'n', type: 'feed-reaction' }, {}],
  [{ action: 'notify', type: 'feed-reply' }, {}],
  [
    { action: 'hot-feed', threadId: 'p', title: 'An', body: 'Tết' },
    { threadId: 'p', title: 'An', body: 'Tết' },
  ],
  [{ action: 'hot-feed', threadId: 'p', sentTime: agedBy(3 * TIME_MIN) }, {}],
  [{ action: 'hot-feed', title: 'An' }, {}],
])('%j shows the banner: %j', (data, shown) => {
  receive(data);
  const form = getForm(FORM_TOP_NOTIFICATION, getState);
  // Leaves out fields that aren't taken from the push, so the rows list only the content.
  expect(omit(form, ['notificationType', '_updateTime_'])).toEqual(shown);
});

it('registers the push token with the service, again when it changes, but never for guests', async () => {
  const added = () => sentTo(paths.addNotificationToken).map(({ token }) => token);
  await dispatch(regFirebaseCloudMessaging());
  await dispatch(regFirebaseCloudMessaging());
  const { fcmToken } = getState().appState;
  expect(fcmToken).toBeTruthy();
  phone.push!.changeToken('changed');
  expect(getState().appState.fcmToken).toBe('changed');
  // Lets waiting promises continue without moving the clock.
  await vi.advanceTimersByTimeAsync(0);
  // Registering twice sends the same token twice; the change on the phone then sends the new one
  // by itself.
  expect(added()).toEqual([fcmToken, fcmToken, 'changed']);

  dispatch(resetGlobal());
  await dispatch(regFirebaseCloudMessaging());
  // A guest's token is still read from the phone and stored, but the number of requests stays at
  // three.
  expect(getState().appState.fcmToken).toBe(fcmToken);
  expect(added()).toHaveLength(3);
});

it('registers the push token again if the request is lost, and for the last user who has signed in', async () => {
  // Reads the calls of request directly, because the user is recognised by the access token in the
  // headers.
  const registrations = () =>
    vi
      .mocked(request)
      .mock.calls.flatMap(([address, { headers }]) =>
        address.endsWith(paths.addNotificationToken) ? [headers!['X-ACCESS-TOKEN']] : [],
      );
  // Only the next request is lost; later ones get the answer from the setup.
  vi.mocked(request).mockRejectedValueOnce(new Error('Network request failed'));
  await dispatch(regFirebaseCloudMessaging());
  dispatch(openSession({ token: 'you.secret', userId: 'you' }, false));
  await dispatch(regFirebaseCloudMessaging());
  await vi.advanceTimersByTimeAsync(TIME_SEC);
  // The lost request is repeated with the token of the user it was made for, although another has
  // signed in since. The registration of that second user follows.
  expect(registrations()).toEqual(['me.secret', 'me.secret', 'you.secret']);
});

describe('a late push', () => {
  const permission = { action: 'permission-changed', scope: 'global', permission: 'comment', status: 'denied' };

  // The first two rows are one millisecond apart, on both sides of the limit. A time in the future
  // and one that can't be read both count as fresh.
  it.each([
    { sentTime: agedBy(3 * TIME_MIN - 1), isHandled: true },
    { sentTime: agedBy(3 * TIME_MIN), isHandled: false },
    { sentTime: agedBy(-TIME_MIN), isHandled: true },
    { sentTime: 'yesterday', isHandled: true },
  ])('sent at $sentTime still changes the state: $isHandled', ({ sentTime, isHandled }) => {
    receive({ ...permission, sentTime });
    expect(getState().authenState.permissions).toEqual(isHandled ? { comment: 'denied' } : undefined);
  });

  it('still brings new content', () => {
    // An hour is far beyond the limit, but the age isn't checked for this action.
    receive({ action: 'notify', sentTime: agedBy(60 * TIME_MIN) });
    expect(counts()).toBe(1);
  });

  // 'constructor' is a name that every plain object inherits, so a lookup in an object instead of
  // a Map would find something for it.
  it.each<Record<string, string>>([
    { ...permission, scope: 'room' },
    { ...permission, status: '' },
    { action: 'constructor' },
    {},
  ])('%j does nothing', (data) => {
    const before = getState();
    receive(data);
    expect(getState()).toBe(before);
  });
});

it('reports who enters and leaves rooms and streams, until the listener is removed', async () => {
  const changed = vi.fn();
  // The same function is registered twice for rooms, yet each push below calls it once, since the
  // listeners are kept in a Set.
  const remove = [
    addRoomListener('changeState', changed),
    addRoomListener('changeState', changed),
    addChatCamListener('changeSubcriber', changed),
  ];
  // An unknown event registers nothing but still returns a function that can be called.
  addRoomListener('anything', changed)();

  receive({ action: 'room-member-attend', roomId: 'r', userId: 'an', noMembers: '12' });
  receive({ action: 'room-member-leave', roomId: 'r', userId: 'an' });
  receive({ action: 'stream-subscribe', streamerId: 's', noSubscribers: '3' });
  receive({ action: 'stream-unsubscribe', streamerId: 's' });
  await vi.dynamicImportSettled();
  // Numbers arrive as text and are passed on as numbers. If they are missing, a room reports
  // undefined and a stream reports 0.
  expect(changed.mock.calls.flat()).toEqual([
    { action: 'room-member-attend', roomId: 'r', members: [{ id: 'an' }], noMembers: 12 },
    { action: 'room-member-leave', roomId: 'r', memberIds: ['an'], noMembers: undefined },
    { streamerId: 's', noSubscribers: 3, subcribe: true },
    { streamerId: 's', noSubscribers: 0, subcribe: false },
  ]);

  // Removing the first registration also ends the second, whose own function in remove[1] is never
  // called. The count therefore stays at four after two more pushes.
  remove[0]!();
  remove[2]!();
  receive({ action: 'room-member-leave', roomId: 'r', userId: 'an' });
  receive({ action: 'stream-unsubscribe', streamerId: 's' });
  await vi.dynamicImportSettled();
  expect(changed).toHaveBeenCalledTimes(4);
});

describe('the online status', () => {
  const contact = (id: string) => getState().contactState.contacts.get(id);
  const tell = (fields: Record<string, string>) => receive({ action: 'online-status', ownerId: 'an', ...fields });

  it('is stored for people with a loaded profile', () => {
    // The status is stored only for a contact that is already there.
    dispatch(updateContacts([{ id: 'an', auditLevel: 'good' }]));
    tell({ status: 'online' });
    expect(contact('an')).toMatchObject({ isChatContact: true, onlineStatus: { status: 'online', lastOnline: NOW } });
    const lastOnline = agedBy(TIME_MIN);
    tell({ status: 'offline', lastOnline });
    // An unknown status is ignored, so the offline status from the previous push must remain.
    tell({ status: 'dancing' });
    expect(contact('an')?.onlineStatus).toEqual({ status: 'offline', lastOnline });
  });

  it('loads the profile of other people', async () => {
    tell({ status: 'online' });
    // The request for the profile isn't expected at once, only within two seconds.
    await vi.advanceTimersByTimeAsync(2000);
    expect(sentTo(paths.getUserProfile)).toEqual([{ ids: ['an'] }]);
    // The default answer is an empty object, so no contact comes of it.
    expect(contact('an')).toBeUndefined();
  });
});

describe('a tapped notification', () => {
  // Waits exactly as long as a tap is held back before it opens anything.
  const tap = async (data: Record<string, string>, notificationId?: string) => {
    phone.push!.tap({ notificationId, data });
    await vi.advanceTimersByTimeAsync(300);
  };
  const events = () => phone.events!.map(({ name }) => name);

  // The page has to appear while tab 3 is current, because that ties it to this tab. Going back to
  // tab 0 afterwards makes a switch to tab 3 visible in the tests.
  beforeEach(() => {
    setCurrentTabIndex(3);
    appearRoute('NOTIFICATION_PAGE', 'NOTIFICATION_PAGE');
    setCurrentTabIndex(0);
  });

  const about = { threadId: 'p', contentId: 'c' };
  // Rows without opens expect no screen and no change of tab. The event is separate from that: a
  // tapped reaction opens nothing but is still logged, whereas a hot feed without a threadId
  // isn't.
  it.each([
    { data: { action: 'notify', type: 'comment-reply', ...about }, opens: 'comment', event: ['zelto_open_by_feed'] },
    { data: { action: 'notify', type: 'comment-mention', ...about }, opens: 'feed', event: ['zelto_open_by_feed'] },
    { data: { action: 'notify', type: 'feed-reaction', ...about }, event: ['zelto_open_by_feed'] },
    { data: { action: 'hot-feed', ...about }, opens: 'feed', event: ['zelto_open_by_hot_news'] },
    { data: { action: 'hot-feed' }, event: [] },
    { data: {}, event: [] },
  ])('$data opens on its tab: $opens', async ({ data, opens, event }) => {
    const push = vi.spyOn(Navigation, 'push').mockResolvedValue('p');
    await tap(data as Record<string, string>);
    const passProps = { id: 'p', contentType: opens, targetCommentId: 'c' };
    const screen = ['NOTIFICATION_PAGE', { name: 'FEED_DETAIL_PAGE', id: 'p', passProps }];
    expect(push.mock.calls).toEqual(opens ? [screen] : []);
    expect(getCurrentTabIndex()).toBe(opens ? 3 : 0);
    expect(events()).toEqual(event);
  });

  it('about a livecam opens the video', async () => {
    // The operation returns a thunk, so the replacement does too.
    const openChatCamPlayer = vi.fn((_request: object) => async () => undefined);
    setReduxContext({ openChatCamPlayer }, store);
    await tap({ action: 'notify', type: 'livestream', streamerId: 'an' });
    expect(openChatCamPlayer).toHaveBeenCalledExactlyOnceWith({ streamerId: 'an', initTabIndex: 0 });
  });

  it('is marked as seen after a moment, and then the count is loaded again', async () => {
    phone.push!.tap({ data: { action: 'notify', id: 'n' } });
    vi.advanceTimersByTime(299);
    expect(seen()).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(seen()).toEqual([{ ids: ['n'] }]);
    // The count is loaded 3000 ms after the notification was marked as seen, which is 3300 ms
    // after the tap.
    vi.advanceTimersByTime(2999);
    expect(counts()).toBe(0);
    vi.advanceTimersByTime(1);
    expect(counts()).toBe(1);
  });

  it('is also opened when it has started the app', async () => {
    const notification = { data: { action: 'notify', id: 'n' } };
    // Applies to one call only, the one made by the registration on the next line.
    vi.spyOn(push, 'launchNotification').mockResolvedValueOnce({ notification });
    await dispatch(regFirebaseNotifications());
    vi.advanceTimersByTime(300);
    expect(seen()).toEqual([{ ids: ['n'] }]);
  });

  it('that was only a reminder opens nothing', async () => {
    // The data alone would open the post 'p'; the id of the notification takes precedence.
    await tap({ action: 'hot-feed', threadId: 'p' }, 'zelto-engagement-notification-id');
    expect(events()).toEqual(['zelto_open_by_reminder']);
    expect(getCurrentTabIndex()).toBe(0);
  });
});
