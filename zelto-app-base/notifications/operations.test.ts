/*
 * Runs the notification operations with the app's own store against a test service, and checks the
 * list, the paging token and the unseen count in notificationState. Lan has 28 notifications and a
 * page holds 25, so the second page brings 3 and ends the list; the expected sizes rely on each
 * test starting from that data. The token has three states: a string when more can be loaded, null
 * at the end, and undefined when there is no first page to continue from. Faults and delays create
 * the overlaps between requests that the operations must withstand.
 */
import { overtake, startServiceForLan } from 'service/testing';
import { expect, it, vi } from 'vitest';
import { TIME_HOUR } from 'zelto-app-base/model/domain';
import { resetGlobal, trimPersistedData } from 'zelto-app-base/model/globalActions';
import { paths } from 'zelto-app-base/service-client/paths';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import { commentAs } from '../../e2e/service';
import { getNumberOfNotifications, loadMoreNotificationList, refreshNotificationList, seenNotifications } from './operations';
import { handleActivity } from './pushHandlers';

const service = await startServiceForLan();

const { dispatch, getState } = store;
const state = () => getState().notificationState;
const newest = 'thong-bao-1';
/** Number of Lan's unseen notifications; she has read the others. */
const UNSEEN = 7;

it('counts and lists new notifications without marking them as seen', async () => {
  expect(await dispatch(getNumberOfNotifications())).toBe(UNSEEN);
  // The count starts loading the list without waiting for it, so the rows may arrive after the
  // count has been returned.
  await vi.waitFor(() => expect(state().notifications.size).toBe(25));
  expect(state().notifications.get(newest)).toMatchObject({ type: 'feed-reply', seen: false });
  expect(state().notifications.get(newest)).not.toHaveProperty('unread');
  // A precision of -4 allows a difference of up to 5 seconds, which leaves room for the time the
  // calls take.
  expect(Date.now() - state().notifications.get(newest)!.createdTimeMs).toBeCloseTo(0.9 * TIME_HOUR, -4);
  await dispatch(getNumberOfNotifications());
  expect(state().numberOfNotifications).toBe(UNSEEN);
});

it('clears the count with the first page, and loads pages until the end', async () => {
  await dispatch(getNumberOfNotifications());
  expect(await dispatch(refreshNotificationList())).toBe(true);
  expect(state()).toMatchObject({ numberOfNotifications: 0, notifications: { size: 25 } });
  await dispatch(loadMoreNotificationList());
  expect(state()).toMatchObject({ loadMoreToken: null, notifications: { size: 28 } });
  const asked = service.record(paths.getNotificationList);
  // At the end of the list the operation still reports success, but sends no request.
  expect([await dispatch(loadMoreNotificationList()), asked]).toEqual([true, []]);
  expect(await dispatch(getNumberOfNotifications())).toBe(0);
});

it('does not count again what the user has seen while the count was loading', async () => {
  const load = () => dispatch(getNumberOfNotifications());
  // The count is requested first but answered after the refresh has reset it, so the old number
  // may come back for a moment. clearCount then asks again, which is why the test waits for 0.
  await overtake(service, paths.getNumberNotifications, load, () => dispatch(refreshNotificationList()));
  await vi.waitFor(() => expect(state().numberOfNotifications).toBe(0));
});

it('lists notifications that arrive while the count is being cleared', async () => {
  // Holds the clearing open long enough for the comment to arrive before it is done, so the
  // comment never shows up in the count.
  service.fault({ path: paths.clearNumberNotifications, delayMs: 200 });
  const look = dispatch(refreshNotificationList());
  await vi.waitFor(() => expect(state().notifications.size).toBe(25));
  await commentAs(service, 'minh');
  await look;
  // The count that this push triggers is 0, but the push has an id, so the list is loaded anyway.
  // The page holds the new row and 24 known ones, and laid over the 25 loaded rows it makes 26.
  dispatch(handleActivity({ action: 'notify', id: 'new', type: 'feed-reply' }));
  await vi.waitFor(() => expect(state().notifications.size).toBe(26));
});

it('leaves no gap when the first page is reloaded while the next one loads', async () => {
  await dispatch(refreshNotificationList());
  let answer = () => {};
  // Holds back the next page until answer is called; the reload of the first page below overtakes
  // it.
  service.fault({ path: paths.getNotificationList, until: new Promise((resolve) => (answer = resolve)) });
  const next = dispatch(loadMoreNotificationList());
  await commentAs(service, 'minh');
  await dispatch(refreshNotificationList());
  answer();
  expect(await next).toBe(true);
  // The late page belongs to the old token and is not added. The operation asks again with the new
  // token, and 25 rows plus the remaining 4 make 29.
  expect(state()).toMatchObject({ loadMoreToken: null, notifications: { size: 29 } });
});

