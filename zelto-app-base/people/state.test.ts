/*
 * Checks the people reducer through its exported functions: a start state is built from plain
 * contact records, actions are folded over it, and the resulting maps and lists are compared with
 * plain values. The clock is frozen, so the times that the reducer writes can be compared exactly.
 * Several cases use `toBe` instead of `toEqual`, because the reducer has to hand back the very
 * same state or record object when nothing changed.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { resetGlobal, trimPersistedData } from 'zelto-app-base/model/globalActions';
import type { PostInfo } from 'zelto-app-base/model/records';
import { type AccountProfile, updateProfile } from 'zelto-app-base/session/state';
import type { StoreAction } from 'zelto-app-base/store/types';
import {
  type Contact,
  type ContactState,
  contactStateReducer,
  fromJs,
  interactContacts,
  type Profile,
  removeFriendSuggestions,
  setContactStatus,
  setLastSyncTime,
  toJs,
  updateContacts,
  updateExploredFriends,
  updateFriendSuggestions,
  updateMatchedFriends,
  updatePhoneBookContacts,
} from './state';

/**
 * The same moment as 2023-11-14T22:13:20.000Z. The test of matches relies on this when it expects
 * the number for that text.
 */
const NOW = 1_700_000_000_000;
const HOUR = 3_600_000;

/**
 * Goes through `fromJs`, so the lists, the phone book and the paging tokens start empty and
 * `lastUpdateTime` is 0. Two contacts with the same id would collapse into the later one.
 */
const stateOf = (...contacts: Contact[]): ContactState =>
  fromJs({ contacts: Object.fromEntries(contacts.map((contact) => [contact.id, contact])) });

/**
 * Applies the actions from left to right, each to the result of the one before. Without actions it
 * returns the given state itself.
 */
const reduce = (state: ContactState, ...actions: StoreAction[]) => actions.reduce(contactStateReducer, state);
const contactsOf = (state: ContactState) => state.contacts.toObject();

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  // Vitest runs the returned function after the test, so the fake clock doesn't outlive it.
  return () => vi.useRealTimers();
});

