import { beforeEach, describe, expect, it, vi } from 'vitest';
import { addComments } from 'zelto-app-base/comments/state';
import { addPosts } from 'zelto-app-base/feed/state';
import { TIME_MIN } from 'zelto-app-base/model/domain';
import { resetGlobal } from 'zelto-app-base/model/globalActions';
import * as service from 'zelto-app-base/service-client/people';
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

vi.mock('zelto-app-base/service-client/people', { spy: true });

const { dispatch, getState } = store;
const contact = (id: string) => getState().contactState.contacts.get(id);
const person = (id: string) => ({ id, name: id, auditLevel: 'good' });
const refused = new ApiError({ status: 400 });

beforeEach(() => {
  vi.resetAllMocks();
  vi.useFakeTimers({ now: 1_700_000_000_000 });
  dispatch(resetGlobal());
  dispatch(openSession({ token: 'me.secret', userId: 'me' }, false));
  return () => vi.useRealTimers();
});

describe('fetching profiles', () => {
  const fetched = () => vi.mocked(service.getUserProfile).mock.calls.map(([, { ids }]) => ids?.join(''));

  beforeEach(() => {
    vi.mocked(service.getUserProfile).mockImplementation(async (_, { ids = [] }) =>
      ids.map((id) => ({ id, payload: person(id) })),
    );
  });

  it('asks once for all who were asked for within two seconds, and every ten seconds while more keep coming', async () => {
    for (const id of 'abcdefghijklmn') {
      await dispatch(getUserProfiles({ ids: [id, 'a', ''] }));
      await vi.advanceTimersByTimeAsync(1000);
    }
    expect(fetched()).toEqual(['abcdefghij']);
    await vi.advanceTimersByTimeAsync(1000);
    expect(fetched()).toEqual(['abcdefghij', 'klmn']);
    expect(contact('n')).toMatchObject(person('n'));
  });

  it('leaves out those known well enough', async () => {
    const low = { id: 'low', auditLevel: 'low' };
    dispatch(updateContacts([person('good'), low, { id: 'unfinished' }]));
    const ids = ['good', 'low', 'unfinished'];
    await dispatch(getUserProfiles({ ids }));
    await vi.advanceTimersByTimeAsync(3 * TIME_MIN);
    await dispatch(getUserProfiles({ ids: ['good', 'low'] }));
    await vi.advanceTimersByTimeAsync(2000);
    await dispatch(getUserProfiles({ ids: ['good'], refresh: true }));
    await vi.advanceTimersByTimeAsync(2000);
    expect(fetched()).toEqual(['unfinished', 'low', 'good']);
  });
});

