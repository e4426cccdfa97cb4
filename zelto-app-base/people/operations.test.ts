/*
 * Runs the people operations against a test service and the real store, and reads the results from
 * the state. Replies can be replaced, refused, delayed or lost, which lets the tests fix the order
 * in which answers and user actions meet. Much of it concerns such overlaps: a late answer must
 * not undo a newer change, fill a refreshed list with old pages, or reach the next user. The store
 * and the service are shared, so people changed by one test can still be there in a later one.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { overtake, startServiceForLan } from 'service/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import * as dialogs from 'platform/dialogs';
import { addComments } from 'zelto-app-base/comments/state';
import { loadComments } from 'zelto-app-base/comments/threads/operations';
import { loadPosts } from 'zelto-app-base/feed/operations';
import { addPosts } from 'zelto-app-base/feed/state';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import { paths } from 'zelto-app-base/service-client/paths';
import { ApiError } from 'zelto-app-base/service-client/request';
import { openSession } from 'zelto-app-base/session/state';
import { store } from 'zelto-app-base/store/store';
import {
  blockUsers,
  exploreAroundFriends,
  exploreFriends,
  getBlockedList,
  getChatContactList,
  getFriends,
  getFriendSuggestions,
  getMatchedFriends,
  getUserProfiles,
  removeChatContacts,
  removeFriendSuggestions,
  setFollow,
  syncContacts,
  unblockUsers,
  updateAccountInfo,
} from './operations';
import { updateContacts, updateFriendSuggestions } from './state';

const service = await startServiceForLan();
const { dispatch, getState } = store;
const contact = (id: string) => getState().contactState.contacts.get(id);
const person = (id: string) => ({ id, name: id, auditLevel: 'good' });
/**
 * Replaces one reply of the path. Several calls line up, and the requests use them in that order;
 * after that the service answers by itself again.
 */
const reply = (path: string, payload: object, delayMs?: number) => service.fault({ path, delayMs, body: { payload } });
const refuse = (path: string) => service.fault({ path, status: 400 });

// The message box is silenced but counted, which is how the tests tell a reported failure from a
// silent one.
beforeEach(() => void vi.spyOn(dialogs, 'alert').mockReturnValue(undefined as never));

describe('loading profiles', () => {
  let asked: { ids: string[] }[];
  const fetched = () => asked.map(({ ids }) => ids.join(' '));

  beforeEach(() => {
    asked = service.record(paths.getUserProfile) as typeof asked;
    // Only the clock and the timeouts are faked. The other timers stay real, so that the exchange
    // with the service can still proceed.
    vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
    // Vitest runs the returned function after each test, which gives the real timers back.
    return () => vi.useRealTimers();
  });

  // One id arrives per second, so the quiet time of two seconds never passes. The first request
  // sets the deadline to second 10: at second 9, `j` may wait only one more second, and `a` to `j`
  // are sent. `k` starts a new batch at second 10, and `n` at second 13 is the last, so the rest
  // goes out at second 15.
  it('combines all requests within two seconds, and sends at least every ten seconds while more keep coming', async () => {
    for (const id of 'abcdefghijklmn') {
      // The repeated and the empty id must not show up in the request.
      await dispatch(getUserProfiles({ ids: [id, id, ''] }));
      await vi.advanceTimersByTimeAsync(1000);
    }
    await vi.advanceTimersByTimeAsync(1000);
    // The timers have fired by now, but the requests travel in real time, so this has to poll.
    await vi.waitFor(() => expect(fetched()).toEqual(['a b c d e f g h i j', 'k l m n']));
  });

  it('skips people whose profile is recent enough', async () => {
    // Moves the clock past the quiet time and expects exactly one more request, so each call below
    // makes one batch.
    async function fetchAll(ids: string[], refresh?: boolean) {
      await dispatch(getUserProfiles({ ids, refresh }));
      const { length } = asked;
      await vi.advanceTimersByTimeAsync(2000);
      await vi.waitFor(() => expect(asked).toHaveLength(length + 1));
    }
    // `good` and `low` have just been stored with a name and count as fresh. `minh` has no name,
    // so it is loaded however new the entry is.
    dispatch(updateContacts([person('good'), { id: 'low', auditLevel: 'low' }, { id: 'minh' }]));
    await fetchAll(['good', 'low', 'minh']);
    await vi.waitFor(() => expect(contact('minh')?.name).toBe('Trần Minh'));
    // Four minutes are more than the three that a profile with a low audit level lasts, but less
    // than the ten of the others. So only `low` is loaded again, until `refresh` asks for `good`
    // as well.
    vi.setSystemTime(Date.now() + 4 * TIME_MIN);
    await fetchAll(['good', 'low']);
    await fetchAll(['good'], true);
    expect(fetched()).toEqual(['minh', 'low', 'good']);
  });
});