describe('records from the service', () => {
  it('overwrite all given fields, even with empty values, and are skipped without an id', () => {
    const state = stateOf({ id: 'a', name: 'An', following: true, revision: 1 });
    const profile = { id: 'a', following: false, club: 'chess' } as Profile;

    // The entry without an id and the `null` are skipped. For `a`, the given `false` must win over
    // the stored `true`, while `name` and `revision` stay because the profile doesn't mention
    // them.
    expect(contactsOf(reduce(state, updateContacts([profile, { name: 'nobody' }, null, { id: 'b' }])))).toEqual({
      a: { id: 'a', name: 'An', following: false, revision: 1, club: 'chess', updateTime: NOW },
      b: { id: 'b', updateTime: NOW },
    });
  });

  it('keep the known name and number if theirs are not texts', () => {
    const known = { id: 'a', name: 'An', phoneNumber: '+84901234567' };
    // The cast is needed because the types forbid such values. Only the two wrong fields are
    // dropped; `isFriend` from the same record still gets through.
    const wrong = { id: 'a', name: { content: 'An' }, phoneNumber: 84901234567, isFriend: true } as unknown as Profile;
    expect(contactsOf(reduce(stateOf(known), updateContacts([wrong]))).a).toEqual({ ...known, isFriend: true, updateTime: NOW });
  });

  it('replace the friends by the new list, but keep the user and the chat contacts', () => {
    const chatContact = { id: 'c', isFriend: true, isChatContact: true };
    const own = { id: 'me', isFriend: true, isMe: true };
    const state = stateOf({ id: 'a', isFriend: true, interactTime: 1 }, chatContact, own, { id: 'd', isFriend: true });

    // `a` loses its `interactTime`, since the old record is removed before the new list is merged,
    // and `d` disappears because the list lacks it. The other two aren't merged at all, so they
    // get no `updateTime`.
    expect(contactsOf(reduce(state, updateContacts([{ id: 'a', isFriend: true }], true)))).toEqual({
      a: { id: 'a', isFriend: true, updateTime: NOW },
      c: chatContact,
      me: own,
    });
  });

  it('with a post’s owner add only the relation, and the name of an unknown person', () => {
    const known = { id: 'a', name: 'An', isFriend: true, following: false };
    const state = stateOf(known);
    const addPosts = (...owners: (PostInfo['owner'] | undefined)[]): StoreAction => ({
      type: 'PAGE_ACTION/ADD_POSTS',
      feeds: owners.map((owner, index) => ({ id: `p${index}`, owner })),
    });

    // A different name or revision is no reason to touch a known person, and an owner without
    // relation fields says nothing about the relation. `toBe` proves that no new state was made.
    expect(reduce(state, addPosts({ ...known, name: 'Anh', revision: 2 }, undefined, { id: 'a' }))).toBe(state);
    const stranger = { id: 'b', name: 'Bình', revision: 3 };
    // Only `following` differs for `a`, so 'An' stays although the post says 'Anh'. The stranger's
    // name is taken over, but not the revision, as the post holds no full record.
    expect(contactsOf(reduce(state, addPosts({ ...known, name: 'Anh', following: true, revision: 2 }, stranger)))).toEqual({
      a: { ...known, following: true, updateTime: NOW },
      b: { id: 'b', name: 'Bình', updateTime: NOW },
    });
  });

  it('contain the user’s own name and picture in separate fields', () => {
    const state = stateOf({ id: 'me', name: 'Cũ', phoneNumber: '+84912345678', avatarUrl: 'old' });
    const update = (profile: AccountProfile) => reduce(state, { type: 'AUTHEN_ACTION/UPDATE_PROFILE', profile });

    // The explicit `undefined` must not wipe the stored number, and without `avatarInfo` the old
    // picture stays.
    const profile = { id: 'me', nameInfo: { content: 'Mới' }, sex: 'male', phoneNumber: undefined };
    expect(contactsOf(update(profile))).toEqual({
      me: {
        id: 'me',
        isMe: true,
        name: 'Mới',
        nameInfo: { content: 'Mới' },
        phoneNumber: '+84912345678',
        avatarUrl: 'old',
        sex: 'male',
        updateTime: NOW,
      },
    });
    expect(update({ id: 'me', avatarInfo: { content: 'new' } }).contacts.get('me')?.avatarUrl).toBe('new');
    // Without an id there is no record to write to, so the same state comes back.
    expect(update({ nameInfo: { content: 'Mới' } })).toBe(state);
  });

  it('mark only one record as the user’s own, not that of an earlier guest', () => {
    // Both profiles become records with `isMe`, one after the other. The second update has to take
    // the mark from the first.
    const guest = reduce(stateOf({ id: 'a' }), updateProfile({ id: 'guest', anonymous: true }));
    const signedIn = reduce(guest, updateProfile({ id: 'lan', anonymous: false }));
    expect(
      signedIn.contacts
        .filter(({ isMe }) => isMe)
        .keySeq()
        .toArray(),
    ).toEqual(['lan']);
  });
});

