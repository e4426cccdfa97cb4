/*
 * Runs the post operations against a test service and the real store, and checks both what the
 * user sees at once and what remains after the answer. Faults injected per path delay, refuse or
 * lose requests, while recorders collect what was sent. Many tests dispatch without awaiting, look
 * at the store, and only then wait: the first look proves the optimistic change, the second its
 * confirmation or withdrawal. The store is shared by the tests, and the posts are loaded again
 * before each one.
 */
import { alert } from 'platform/dialogs';
import { phoneTest } from 'platform/phoneTest';
import { startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { FORM_UNSENT_REACTIONS } from 'zelto-app-base/forms/selectors';
import { changeValue } from 'zelto-app-base/forms/state';
import { refreshNotificationList } from 'zelto-app-base/notifications/operations';
import { sendUnsentReactions } from 'zelto-app-base/reactions/unsent';
import * as client from 'zelto-app-base/service-client/posts';
import { paths } from 'zelto-app-base/service-client/paths';
import { store } from 'zelto-app-base/store/store';
import { sentences } from 'zelto-app-base/strings/app';
import { coldIt, deleteFeed, getPostInfos, reactFeed, viewFeeds, zelto } from './operations';

// Replaces the dialogs with mocks, so that alert opens nothing and its calls can be checked.
vi.mock('platform/dialogs');

const service = await startServiceForLan();
const { dispatch, getState } = store;
/**
 * Reads the store at each call, because updates replace the post object.
 */
const post = (id = 'mua-an-gi') => getState().postInfoState.postInfos.get(id);

beforeEach(() => {
  // Forgets earlier calls of alert, so that each test counts just its own.
  vi.resetAllMocks();
  return dispatch(loadPosts());
});

it('marks a deleted post but keeps its data, and removes the mark when the post is back', async () => {
  const { title } = post()!;
  // An answer with nothing but the id is how the service reports a deleted post. The fault is used
  // up by one request, so the second load gets the full post.
  service.fault({ path: paths.getPostInfos, body: { payloads: [{ id: 'mua-an-gi' }] } });
  await dispatch(getPostInfos(['mua-an-gi']));
  // The title survives because the update merges the answer into the stored post.
  expect(post()).toMatchObject({ title, error: true });
  await dispatch(getPostInfos(['mua-an-gi']));
  expect(post()?.error).toBe(false);
});

describe('a reaction', () => {
  // The total for LOVE, the user's own share of it, and the user's last feeling.
  const counts = () => [post()?.reactions?.LOVE, post()?.interact?.reactions?.LOVE, post()?.interact?.lastReaction];

  it('shows at once, adds up, and is corrected only by the answer to the last one', async () => {
    phoneTest!.events = [];
    const sent = service.record(paths.reactFeed);
    expect(counts()).toEqual([14, undefined, 'NEUTRAL']);
    service.fault({ path: paths.reactFeed, delayMs: 100 });
    const reacting = [dispatch(reactFeed('mua-an-gi', 'LOVE')), dispatch(reactFeed('mua-an-gi', 'LOVE'))];
    // Both taps show before any answer: 14 + 2 = 16 in total, 2 of them the user's own.
    expect(counts()).toEqual([16, 2, 'LOVE']);
    reacting.push(dispatch(reactFeed('mua-an-gi', 'WOW')));
    const shown = new Set<string>();
    // Subscribed after the third tap, so from here on each change of the store must show the same
    // counts. An early answer or the list applied too soon would add a second entry to the set.
    const unsubscribe = store.subscribe(() => shown.add(JSON.stringify(counts())));
    // a list requested in between doesn't contain the reactions yet
    await dispatch(loadPosts({ refreshed: true }));
    await Promise.all(reacting);
    unsubscribe();
    expect([...shown]).toEqual([JSON.stringify([16, 2, 'WOW'])]);
    // Equal taps aren't combined into one request.
    expect(sent).toHaveLength(3);
    expect(phoneTest!.events.map(({ name }) => name)).toEqual(['LOVE', 'LOVE', 'WOW']);
    // With nothing pending, the list now brings the service's own counts, which must agree with
    // those shown.
    await dispatch(loadPosts({ refreshed: true }));
    expect(counts()).toEqual([16, 2, 'WOW']);
  });

  it('of type share counts only once and is not shown as a feeling, but is always sent', async () => {
    const sent = service.record(paths.reactFeed);
    // In the second round addReaction finds the user's share and returns just the id, so the
    // counts stay at 1 while the request still goes out.
    for (let times = 1; times <= 2; times += 1) {
      const sharing = dispatch(reactFeed('mua-an-gi', 'SHARE'));
      const interact = { reactions: { SHARE: 1 }, lastReaction: 'NEUTRAL' };
      expect(post()).toMatchObject({ reactions: { SHARE: 1 }, interact });
      await sharing;
    }
    expect(sent).toHaveLength(2);
  });

  it('is sent when there is a connection', async () => {
    const sent = service.record(paths.reactFeed);
    // Simulates a lost connection: the tap shows at once, but its operation stays pending until
    // the connection is back.
    const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
    const reacting = dispatch(reactFeed('mua-an-gi', 'LOVE'));
    expect(counts()).toEqual([15, 1, 'LOVE']);
    // Refreshing while the reaction waits must not wipe it from the display.
    await dispatch(loadPosts({ refreshed: true }));
    expect(sent).toEqual([]);
    // The getter is restored before the event, so that code checking the connection on the event
    // finds it online.
    onLine.mockRestore();
    window.dispatchEvent(new Event('online'));
    await reacting;
    expect(sent).toMatchObject([{ id: 'mua-an-gi', type: 'LOVE' }]);
    expect(counts()).toEqual([15, 1, 'LOVE']);
  });

  it('stays until the next refresh if the service refuses it', async () => {
    service.fault({ path: paths.reactFeed, status: 400 });
    await dispatch(reactFeed('mua-an-gi', 'LOVE'));
    expect(counts()).toEqual([15, 1, 'LOVE']);
    // Gives a reaction that was still kept the chance to go out. The fall from 15 to 14 after the
    // refresh shows that the refused one was given up.
    dispatch(sendUnsentReactions());
    await dispatch(loadPosts({ refreshed: true }));
    expect(counts()).toEqual([14, undefined, 'NEUTRAL']);
  });

  // After a 500 the sender has to try again; with dropReply just the answer is lost, so the repeat
  // may reach a service that has counted the tap already. Both must end at 14 + 1 = 15.
  it.each([{ status: 500 }, { dropReply: true }])('is sent again after %j and counts only once', async (fault) => {
    service.fault({ path: paths.reactFeed, ...fault });
    await dispatch(reactFeed('mua-an-gi', 'LOVE'));
    await dispatch(loadPosts({ refreshed: true }));
    expect(counts()).toEqual([15, 1, 'LOVE']);
  });

  it('is sent again after a restart in the order of the taps, and counts only once', async () => {
    // Listed against the order of their times, so WOW can be the last reaction only if sending
    // goes by time.
    const kept = [
      { kind: 'post', id: 'mua-an-gi', type: 'WOW', cid: 'a', time: 2 },
      { kind: 'post', id: 'mua-an-gi', type: 'LOVE', cid: 'b', time: 1 },
    ] as const;
    // The service already has LOVE under cid b, as if the app had stopped before the answer came.
    // Sending it again with the same cid must leave the count at 1.
    await client.reactFeed('lan.test', kept[1]);
    for (const reaction of kept) dispatch(changeValue(FORM_UNSENT_REACTIONS, reaction.cid, reaction));
    // Recording starts after the direct call, so the two requests expected below are the two kept
    // reactions.
    const sent = service.record(paths.reactFeed);
    dispatch(sendUnsentReactions());
    // The dispatch above isn't awaited, so the test polls until both answers have arrived.
    await vi.waitFor(() => expect(post()?.interact?.reactions).toEqual({ LOVE: 1, WOW: 1 }));
    expect(counts()).toEqual([15, 1, 'WOW']);
    dispatch(sendUnsentReactions());
    expect(sent).toHaveLength(2);
  });
});

it('heating a post counts every step, cooling it counts as one', async () => {
  const cooled = service.record(paths.coldIt);
  await dispatch(zelto('mua-an-gi', 5));
  await dispatch(zelto('mua-an-gi'));
  await dispatch(coldIt('mua-an-gi', 5));
  // Heating adds 5 + 1 = 6. Cooling by 5 adds 1 locally, although the request carries the full 5.
  expect(post()).toMatchObject({ heatCount: 6, coldCount: 1, interaction: { heatCount: 6, coldCount: 1 } });
  expect(cooled).toMatchObject([{ id: 'mua-an-gi', count: 5 }]);
});

it('viewing a post marks its notifications as seen, and is stored after the service has confirmed', async () => {
  await dispatch(refreshNotificationList());
  const { notifications } = getState().notificationState;
  // Needs an unseen notification that belongs to a post, since viewFeeds finds notifications
  // through the post ids.
  const { id, threadId } = notifications.find(({ seen, threadId: thread }) => !seen && Boolean(thread))!;
  service.fault({ path: paths.viewFeeds, status: 500 });
  await dispatch(viewFeeds([threadId!]));
  // Marking notifications runs separately from reporting the view, so it succeeds although that
  // report failed. It isn't awaited by viewFeeds, hence the polling.
  await vi.waitFor(() => expect(getState().notificationState.notifications.get(id)?.seen).toBe(true));
  // The post is marked only after the service has answered, so the failed attempt leaves no trace
  // and the second one can set it.
  expect(post(threadId)?.seen).toBeFalsy();
  await dispatch(viewFeeds([threadId!]));
  expect(post(threadId)?.seen).toBeGreaterThan(0);
});

it('reports no view of a post that the service doesn’t have yet', async () => {
  const sent = service.record(paths.viewFeeds);
  // With the draft filtered out no id is left, so no request is made. The next call sends the
  // remaining id alone.
  await dispatch(viewFeeds(['draft-1']));
  await dispatch(viewFeeds(['draft-1', 'mua-an-gi']));
  expect(sent).toMatchObject([{ ids: ['mua-an-gi'] }]);
});

describe('a deleted or hidden post', () => {
  // For each page, whether it still contains the two posts.
  const lists = () => getState().pageState.pages.map(({ feeds }) => [feeds.has('mua-an-gi'), feeds.has('vop-1')]);
  // Runs after the outer setup and fills several lists and the notifications, so that a removal
  // has more than one place to reach.
  beforeEach(async () => {
    await dispatch(refreshNotificationList());
    for (const pageId of ['~', 'lan', 'minh']) await dispatch(loadPosts({ pageId }));
  });

  it('disappears from all lists at once and permanently, and from the number of the user’s posts', async () => {
    const deletions = [dispatch(deleteFeed('mua-an-gi')), dispatch(deleteFeed('vop-1'))];
    const gone = [false, false];
    // Checked before the deletions are awaited, so the posts must vanish without an answer.
    expect(lists().toObject()).toEqual({ '~': gone, lan: gone, minh: gone });
    expect([post()?.error, post('vop-1')?.error]).toEqual([true, true]);
    await Promise.all(deletions);
    // This number comes from the profile, which deleteFeed loads again after removing the user's
    // own post.
    expect(getState().contactState.contacts.get('lan')?.feedStat?.aliveCount).toBe(5);
    // Loading the posts again must not bring them back.
    await dispatch(getPostInfos(['mua-an-gi', 'vop-1']));
    expect([post()?.error, post('vop-1')?.error]).toEqual([true, true]);
    expect(alert).not.toHaveBeenCalled();
  });

  it.each([
    ['the service refuses', { status: 400 }, sentences.refused],
    ['there were too many requests', { status: 429 }, sentences.notDone],
    ['the service fails', { status: 500 }, sentences.notDone],
    ['there is no connection', { drop: true }, sentences.noInternetConnection],
  ])('comes back with its notifications and an error when %s', async (_name, fault, message) => {
    const listed = () => getState().pageState.pages.map(({ feeds }) => feeds);
    // Kept for comparison: the store replaces its immutable data, so these values don't change
    // with the deletion.
    const before = listed();
    const { notificationState } = getState();
    service.fault({ path: paths.deleteFeed, ...fault });
    const deletion = dispatch(deleteFeed('mua-an-gi'));
    // Notifications about the post go at once too, before the service has refused.
    expect(getState().notificationState.notifications.size).toBeLessThan(notificationState.notifications.size);
    await deletion;
    // Compares by value, since listed builds a new map at each call.
    expect(listed().equals(before)).toBe(true);
    expect(getState().notificationState.notifications.toJS()).toEqual(notificationState.notifications.toJS());
    expect(post()?.error).toBe(false);
    expect(alert).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ message }));
  });

  it('stays away if only the answer of the service was lost', async () => {
    // The service deletes the post but its answer is lost. checkRemoval then asks for the post,
    // gets no valid one and withdraws it.
    service.fault({ path: paths.deleteFeed, dropReply: true });
    const shown = new Set<boolean | undefined>();
    const deletion = dispatch(deleteFeed('vop-1'));
    // Subscribed after the post has been withdrawn locally. A single true in the set means that it
    // didn't reappear even briefly while the outcome was being checked.
    const unsubscribe = store.subscribe(() => shown.add(post('vop-1')?.error));
    await deletion;
    unsubscribe();
    expect([...shown]).toEqual([true]);
    expect(alert).not.toHaveBeenCalled();
  });
});