describe('loading lists of people', () => {
  const list = () => getState().contactState;

  it.each([
    ['suggestions', paths.getFriendSuggestions, getFriendSuggestions, () => list().friendSuggestionIds],
    ['people to explore', paths.exploreFriends, exploreFriends, () => list().exploredFriendIds],
    ['people around', paths.exploreAroundFriends, exploreAroundFriends, () => list().aroundFriendIds],
    ['matches', paths.getMatchedFriendList, getMatchedFriends, () => list().matchedFriends.keySeq()],
  ])('%s: a failure ends the list until a refresh, which starts it over', async (_name, path, getPage, getIds) => {
    // The reply carries the person both as a profile and as a match, so one helper serves all four
    // lists.
    const replyPage = (id: string, nextToken: string) =>
      reply(path, { profiles: [person(id)], matches: [{ profile: person(id) }], nextToken });
    const asked = service.record(path);
    replyPage('a', 'more');
    replyPage('b', 'rest');
    // Meant for the third request, the refresh. It leaves a null token, so the fourth call sends
    // nothing and three requests are recorded, while `a` and `b` stay listed.
    refuse(path);
    await dispatch(getPage(10));
    await dispatch(getPage(10));
    await dispatch(getPage(20, true));
    await dispatch(getPage(10));
    expect(asked).toEqual([{ size: 10 }, { size: 10, nextToken: 'more' }, { size: 20 }]);
    expect([...getIds()]).toEqual(['a', 'b']);
    replyPage('c', 'more');
    // A refresh ignores the null token, and its page replaces the old people instead of following
    // them.
    await dispatch(getPage(20, true));
    expect([...getIds()]).toEqual(['c']);
  });

  it('leaves no gap when a list is refreshed while its next page loads', async () => {
    await dispatch(getFriendSuggestions(2));
    // Only delays the next page, so that the refresh below finishes first.
    service.fault({ path: paths.getFriendSuggestions, delayMs: 100 });
    const next = dispatch(getFriendSuggestions(2));
    await dispatch(getFriendSuggestions(3, true));
    // The state right after the refresh. The late page continues a list that is no longer shown,
    // so it must change neither the people nor the token.
    const { friendSuggestionIds, suggestionNextToken } = list();
    await next;
    expect(list()).toMatchObject({ friendSuggestionIds, suggestionNextToken });
    expect(friendSuggestionIds.size).toBe(3);
  });

  it('starts over when the service returns no next page of people to explore', async () => {
    const asked = service.record(paths.exploreFriends);
    reply(paths.exploreFriends, { profiles: [person('a')], nextToken: 'more' });
    reply(paths.exploreFriends, { profiles: [person('b')] });
    // Page two brings no token, so the third call asks for the first page again. The fourth sends
    // nothing, because the third answer has ended the list; hence three requests for four calls.
    for (let page = 1; page <= 4; page += 1) await dispatch(exploreFriends(5));
    expect(asked).toEqual([{ size: 5 }, { size: 5, nextToken: 'more' }, { size: 5 }]);
  });
});