describe('lists of people', () => {
  it('append new people, start over on a refresh and store the paging token', () => {
    // The second page repeats `b` from the first and names `c` twice. Each id must be listed once,
    // in the order of its first appearance.
    const first = reduce(
      stateOf(),
      updateFriendSuggestions({ profiles: [{ id: 'a' }, { id: 'b' }], nextToken: 'more' }),
      updateFriendSuggestions({ profiles: [{ id: 'b' }, { id: 'c' }, { id: 'c' }], nextToken: null }),
    );
    expect(first.friendSuggestionIds.toArray()).toEqual(['a', 'b', 'c']);
    expect(first.suggestionNextToken).toBeNull();

    const removed = reduce(first, removeFriendSuggestions(['a']));
    // Removing a suggestion shortens the list but leaves the person's record, which other lists
    // may need.
    expect(removed.friendSuggestionIds.toArray()).toEqual(['b', 'c']);
    expect(removed.contacts.has('a')).toBe(true);
    // The id is already gone, so the second removal has no effect and must not produce a new
    // state.
    expect(reduce(removed, removeFriendSuggestions(['a']))).toBe(removed);

    // The page has no `nextToken`, and the earlier `null` must not survive: the token belongs to
    // the latest page.
    const refreshed = reduce(removed, updateFriendSuggestions({ profiles: [{ id: 'c' }], refreshed: true }));
    expect(refreshed.friendSuggestionIds.toArray()).toEqual(['c']);
    expect(refreshed.suggestionNextToken).toBeUndefined();
  });

  it('keep the age of a known record when the person is explored', () => {
    const explored = updateExploredFriends({ profiles: [{ id: 'a' }, { id: 'b' }] });
    // `a` keeps the time 5, because exploring passes no new time. `b` is new and gets the current
    // time when its record is created.
    expect(contactsOf(reduce(stateOf({ id: 'a', updateTime: 5 }), explored))).toEqual({
      a: { id: 'a', updateTime: 5 },
      b: { id: 'b', updateTime: NOW },
    });
  });

  it('contain matches with the time they were made, without blocked people', () => {
    const state = reduce(
      stateOf(),
      updateMatchedFriends({
        matches: [
          { profile: { id: 'a' }, createdTime: '2023-11-14T22:13:20.000Z' },
          { profile: { id: 'b' }, createdTime: 'yesterday' },
          { profile: { id: 'c', blocking: true }, createdTime: '2023-11-14T22:13:20.000Z' },
        ],
      }),
    );
    // The first text is `NOW` in ISO 8601. 'yesterday' can't be parsed, which costs the match its
    // time but not its place.
    expect(state.matchedFriends.toObject()).toEqual({
      a: { id: 'a', createdTimeMs: NOW },
      b: { id: 'b', createdTimeMs: null },
    });
    // A blocked match must not slip into the contacts either.
    expect(state.contacts.has('c')).toBe(false);
  });
});

it('links a phone book entry to the contact with the same number', () => {
  const number = '+84912345678';
  // The entry with only a first name is skipped, as there is no number to store it under. The last
  // update must add to the first one and not replace it.
  const state = reduce(
    stateOf({ id: 'a', phoneNumber: number }),
    updatePhoneBookContacts([{ phoneNumber: number, firstName: 'An' }, { firstName: 'Ai' }]),
    updatePhoneBookContacts([{ phoneNumber: '+84987654321' }]),
    updatePhoneBookContacts([{ phoneNumber: number, lastName: 'Lê' }]),
  );
  // The first entry ends up with both names and the id of `a`. No contact has the other number, so
  // that entry has no `id`.
  expect(state.phoneBook.toObject()).toEqual({
    [number]: { phoneNumber: number, id: 'a', firstName: 'An', lastName: 'Lê', updateTime: NOW },
    '+84987654321': { phoneNumber: '+84987654321', updateTime: NOW },
  });
});

describe('the online status', () => {
  it('changes for known people', () => {
    const state = stateOf({ id: 'a' }, { id: 'b' });
    const change = (contactIds: string[], status: string) => reduce(state, setContactStatus({ contactIds, status }));

    // 0 stands for an unknown time, since somebody who is online has no last moment yet.
    expect(change(['a'], 'online').contacts.get('a')?.onlineStatus).toEqual({ status: 'online', lastOnline: 0 });
    expect(change(['a'], 'offline').contacts.get('a')?.onlineStatus).toEqual({ status: 'offline', lastOnline: NOW });
    // The record of a person who isn't named must remain the same object, not just an equal one.
    expect(change(['a'], 'offline').contacts.get('b')).toBe(state.contacts.get('b'));
    // A status for an unknown id must not create a contact.
    expect(change(['x'], 'online')).toBe(state);
  });

  it('changes to offline for everyone, now only for those who were online', () => {
    const state = stateOf(
      { id: 'a', onlineStatus: { status: 'online', lastOnline: 0 } },
      { id: 'b', onlineStatus: { status: 'offline', lastOnline: 5 } },
      { id: 'c' },
    );
    const statuses = reduce(state, setContactStatus({})).contacts.map((contact) => contact.onlineStatus);
    expect(statuses.toObject()).toEqual({
      a: { status: 'offline', lastOnline: NOW },
      b: { status: 'offline' },
      c: { status: 'offline' },
    });
  });
});