describe('paging through people', () => {
  const list = () => getState().contactState;

  it.each([
    ['suggestions', service.getFriendSuggestions, getFriendSuggestions, () => list().friendSuggestionIds],
    ['people to explore', service.exploreFriends, exploreFriends, () => list().exploredFriendIds],
    ['people around', service.exploreAroundFriends, exploreAroundFriends, () => list().aroundFriendIds],
    ['matches', service.getMatchedFriendList, getMatchedFriends, () => list().matchedFriends.keySeq()],
  ])('%s: a failure ends them until a refresh, which starts the list anew', async (_name, call, getPage, getIds) => {
    const page = (id: string, nextToken: string) => ({
      profiles: [person(id)],
      matches: [{ profile: person(id) }],
      nextToken,
    });
    const load = vi.mocked(call as typeof service.getFriendSuggestions);
    load.mockResolvedValueOnce(page('a', 'more')).mockResolvedValueOnce(page('b', 'rest')).mockRejectedValue(refused);
    await dispatch(getPage(10));
    await dispatch(getPage(10));
    await dispatch(getPage(20, true));
    await dispatch(getPage(10));
    expect(load.mock.calls.map(([, request]) => request)).toEqual([
      { size: 10 },
      { size: 10, nextToken: 'more' },
      { size: 20 },
    ]);
    expect([...getIds()]).toEqual(['a', 'b']);
    load.mockResolvedValueOnce(page('c', 'more'));
    await dispatch(getPage(20, true));
    expect([...getIds()]).toEqual(['c']);
  });

  it('leaves no gap in a list that begins anew while its next page loads', async () => {
    const load = vi.mocked(service.getFriendSuggestions);
    load.mockResolvedValueOnce({ profiles: [person('a')], nextToken: 'a' });
    await dispatch(getFriendSuggestions());
    load.mockImplementationOnce(async () => {
      load.mockResolvedValueOnce({ profiles: [person('new')], nextToken: 'new' });
      await dispatch(getFriendSuggestions(10, true));
      return { profiles: [person('b')], nextToken: 'b' };
    });
    await dispatch(getFriendSuggestions());
    const { friendSuggestionIds, suggestionNextToken } = getState().contactState;
    expect([...friendSuggestionIds, suggestionNextToken]).toEqual(['new', 'new']);
  });

  it('starts over where the service names no next page of people to explore', async () => {
    const load = vi.mocked(service.exploreFriends).mockResolvedValueOnce({ profiles: [person('a')], nextToken: 'more' });
    load.mockResolvedValueOnce({ profiles: [person('b')] }).mockResolvedValue({ profiles: [] });
    for (let page = 1; page <= 4; page += 1) await dispatch(exploreFriends());
    expect(load.mock.calls.map(([, { nextToken }]) => nextToken)).toEqual([undefined, 'more', undefined]);
  });
});

it('keeps what changed about chat contacts while their list was refreshed', async () => {
  dispatch(updateContacts([{ ...person('a'), isChatContact: true }, { ...person('b'), isChatContact: true }]));
  vi.mocked(service.getChatContactList).mockImplementation(async () => {
    vi.advanceTimersByTime(5000);
    dispatch(updateContacts([{ id: 'a', onlineStatus: { status: 'online' } }, { id: 'b', isChatContact: false }]));
    vi.advanceTimersByTime(5000);
    throw refused;
  });
  const onDone = vi.fn();
  await dispatch(getChatContactList({ refresh: true }, onDone));
  expect(contact('a')).toMatchObject({ onlineStatus: { status: 'online' }, updateTime: Date.now() });
  expect(contact('b')).toMatchObject({ isChatContact: false });
  expect(onDone).toHaveBeenCalledExactlyOnceWith({ profiles: null, nextToken: null });
});

it('marks the people of a list for what it is, and tells where it goes on', async () => {
  const onDone = vi.fn();
  vi.mocked(service.getBlockedList).mockResolvedValueOnce({ profiles: [person('a')], nextToken: 'more' });
  await dispatch(getBlockedList({}, onDone));
  expect(onDone).toHaveBeenLastCalledWith({ profiles: [{ ...person('a'), blocking: true }], nextToken: 'more' });
  expect(contact('a')?.blocking).toBe(true);

  vi.mocked(service.getBlockedList).mockResolvedValueOnce({ profiles: [], nextToken: 'more' });
  await dispatch(getBlockedList({}, onDone));
  expect(onDone).toHaveBeenLastCalledWith({ profiles: [], nextToken: null });

  vi.mocked(service.getBlockedList).mockImplementationOnce(async () => {
    dispatch(openSession({ token: 'you.secret', userId: 'you' }, false));
    return { profiles: [person('b')], nextToken: 'more' };
  });
  await dispatch(getBlockedList({}, onDone));
  expect(onDone).toHaveBeenLastCalledWith({ profiles: null, nextToken: null });
  expect(contact('b')).toBeUndefined();

  vi.mocked(service.unblockUsers).mockRejectedValue(refused);
  const onUnblocked = vi.fn();
  await dispatch(unblockUsers(['a'], onUnblocked));
  expect(contact('a')?.blocking).toBe(false);
  expect(onUnblocked).toHaveBeenCalledOnce();
});