it('keeps changes to chat contacts made while their list was loading', async () => {
  dispatch(
    updateContacts([
      { ...person('a'), isChatContact: true },
      { ...person('b'), isChatContact: true },
    ]),
  );
  // The refresh fails after 100 ms, which leaves time for the changes below.
  service.fault({ path: paths.getChatContactList, status: 400, delayMs: 100 });
  const refresh = dispatch(getChatContactList({ refresh: true }));
  // Taken before the answer, to show below that the refresh renews the time even though the list
  // failed to load.
  const { updateTime = 0 } = contact('a')!;
  dispatch(
    updateContacts([
      { id: 'a', onlineStatus: { status: 'online' } },
      { id: 'b', isChatContact: false },
    ]),
  );
  expect(await refresh).toBeUndefined();
  expect(contact('a')).toMatchObject({ onlineStatus: { status: 'online' } });
  // Ninety instead of 100 allows for timers that fire a little early.
  expect(contact('a')!.updateTime).toBeGreaterThanOrEqual(updateTime + 90);
  // The refresh picks the chat contacts after the answer, so `b`, who left in the meantime, isn't
  // made one again.
  expect(contact('b')).toMatchObject({ isChatContact: false });
});

it('asks which chat contacts are live', async () => {
  const asked = service.record(paths.getChatCamList);
  await dispatch(getChatContactList({}));
  // The live feature is loaded by a dynamic import, and the request can only follow after that.
  await vi.dynamicImportSettled();
  await vi.waitFor(() => expect(asked).toEqual([{ scope: 'chatlist' }]));
});

it('marks people by the list they come from, and returns the next page token', async () => {
  reply(paths.getBlockedList, { profiles: [person('a')], nextToken: 'more' });
  expect(await dispatch(getBlockedList({}))).toEqual({ nextToken: 'more' });
  expect(contact('a')?.blocking).toBe(true);

  // An empty page ends the list even if the service sends a token with it; otherwise a caller
  // could go on asking forever.
  reply(paths.getBlockedList, { profiles: [], nextToken: 'more' });
  expect(await dispatch(getBlockedList({}))).toEqual({ nextToken: null });

  // Unblocking is shown at once, so a refusal has to bring the mark back and tell the user.
  refuse(paths.unblockUsers);
  await dispatch(unblockUsers(['a']));
  expect(contact('a')?.blocking).toBe(true);
  expect(dialogs.alert, 'for the button has come back').toHaveBeenCalledOnce();

  // Sent for the first user but answered after the second has signed in: the operation gives
  // undefined, and its people don't enter the new user's contacts.
  const late = dispatch(getBlockedList({}));
  dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
  expect(await late).toBeUndefined();
  expect(contact('kiet')).toBeUndefined();
});

it('shows removed people at once, but a blocked person only after the service has confirmed', async () => {
  dispatch(updateFriendSuggestions({ profiles: [{ ...person('a'), isChatContact: true }] }));
  // Each path refuses once, so the second attempt to block at the end succeeds.
  for (const path of [paths.ignoreSuggestedFriend, paths.removeChatContacts, paths.blockUsers]) refuse(path);
  await dispatch(removeFriendSuggestions(['a']));
  // Not awaited yet, so that the next line sees the state between the change and the refusal.
  const removed = dispatch(removeChatContacts({ ids: ['a'] }));
  expect(contact('a')?.isChatContact).toBe(false);
  await removed;
  await dispatch(blockUsers(['a']));
  // One message for the chat contact and one for the block. The refused removal of the suggestion
  // stays silent and isn't undone.
  expect(dialogs.alert).toHaveBeenCalledTimes(2);
  expect(getState().contactState.friendSuggestionIds.size).toBe(0);
  // An exact comparison, which would fail if the refused block had left a `blocking` field.
  expect(contact('a')).toEqual({ ...person('a'), isChatContact: true, updateTime: expect.any(Number) });

  await dispatch(blockUsers(['a']));
  expect(contact('a')?.blocking).toBe(true);
});