describe('cleaning up when the app starts', () => {
  // Two and four hours lie on either side of the three hours for which the reducer keeps a
  // stranger.
  const recent = NOW - 2 * HOUR;
  const old = NOW - 4 * HOUR;

  it.each<[string, Omit<Contact, 'id'>, boolean]>([
    ['a recently updated stranger', { auditLevel: 'clear', updateTime: recent }, true],
    ['a stranger who was not updated for long', { auditLevel: 'clear', updateTime: old }, false],
    ['a friend', { auditLevel: 'good', isFriend: true, updateTime: old }, true],
    ['a followed person', { auditLevel: 'clear', following: true }, true],
    ['a connected person', { auditLevel: 'clear', connect: true }, true],
    ['a friend with a low audit level', { auditLevel: 'low', isFriend: true, updateTime: recent }, false],
    ['a friend without a complete record', { isFriend: true, updateTime: recent }, false],
    ['the user', { isMe: true }, true],
    ['the user with a low audit level', { isMe: true, auditLevel: 'low' }, true],
  ])('%s', (_, fields, isKept) => {
    const contact = { id: 'a', ...fields };
    // `blocking` starts as `true` to show that trimming sets both block flags to `false` on the
    // people it keeps.
    const { contacts } = reduce(stateOf({ ...contact, blocking: true }), trimPersistedData());
    expect(contacts.toObject()).toEqual(isKept ? { a: { ...contact, blocking: false, blocked: false } } : {});
  });

  it('keeps the user and the most recently updated others, 200 in all', () => {
    const friends = Array.from({ length: 250 }, (_, index) => ({
      id: `f${index}`,
      auditLevel: 'clear',
      isFriend: true,
      updateTime: index,
    }));
    // These are 251 people for 200 places. After the user, 199 places remain for the friends, from
    // `f249` down to `f51`, so `f50` is the first to go. Their old times don't matter otherwise,
    // because friends don't expire.
    const { contacts } = reduce(stateOf({ id: 'me', isMe: true }, ...friends), trimPersistedData());
    expect(contacts.size).toBe(200);
    expect(contacts.has('me') && contacts.has('f249') && contacts.has('f51')).toBe(true);
    expect(contacts.has('f50')).toBe(false);
  });
});

it('stores only the people and the time of the last phone book upload', () => {
  const state = reduce(
    stateOf(),
    updateFriendSuggestions({ profiles: [{ id: 'a', name: 'An', club: 'chess' } as Profile], nextToken: 'more' }),
    interactContacts(['b']),
    setLastSyncTime(7),
  );
  // The detour over JSON text shows that the stored form is plain data that survives being written
  // and read.
  const restored = fromJs(JSON.parse(JSON.stringify(toJs(state))));
  expect(contactsOf(restored)).toEqual(contactsOf(state));
  // The upload time comes back, but the time of the last change starts at 0 again.
  expect(restored).toMatchObject({ lastSyncTime: 7, lastUpdateTime: 0 });
  expect(restored.friendSuggestionIds.size).toBe(0);
  expect(restored.suggestionNextToken).toBeUndefined();
  // A reset also forgets the upload time 7, and differs from a fresh state only in
  // `lastUpdateTime`.
  expect(reduce(state, resetGlobal())).toEqual({ ...stateOf(), lastUpdateTime: NOW });
});