it('continues from a new first page after old rows were removed, even while the next page was loading', async () => {
  await dispatch(refreshNotificationList());
  const next = dispatch(loadMoreNotificationList());
  dispatch(trimPersistedData());
  const { size } = state().notifications;
  await next;
  // Trimming also removed the token, so the late page is neither added nor requested again.
  expect(state()).toMatchObject({ loadMoreToken: undefined, notifications: { size } });
  // Without a token there is nothing to merge with, so even an automatic refresh replaces the
  // list.
  await dispatch(refreshNotificationList(false));
  expect(state()).toMatchObject({ loadMoreToken: expect.any(String), notifications: { size: 25 } });
});

it('merges new notifications into a longer list, unless there are too many', async () => {
  await dispatch(refreshNotificationList());
  await dispatch(loadMoreNotificationList());
  await commentAs(service, 'minh');
  await dispatch(getNumberOfNotifications());
  // The new first page overlaps the 28 loaded rows, so it adds one row and leaves the token at
  // null.
  await vi.waitFor(() => expect(state()).toMatchObject({ loadMoreToken: null, notifications: { size: 29 } }));
  // a refresh by the user starts the list over
  await dispatch(refreshNotificationList());
  expect(state()).toMatchObject({ loadMoreToken: expect.any(String), notifications: { size: 25 } });
  await dispatch(loadMoreNotificationList());

  // One more than a page holds: the oldest row of the new first page is newer than all loaded
  // ones. Merging would hide a gap, so the list starts over with 25 rows.
  for (let comments = 0; comments < 26; comments += 1) await commentAs(service, 'minh');
  await dispatch(getNumberOfNotifications());
  await vi.waitFor(() => expect(state()).toMatchObject({ loadMoreToken: expect.any(String), notifications: { size: 25 } }));
});

it('marks notifications as read on the service, and locally even if that fails', async () => {
  await dispatch(refreshNotificationList(false));
  await dispatch(seenNotifications([newest]));
  await dispatch(refreshNotificationList(false));
  expect(state().notifications.get(newest)?.seen).toBe(true);

  service.fault({ path: paths.seenNotifications, status: 500 });
  // The error from the service must not undo the local mark.
  await dispatch(seenNotifications(['thong-bao-2']));
  expect(state().notifications.get('thong-bao-2')?.seen).toBe(true);
});

it('marks a notification as read at once, and tells the service until it answers', async () => {
  await dispatch(refreshNotificationList());
  service.fault({ path: paths.seenNotifications, drop: true });
  const told = service.record(paths.seenNotifications);
  const isRead = () => state().notifications.get(newest)?.seen;
  // Not awaited yet, so the next check sees the store before the service has answered.
  const telling = dispatch(seenNotifications([newest]));
  expect(isRead()).toBe(true);
  await telling;
  // The dropped call and its repetition.
  expect(told).toHaveLength(2);
  await dispatch(refreshNotificationList());
  expect(isRead()).toBe(true);
});

it('keeps a notification read that the user opens while the list is loading', async () => {
  await dispatch(refreshNotificationList());
  // The list was requested before the row was opened, so its answer still calls the row unseen and
  // must not overwrite the mark.
  await overtake(
    service,
    paths.getNotificationList,
    () => dispatch(refreshNotificationList()),
    () => dispatch(seenNotifications([newest])),
  );
  expect(state().notifications.get(newest)?.seen).toBe(true);
});

it('keeps list and count when loading fails, and reports it', async () => {
  await dispatch(getNumberOfNotifications());
  await vi.waitFor(() => expect(state().notifications.size).toBe(25));
  const before = state();
  // One failure for each of the two list loads below.
  service.fault({ path: paths.getNotificationList, drop: true, times: 2 });
  service.fault({ path: paths.getNumberNotifications, status: 500 });
  for (const load of [refreshNotificationList(), loadMoreNotificationList(), getNumberOfNotifications()]) {
    expect(await dispatch<Promise<unknown>>(load)).toBeUndefined();
  }
  // Compares identity: a failed load must not even produce an equal copy of the state.
  expect(state()).toBe(before);

  service.fault({ path: paths.clearNumberNotifications, status: 500 });
  expect(await dispatch(refreshNotificationList())).toBe(true);
  // The refresh sets the count to 0 at once. When the service fails to clear it, the count is
  // loaded again and returns to the old number.
  await vi.waitFor(() => expect(state().numberOfNotifications).toBe(UNSEEN));
});

it('loads nothing for guests, and drops replies after signing out', async () => {
  service.fault({ path: paths.getNotificationList, delayMs: 200 });
  // Still waiting for its answer when the session ends on the next line.
  const late = dispatch(refreshNotificationList());
  dispatch(resetGlobal());
  expect(await dispatch(refreshNotificationList())).toBeUndefined();
  dispatch(openSession({ token: 'lan.test2', userId: 'lan' }, true));
  expect(await dispatch(getNumberOfNotifications())).toBeUndefined();
  // The user is the same but the session is new, so the old reply may not fill the list.
  expect(await late).toBeFalsy();
  expect(state().notifications.size).toBe(0);
});