it('keeps a suggestion removed that the user removes while the list is loading', async () => {
  const reload = () => dispatch(getFriendSuggestions(20, true));
  const suggested = () => getState().contactState.friendSuggestionIds;
  await reload();
  const id = suggested().first()!;
  // The removal happens while the reply to the reload, which still contains the person, is under
  // way.
  await overtake(service, paths.getFriendSuggestions, reload, () => dispatch(removeFriendSuggestions([id])));
  // Without this, an empty list would pass the next check too.
  expect(suggested().size).toBeGreaterThan(0);
  expect(suggested()).not.toContain(id);
});

it.each([
  [paths.blockUsers, blockUsers],
  [paths.unblockUsers, unblockUsers],
])('doesn’t show a refusal (%s) to the next user', async (path, change) => {
  refuse(path);
  // Started for the first user and awaited only after the switch, so the refusal arrives when
  // someone else is signed in.
  const changed = dispatch(change(['a']));
  dispatch(openSession({ token: 'minh.test', userId: 'minh' }, false));
  await changed;
  expect(dialogs.alert).not.toHaveBeenCalled();
});

it('shows the user’s profile with the changes of the service', async () => {
  await dispatch(updateAccountInfo({ name: 'Lan Anh' }));
  // The sex wasn't among the changes, so it shows that the service's whole answer is stored.
  expect(contact('lan')).toMatchObject({ isMe: true, name: 'Lan Anh', sex: 'female' });
});

it('treats an answer without an account as a failure, and keeps the profile', async () => {
  await dispatch(updateAccountInfo({ name: 'Lan Anh' }));
  // The request succeeds, but its body has no payload.
  service.fault({ path: paths.updateAccountInfo, body: {} });
  expect(await dispatch(updateAccountInfo({ name: 'Lan' }))).toBeInstanceOf(ApiError);
  expect(contact('lan')?.name).toBe('Lan Anh');
});

it('loads friends after uploading the phone book, even if the upload failed', async () => {
  const entry = { name: 'Sơn', phoneNumber: '+84900000004' };
  // The delay would reveal a friends request that doesn't wait for the upload, since the service
  // couldn't have matched the entry yet.
  service.fault({ path: paths.syncContacts, delayMs: 100 });
  await dispatch(syncContacts([entry]));
  expect(contact('son')?.isFriend).toBe(true);
  // Takes the friend away locally, so that only a new load can bring the mark back after the
  // refused upload.
  dispatch(updateContacts([{ id: 'son', isFriend: false }]));
  refuse(paths.syncContacts);
  await dispatch(syncContacts([entry]));
  expect(contact('son')?.isFriend).toBe(true);
});

it('replaces the friends by the service’s list', async () => {
  dispatch(updateContacts([{ ...person('old'), isFriend: true }]));
  const asked = service.record(paths.getFriends);
  refuse(paths.getFriends);
  await dispatch(getFriends());
  // A failed load must not count as an empty list of friends.
  expect(contact('old')).toBeDefined();
  await dispatch(getFriends());
  expect([contact('old'), contact('minh')?.isFriend]).toEqual([undefined, true]);
  dispatch(resetGlobal());
  await dispatch(getFriends());
  // The refused and the successful request. After the reset there is no session, so the third call
  // sends nothing.
  expect(asked).toHaveLength(2);
});

it('removes a blocked person from the suggestions, and their content from the home feed and all threads', async () => {
  const by = (id: string, owner: string) => ({ id, owner: { id: owner } });
  const comments = [by('c', 'a'), by('d', 'b')];
  dispatch(addPosts({ feeds: [by('p', 'a'), by('q', 'b')] }));
  dispatch(addComments('q', comments));
  dispatch(updateFriendSuggestions({ profiles: [{ id: 'a' }, { id: 'b' }] }));
  // The post ids of the home feed and the comment ids of the thread `q`, each with one entry by
  // `a` and one by `b`.
  const listed = () => {
    const { pageState, threadState } = getState();
    return [pageState.pages.get('~')?.feeds, threadState.threads.get('q')?.commentIds];
  };
  refuse(paths.blockUsers);
  await dispatch(blockUsers(['a']));
  // A refused block leaves both lists whole.
  expect(listed().map((ids) => ids?.size)).toEqual([2, 2]);
  await dispatch(blockUsers(['a']));
  expect(listed().map((ids) => ids?.toArray())).toEqual([['q'], ['d']]);
  expect(getState().contactState.friendSuggestionIds.toArray()).toEqual(['b']);
});