it('shows at once whom the user dismisses, but a block only when the service knows of it', async () => {
  dispatch(updateFriendSuggestions({ profiles: [{ ...person('a'), isChatContact: true }] }));
  for (const call of [service.ignoreSuggestedFriend, service.removeChatContacts, service.blockUsers]) {
    vi.mocked(call).mockRejectedValueOnce(refused);
  }
  await dispatch(removeFriendSuggestions(['a']));
  await dispatch(removeChatContacts({ ids: ['a'] }));
  await dispatch(blockUsers(['a']));
  expect(getState().contactState.friendSuggestionIds.size).toBe(0);
  expect(contact('a')).toEqual({ ...person('a'), isChatContact: false, updateTime: Date.now() });

  vi.mocked(service.blockUsers).mockResolvedValueOnce(undefined);
  await dispatch(blockUsers(['a']));
  expect(contact('a')?.blocking).toBe(true);
});

it('shows the own profile as the service has changed it', async () => {
  vi.mocked(service.updateAccountInfo).mockResolvedValue({ id: 'me', name: { content: 'Lan' } });
  await dispatch(updateAccountInfo({ name: ' Lan' }));
  expect(contact('me')).toMatchObject({ isMe: true, name: 'Lan' });
});

it('asks for the friends after the phone book was uploaded, or could not be', async () => {
  let hasEnded = false;
  vi.mocked(service.syncContacts).mockImplementation(async () => {
    await Promise.resolve();
    hasEnded = true;
    throw refused;
  });
  vi.mocked(service.getFriends).mockImplementation(async () => ({ profiles: hasEnded ? [person('a')] : [] }));
  await dispatch(syncContacts([]));
  expect(contact('a')?.isFriend).toBe(true);
});

it('replaces the friends by the list of the service, and ends in every case', async () => {
  dispatch(updateContacts([{ ...person('old'), isFriend: true }]));
  vi.mocked(service.getFriends).mockRejectedValueOnce(refused).mockResolvedValue({ profiles: [person('a')] });
  const onDone = vi.fn();
  await dispatch(getFriends(onDone));
  expect(contact('old')).toBeDefined();
  await dispatch(getFriends(onDone));
  expect([contact('old'), contact('a')?.isFriend]).toEqual([undefined, true]);
  dispatch(resetGlobal());
  await dispatch(getFriends(onDone));
  expect(onDone).toHaveBeenCalledTimes(3);
  expect(service.getFriends).toHaveBeenCalledTimes(2);
});

it('takes what a blocked person wrote out of the home feed and of every thread', async () => {
  const by = (id: string, owner: string) => ({ id, owner: { id: owner } });
  const comments = [by('c', 'a'), by('d', 'b')];
  dispatch(addPosts({ feeds: [by('p', 'a'), by('q', 'b')] }));
  dispatch(addComments('q', comments));
  const listed = () => {
    const { pageState, threadState } = getState();
    return [pageState.pages.get('~')?.feeds, threadState.threads.get('q')?.commentIds];
  };
  vi.mocked(service.blockUsers).mockRejectedValueOnce(refused).mockResolvedValueOnce(undefined);
  await dispatch(blockUsers(['a']));
  expect(listed().map((ids) => ids?.size)).toEqual([2, 2]);
  await dispatch(blockUsers(['a']));
  expect(listed().map((ids) => ids?.toArray())).toEqual([['q'], ['d']]);
});

it('follows at once, and an earlier answer does not undo a later wish', async () => {
  const answers: ((follows: boolean) => void)[] = [];
  vi.mocked(service.setFollowUser).mockImplementation(
    (_, id) => new Promise((resolve) => answers.push((following) => resolve({ ...person(id), following }))),
  );
  const wishes = [dispatch(setFollow('a')), dispatch(setFollow('a', false))];
  expect(contact('a')?.following).toBe(false);
  answers[0]!(true);
  await wishes[0];
  expect(contact('a')?.following).toBe(false);
  answers[1]!(false);
  await wishes[1];
  expect(contact('a')).toMatchObject({ ...person('a'), following: false });
});