it('lists no content of a person who was blocked while it was loading', async () => {
  // The feed holds only ids, so the owners are looked up in the stored posts.
  const owners = () =>
    [...(getState().pageState.pages.get('~')?.feeds ?? [])].map((id) => getState().postInfoState.postInfos.get(id)?.owner?.id);
  await dispatch(loadPosts());
  const [owner] = owners().filter((id) => id !== 'lan');
  await overtake(
    service,
    paths.getPostList,
    () => dispatch(loadPosts({ refreshed: true })),
    () => dispatch(blockUsers([owner!])),
  );
  expect(owners()).not.toContain(owner);
  // Guards against a feed that lacks the person merely because it is empty.
  expect(owners()).not.toEqual([]);
});

it('follows at once, and an earlier response does not undo a later change', async () => {
  reply(paths.setFollowUser, { ...person('a'), following: true });
  // The second answer is slower, so there is a moment when only the first one, which says
  // `following`, has arrived.
  reply(paths.setFollowUser, { ...person('a'), following: false }, 100);
  const wishes = [dispatch(setFollow('a')), dispatch(setFollow('a', false))];
  expect(contact('a')?.following).toBe(false);
  await wishes[0];
  // The first answer is outdated by now and must not show through, not even until the second
  // arrives.
  expect(contact('a')?.following).toBe(false);
  await wishes[1];
  expect(contact('a')).toMatchObject({ ...person('a'), following: false });
  refuse(paths.setFollowUser);
  await dispatch(setFollow('a'));
  // The refused change falls back to the last state that the service confirmed.
  expect(contact('a')?.following).toBe(false);
});

// In the first case the service carries out the change and its answer is lost; in the second the
// request itself never gets there. The phone sees the same silence both times and has to load the
// profile to find out.
it.each([
  ['counts as done if the service has it', { dropReply: true }, true],
  ['is undone with a message if the service doesn’t have it', { drop: true }, false],
])('following someone without an answer %s', async (_, fault, isDone) => {
  // Starts both rows from the same state, which the service knows as well.
  await dispatch(setFollow('quan', false));
  // so that the phone notes another time for the next change
  await wait(5);
  service.fault({ path: paths.setFollowUser, ...fault });
  await dispatch(setFollow('quan'));
  expect(contact('quan')?.following).toBe(isDone);
  expect(dialogs.alert).toHaveBeenCalledTimes(isDone ? 0 : 1);
});

it.each([
  ['posts', paths.getPostList, () => loadPosts()],
  ['comments', paths.getCommentList, () => loadComments({ threadId: 'p' })],
  ['chat contacts', paths.getChatContactList, () => getChatContactList({})],
])('keeps changes to how the user is related to a person when %s requested earlier arrive', async (_name, path, load) => {
  const profile = { ...person('a'), following: false, blocking: false };
  const contents = [{ id: 'p', owner: profile }];
  // The executor of the promise runs at once, so `arrive` is the real resolver before anything
  // calls it.
  let arrive = () => {};
  const until = new Promise<void>((resolve) => (arrive = resolve));
  // One body serves all three loads, as each reads only its own field. It is held back until
  // `arrive` is called, and describes the person as neither followed nor blocked.
  service.fault({ path, until, body: { payload: { feeds: contents, comments: contents, profiles: [profile] } } });
  const loading = dispatch(load());
  reply(paths.setFollowUser, {});
  await dispatch(setFollow('a'));
  await dispatch(blockUsers(['a']));
  arrive();
  await loading;
  // The held answer was requested before both changes, so its older values must lose.
  expect(contact('a')).toMatchObject({ following: true, blocking: true });
});
